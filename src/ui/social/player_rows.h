#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/vectors.h"
#include "render/text_alignment.h"
#include "ui/widgets/sheet_button.h"

class CXGameUIGameServer;
class CXGameUIScene;

// What the windows with lists of other players do alike: opponents of a match, friends, sharks.

enum PlayerList { kVSPlayers = 1, kFriends = 2, kSharkPlayers = 5 };  // places in m_plRanking

struct XPlayerWindow {
  PlayerList eList;
  int iScroll;          // the scene's place for its scroll
  int iRequests[3];     // they fill the list
  int iDownloads = -1;  // the network's marks for players on their way, if there are any
};

// Scores come from other players and may be any.
uint64_t GetWholeScore(float score);

// --- The server ---

bool IsBusy(int request);
bool IsFetching(const XPlayerWindow& window);
bool IsDownloading(const XPlayerWindow& window);  // players whom the listing named
void StopFetching(const XPlayerWindow& window);

// --- Rows ---

struct XPlayerRow {
  CXGameUIGameServer& player;  // `m_iRank` is his place
  PVRTVec2 vPos;
  bool bOwn;  // the player himself
};

// The rows that can be seen. Players of other nations are left out when the player chose so, and
// nobody stands there twice.
std::vector<XPlayerRow> GetPlayerRows(CXGameUIScene& scene, const XPlayerWindow& window);
// The player himself, if the list shows him.
const CXGameUIGameServer* FindOwnPlace(CXGameUIScene& scene, const XPlayerWindow& window);

// Moves the list with the finger. A drag ends the wait for further players.
void ScrollPlayers(CXGameUIScene& scene, const XPlayerWindow& window);

// A list that was opened or changed comes to rest where one player is in view. A drag gives that
// up.
void AwaitPlayer(CXGameUIScene& scene);
void StopAwaiting(CXGameUIScene& scene);
void ShowAwaited(CXGameUIScene& scene, const XPlayerWindow& window,
                 const CXGameUIGameServer* player);

// What stands in a row can be tapped only inside the list, and by a finger that hasn't dragged it.
bool IsRowReachable(const CXGameUIScene& scene, const XPlayerWindow& window, const PVRTVec2& pos);
bool IsRowTapped(const CXGameUIScene& scene, const XPlayerWindow& window,
                 const XSheetFrame& button);

// --- Drawing ---

inline constexpr PVRTVec2 kListTab{310, 100};
inline constexpr float kGreyText = 0.75f;
XSheetFrame GetListTab(const PVRTVec2& pos);

void WriteInList(const std::string& text, const PVRTVec2& pos, float size,
                 TextHAlignment align = TextHAlignment::center, float light = 1);
void DrawListFrame(const CXGameUIScene& scene, const std::string& title);
void DrawListTab(const PVRTVec2& pos, const std::string& label);
void DrawListTabMarker(const PVRTVec2& pos);
void DrawListLoading(float cover);

void BeginRows();  // until `EndRows` nothing is drawn outside the list
void EndRows();

struct XRowLook {
  bool bLit = false;
  bool bGreyPlate = false;
  bool bGrey = false;  // whoever stands on it
};
// Plate, flag, strongest unit, level and name; then his place in the list.
void DrawPlayerRow(CXGameUIScene& scene, const XPlayerRow& row, const XRowLook& look);
void DrawMedal(const XPlayerRow& row);  // the first three have one, the others a number
void DrawPlace(const XPlayerRow& row);
// The strongest unit of a player. What lies outside the list, a rectangle, stays away.
void DrawLeader(CXGameUIScene& scene, const CXGameUIGameServer& player, const PVRTVec2& pos,
                const PVRTVec4& list, bool grey = false);
void DrawFlag(int nation, const PVRTVec2& pos, const PVRTVec2& scale, const XRenderDESC& desc = {});
