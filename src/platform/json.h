#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// A JSON text, read into items that are found by name.
class Json {
 public:
  // Nothing when the text is no JSON.
  static std::optional<Json> parse(std::string_view text);

  int size() const;  // items within; 0 for a plain value
  std::optional<Json> find(std::string_view name) const;
  bool isText() const;
  std::string text() const;  // empty unless it is one

 private:
  struct Item;
  std::shared_ptr<const Item> m_item;
};

}  // namespace platform
