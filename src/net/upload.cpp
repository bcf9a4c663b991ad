#include "net/upload.h"

#include <algorithm>

#include "data/file_io.h"
#include "net/network.h"
#include "net/requests.h"

#define BOUNDARY "---------------------------14737809831466499882746641449"

const char* const g_strFormHeader = "Content-Type: multipart/form-data; boundary=" BOUNDARY;

namespace {

constexpr float kMostShark = 9999999827968;

std::string Amount(float value) { return std::to_string(ToWhole(value)); }

}  // namespace

uint64_t ToWhole(float value) {
  constexpr float kLimit = 18446744073709551616.0f;
  return value > 0 && value < kLimit ? static_cast<uint64_t>(value) : 0;
}

XGameUploadExt GetUploadExt(int id, const XGameServerUpdate* params) {
  XGameUploadExt extra;
  if (params == nullptr) return extra;
  const float value = params->m_vValue.x;
  if (id == kPostVSPlayer && params->m_iSelect == 1)
    extra.m_vValue.x = std::min(value, float{kMostVSScore});
  if (id == kPostSharkPlayer) extra.m_vValue.y = std::min(value, kMostShark);
  return extra;
}

std::string WriteSave(int id, const XGameServerUpdate* params) {
  return CCNetwork::SetGameUploadDatas(GetUploadExt(id, params));
}

std::string WriteGift(int /*id*/, const XGameServerUpdate* params) {
  return CCNetwork::SetCloudMessageDatas(params);
}

std::string WriteChat(int /*id*/, const XGameServerUpdate* params) {
  return params != nullptr ? params->m_strText : "";
}

// A gift for a player: his name, then gold, gems and black stones behind two unused numbers.
std::string CCNetwork::SetCloudMessageDatas(const XGameServerUpdate* params) {
  std::string name =
      params != nullptr ? params->m_szName2 : GetSave<CXFileIODeviceID>()->m_szGameID;
  if (name.empty()) name = "gift";
  const PVRTVec3 value = params != nullptr ? params->m_vValue : PVRTVec3(0, 0, 0);
  return name + "\n0, 0, " + Amount(value.x) + ", " + Amount(value.y) + ", " + Amount(value.z) +
         ", \n";
}

std::string setDataStr(const std::map<std::string, std::string>& fields) {
  std::string form;
  for (const auto& [name, value] : fields)
    form += "\r\n--" BOUNDARY "\r\nContent-Disposition: form-data; name=\"" + name + "\"\r\n\r\n" +
            value;
  return form.empty() ? form : form + "\r\n--" BOUNDARY;
}

std::string WriteForm(const std::string& file, const std::string& text) {
  return setDataStr({{"data", "complete"}, {"player", "1"}}) +
         "\r\nContent-Disposition: form-data; name=\"mobileFile\"; filename=\"" + file +
         "\"\r\nContent-Type: application/octet-stream\r\n\r\n" + text + "\r\n--" BOUNDARY "--\r\n";
}
