#include <algorithm>

#include "app/engine.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "net/network.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "net/text_groups.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

// A message to all players may bring a gift: gold, gems and black stones. Each player puts his own
// into the folder of gifts, where the gift box finds it.
bool CCNetwork::OnDownloadCloudMessage(const std::string& text) {
  Tokens tokens(text, kWholeNumbers);
  if (tokens.IsEnd()) return false;
  int(&numbers)[8] = Params().m_iCloudMessage;
  int count = 0;
  do {
    numbers[count] = tokens.Int();
    platform::log("OnDownloadCloudMessage, %d %d", count + 1, numbers[count]);
  } while (++count < 8 && !tokens.IsEnd() && !tokens.IsEndMark());
  if (count < 8 && tokens.IsEndMark()) platform::log("#end \n\n");
  if (std::all_of(numbers, numbers + 3, [](int amount) { return amount < 1; })) return true;

  XGameServerUpdate gift;
  gift.m_iSendMode = 1;
  gift.m_vValue = PVRTVec3(numbers[0], numbers[1], numbers[2]);
  std::copy_n(GetSave<CXFileIODeviceID>()->m_szGameID, sizeof gift.m_szName2, gift.m_szName2);
  OnPost(kPostGift, &gift);
  std::fill_n(numbers, 8, 0);
  return true;
}

void OpenGiftBox(CCNetwork& network, const XReply& reply) {
  platform::log("CCNetwork::OnFinishedPostCloudMessage");
  CXGameUIScene* scene = GetGameUIScene();
  if (!reply.bAccepted || scene == nullptr || Registry().m_iTutorial != 0) return;
  // The box would hide how a battle ends, or go with its view: the hub asks for the gift.
  if (IsBattleEnding() || GetView()->IsNextView() != 0) {
    network.m_bGiftWaits = true;
    return;
  }
  scene->m_iGameServerGift = 1;
  if (scene->m_iBattleTick != 0) scene->SetUIPause();
}
