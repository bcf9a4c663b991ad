#include "net/network.h"

bool CCNetwork::OnDownloadReadFindFriendPVP(const XReply& /*reply*/) { return false; }

bool CCNetwork::OnDownloadReadReFriendPVP(const XReply& /*reply*/) { return false; }

bool CCNetwork::OnDownloadUserIDFindFriendPVP(const XReply& /*reply*/) { return false; }

bool CCNetwork::OnDownloadUserIDReFriendPVP(const XReply& /*reply*/) { return false; }
