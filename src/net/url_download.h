#pragma once

#include <string>

#include "platform/node.h"

struct _MyBitmap;

// Fetches a picture from the server's folder of ads. Whoever asks waits for it.
class CCUrlDownload : public platform::Node {
 public:
  // Null when there is no such picture. The caller frees the bitmap.
  _MyBitmap* Load(const std::string& name);
};
