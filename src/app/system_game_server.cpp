/*
 * Names the database columns and wraps one selector and value into an update for the network node.
 */
#include "app/system_game_server.h"

#include "app/engine.h"
#include "net/network.h"

// Looked up by position, so the order matters. Too many names do not compile, but too few leave
// null pointers at the end.
const char* const c_strGameDBColumnName[ID_GAMEDB_COLUMNS] = {
    "UserID",   "NickName",                                                     //
    "String01", "String02", "String03", "String04", "String05", "CurrentTime",  //
    "P01_LV",   "P02_LV",   "P03_LV",   "P04_LV",   "P05_LV",   "P06_LV",       //
    "P07_LV",   "P08_LV",   "P09_LV",   "P10_LV",   "P11_LV",   "P12_LV",       //
    "P13_LV",   "P14_LV",   "P15_LV",   "P16_LV",   "P17_LV",   "P18_LV",       //
    "P19_LV",   "P20_LV",   "P21_LV",   "P22_LV",   "P23_LV",   "P24_LV",       //
    "P25_LV",   "P26_LV",   "P27_LV",   "P28_LV",   "P29_LV",   "P30_LV",       //
    "Player",   "Level",    "Nation",                                           //
    "S01",      "S02",      "S03",      "S04",      "S05",                      //
    "S06",      "S07",      "S08",      "S09",      "S10",
};

void CXSystemGameServer::OnSendGameServer(int id, int selector, int value) {
  CCNetwork* network = GetNetwork();
  if (!network) return;
  XGameServerUpdate params;
  params.m_iSelect = selector;
  // Sign-extends: -1 becomes 64 set bits, and casting back gives -1 again.
  params.m_nInfo = static_cast<uint64_t>(static_cast<int64_t>(value));
  // The parameters live on the stack, so OnSend must be done with the pointer when it returns.
  network->OnSend(id, &params);
}
