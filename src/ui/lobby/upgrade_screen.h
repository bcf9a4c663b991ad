#pragma once

#include "platform/vectors.h"
#include "ui/lobby/hub_state.h"
#include "ui/widgets/sheet_button.h"

class CXGameUIScene;

// A request that a card comes into sight. Its two words, a counter and the card's number in its
// list, mostly stand side by side.
struct XScrollRequest {
  XScrollRequest(int* words = nullptr)
      : pCount(words), pCard(words != nullptr ? words + 1 : words) {}
  XScrollRequest(int* count, int* card) : pCount(count), pCard(card) {}
  int* pCount;  // null: none is taken
  int* pCard;
};

// A list of cards that the finger drags. Its offset lies in the scene and, for the next view, in
// the registry.
struct XCardList {
  SelectKind eKind = kSelectHero;
  PVRTVec4 vDragArea{0, 0, 0, 0};
  int iCards = ID_SHOPSELECT_HEROES;  // ShopSelect
  float fRowHeight = 80;
  int iRows = -1;        // rows below the visible ones; -1: as many as the open cards need
  int iOnlyOnMenu = -1;  // moves only while the scene's menu list has this number; -1: always
  XScrollRequest pScrollTo;
};

// What lies below an upgrade screen stays in sight until its sheets are there.
inline constexpr int kUnseenFrames = 2;

// One of the ten upgrade screens. The screens share gate, opening frames, back button, close and
// cards; each lays what is its own into a constant of this type, in its own file.
struct XUpgradeScreen {
  int CXGameUIScene::*pOpen;  // 0 closed, 1 opened, 2 loads, then runs
  XSheetFrame back;
  int iHeaders[2];  // elements of the panel list that run with the screen
  struct Text {
    const char* szName;
    int iTable;
  } texts[2];

  // Marks
  bool bShowsUnits;      // their sheets are loaded anew after a change of costumes
  bool bRestoresSelect;  // the selection that was saved before it opened
  bool bBaseLevels;      // the field's base follows what was bought
  bool bMoneyBar;
  bool bPanel;  // `back` is a panel with a cross, over the screen below

  XCardList (*list)(CXGameUIScene& scene);  // null: no list
  void (*begin)(CXGameUIScene& scene);      // first frame
  void (*load)(CXGameUIScene& scene);       // second frame: sheets
  bool (*controls)(CXGameUIScene& scene);   // own buttons; false ends the frame
  void (*endFrame)(CXGameUIScene& scene);
  void (*close)(CXGameUIScene& scene);  // right after it was marked closed

  void (*drawPanels)(const CXGameUIScene& scene);  // below headers and cards
  void (*drawAbove)(CXGameUIScene& scene);         // covers of the list, texts, own buttons
};

void MoveUpgradeScreen(CXGameUIScene& scene, const XUpgradeScreen& screen);
void DrawUpgradeScreen(CXGameUIScene& scene, const XUpgradeScreen& screen);

// The pieces, for the screens with an order of their own.
inline constexpr XSheetFrame kPanelBackButton{
    ui_battle09, 7, 0, {568, 320}, 1};  // panels over a screen

void EndUpgradeScreen();  // the last steps of every close: banner, sound, touches

// Answers true while sheets of costumes are being loaded anew: the screen then rests.
bool RefreshCostumes(CXGameUIScene& scene);

// How far the list moved; cards take no taps in such a frame.
float DragCards(CXGameUIScene& scene, const XCardList& list);
void MoveCards(CXGameUIScene& scene, const XCardList& list, bool moving);
void DrawCards(CXGameUIScene& scene, const XCardList& list);
void MoveHeaders(CXGameUIScene& scene, const int (&ids)[2]);
void DrawHeaders(CXGameUIScene& scene, const int (&ids)[2]);

// `window`: a sheet in place of the usual one.
void DrawUpgradeBackground(const CXGameUIScene& scene, bool overScreen = false,
                           const VXSPRITE* window = nullptr);
void DrawUpgradeTitle(int line);  // of the titles' table
void DrawItemPanels();            // below tools and factory items, and below what is told of them
void DrawItemListCovers();
void DrawPanelLabel(const char* text, const PVRTVec2& pos);
