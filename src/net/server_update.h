#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <string>

#include "platform/vectors.h"

// The parameters of one request. The caller fills what the request needs.
struct XGameServerUpdate {
  void SetName(const std::string& name) { Set(m_szName, name); }
  void SetName2(const std::string& name) { Set(m_szName2, name); }

  int m_iSelect = 0;
  uint64_t m_nInfo = 0;
  PVRTVec3 m_vValue{0, 0, 0};
  int m_iSendMode = 0;  // 0 queued, 1 at once, else not sent
  char m_szName[64] = {};
  char m_szName2[64] = {};  // the file or player that the request names
  std::string m_strText;

 private:
  // A name that doesn't fit becomes none: cut short it would be another player's.
  static void Set(char (&field)[64], const std::string& name) {
    std::fill(std::begin(field), std::end(field), '\0');
    if (name.size() < std::size(field)) std::copy(name.begin(), name.end(), field);
  }
};

// Sends a request or an upload at once, once there is a client (network.cpp).
void SendNow(int id, XGameServerUpdate update = {});
void AskForFile(int id, const std::string& name, int select = 0);  // a file or a player
void PostScore(float score, int select = 1);  // of VS matches; its reply brings the list
