#include "net/network.h"

bool CCNetwork::OnDownloadGameGiftServer(const XReply& /*reply*/) { return false; }

bool CCNetwork::OnDownloadGameGiftPVP(const XReply& /*reply*/) { return false; }
