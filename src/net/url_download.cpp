#include "net/url_download.h"

#include "net/request_table.h"
#include "platform/files.h"
#include "platform/log.h"
#include "platform/request.h"
#include "render/texture_loader.h"

// A picture that came earlier stands in when the server doesn't answer.
_MyBitmap* CCUrlDownload::Load(const std::string& name) {
  if (!IsSoundName(name)) return nullptr;
  const std::string folder = platform::serverBase() + "ad/vornadelkastrin/";
  const platform::Response reply = platform::fetchNow(folder + platform::urlPiece(name + ".png"));
  const std::string place = platform::savePath(name);
  if (!reply.ok || reply.status != 200) {
    platform::log("Failed CCUrlDownload::Load");
  } else if (!platform::writeFile(place + ".png", reply.body)) {
    platform::log("%s.png could not be saved", name.c_str());
    return nullptr;
  }
  return CXTextureLoader::Load(place, -1);
}
