#pragma once

struct XElementDraw;

// How the labels of the hub's buttons stand below or beside their pictures.
enum class HubLabel { none, small, mode, menu, pause };

// A button of hub, pause or stage panel: its name, when it opens, and what else it shows.
struct XHubButton {
  int iID;
  HubLabel eLabel;
  int iText;     // line of the label's table
  int iOpensAt;  // cleared stages that it needs; 0: open from the start
  bool (*isHidden)(const XElementDraw& draw);             // null: never
  void (*drawMarks)(XElementDraw& draw);                  // null: none
  bool (*isGlowing)(const XElementDraw& draw) = nullptr;  // null: never
};

const XHubButton* FindHubButton(int id);

// The cleared stages that a game mode's button needs.
int GetOpeningStage(int id);

inline constexpr int kPageReward = 9000;  // gold for the first visit to the game's page
