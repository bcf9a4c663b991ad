#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "net/server_update.h"

// Values that an upload of the player's progress carries in place of his own; 0 keeps his own.
struct XGameUploadExt {
  PVRTVec3 m_vValue{0, 0, 0};  // x the VS score, y the shark value
};
XGameUploadExt GetUploadExt(int id, const XGameServerUpdate* params);

constexpr int kMostVSScore = 10000000;  // that a player's file may tell

// Currencies and scores travel as whole numbers; what none can hold counts as nothing.
uint64_t ToWhole(float value);

// The texts of the uploads. An empty one is not sent.
std::string WriteSave(int id, const XGameServerUpdate* params);
std::string WriteGift(int id, const XGameServerUpdate* params);
std::string WriteChat(int id, const XGameServerUpdate* params);

// The form that a script of the server takes: some fields and one file.
extern const char* const g_strFormHeader;
std::string setDataStr(const std::map<std::string, std::string>& fields);
std::string WriteForm(const std::string& file, const std::string& text);
