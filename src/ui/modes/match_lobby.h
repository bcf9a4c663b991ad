#pragma once

#include "ui/widgets/sheet_button.h"

class CXGameUIScene;
struct XMatchBands;

// What the VS lobby and the combat lobby do alike. Both ask for opponents, wait for them a while,
// have the match built and show it until the player starts the battle or goes back.

// Later ones count frames. Up to the loading the hub stays in sight.
enum MatchLobbyStep { kLobbyClosed, kLobbyOpening, kLobbyLoading };

// A saved choice that there isn't becomes the first one.
void HoldChoice(int& choice, int first, int last);

// Where the lobbies differ in their frames
struct XMatchLobby {
  int CXGameUIScene::*pStep;  // MatchLobbyStep
  void (*MendChoices)();      // that an older or damaged save holds
  void (*Load)(CXGameUIScene& scene);
  void (*GoBack)(CXGameUIScene& scene);
  void (*Build)(CXGameUIScene& scene, const XMatchBands& bands);
  void (*Count)(CXGameUIScene& scene, bool waiting);
  void (*MoveControls)(CXGameUIScene& scene);
};
void MoveMatchLobby(CXGameUIScene& scene, const XMatchLobby& lobby);

void GiveMatchUp(CXGameUIScene& scene);  // on the way back
void StopWaiting();                      // on both ways out

// --- Controls ---

// The row below the armies
inline constexpr float kLobbyBarY = 570;
inline constexpr XSheetFrame kLobbyRefresh{ui_battle09, 11, 0, {100, kLobbyBarY}, 0.8f};
inline constexpr XSheetFrame kLobbyListMode{ui_battle09, 11, 1, {185, kLobbyBarY}, 0.8f};
inline constexpr XSheetFrame kLobbyGrade{ui_battle01, 44, 1, {345, kLobbyBarY}};
inline constexpr XSheetFrame kLobbyReward{ui_battle01, 44, 1, {568, kLobbyBarY}};
inline constexpr XSheetFrame kLobbyStart{ui_battle01, 44, 0, {1030, kLobbyBarY}};
// At both sides of a choice: of the battlefield, and of what combat keeps in reserve
struct XLobbyArrows {
  float fLeft, fRight;
};
inline constexpr XLobbyArrows kVSArrows{720, 880}, kCombatArrows{570, 810};

// On the player's own plate
inline constexpr PVRTVec2 kOwnFlag{115, 120}, kOwnName{200, 120};

XSheetFrame GetLobbyFrame(const CXGameUIScene& scene, int motion, int frame, const PVRTVec2& pos,
                          float scale = 1);

// The other team sizes stand to the right of the chosen one. 0 when none is tapped
inline constexpr float kTeamSizeX = 265;
XSheetFrame GetTeamSizeButton(int place);
int GetTappedTeamSize(int chosen, int largest);
bool PressNation(CXGameUIScene& scene);
// True while the player types his name, and the controls behind it rest.
bool MoveName(CXGameUIScene& scene);
// Steps to the left or the right
int GetArrowSteps(CXGameUIScene& scene, const XLobbyArrows& arrows);

// Asks for somebody of this part of the last listing.
void FetchOpponent(CXGameUIScene& scene, int slot, int part);

// The guide for new players goes on when they have done what it points at.
enum MatchGuideStep { kGuideNation, kGuideName, kGuideFriends };
void AdvanceGuide(MatchGuideStep done);
