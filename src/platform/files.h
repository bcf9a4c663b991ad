#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace platform {

// The place of a file in the writable folder.
std::string savePath(std::string_view name);

// A whole asset; nothing when it is missing. `name` is relative to the assets folder.
std::optional<std::string> readAsset(std::string_view name);
bool assetExists(std::string_view name);
std::string assetPath(std::string_view name);

enum class ReadResult { read, missing, failed };
inline constexpr size_t kLargestFile = size_t{1} << 30;
// Reads a file, or its first bytes if there are more than `most`, and tells a missing one from one
// that can't be read.
ReadResult readFile(const std::string& path, std::string& bytes, size_t most = kLargestFile);
std::optional<std::string> readFile(const std::string& path);

// Replaces a file as a whole: whatever happens meanwhile, either the old or the new content is
// there afterwards. False when the new content could not be stored; errno tells why.
bool writeFile(const std::string& path, std::string_view bytes);
// What such a file takes of the disk: long runs of zeros take nothing.
size_t roomFor(std::string_view bytes);

// True for a name that stays in its folder. Ask before using a name from outside.
bool isPlainName(std::string_view name);

}  // namespace platform
