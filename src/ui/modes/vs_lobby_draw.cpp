#include <algorithm>
#include <cstdio>
#include <iterator>
#include <string>
#include <string_view>

#include "app/edit_boxes.h"
#include "app/engine.h"
#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "net/upload_datas.h"
#include "platform/utf8.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/sheet_button.h"
#include "ui/shop/shop.h"

// The screen has two halves that mirror each other: the player's team stands on the left, sides 0,
// 2 and 4, the other one on the right.

namespace {

using Scene = CXGameUIScene;

constexpr PVRTVec2 kCentre{568, 320};
constexpr PVRTVec3 kWhite{1, 1, 1}, kSky = colour(118, 199, 255), kBlue = colour(74, 172, 247);
constexpr int kUnderline = 7;  // frame of the background's sheet below what can be changed

CXFileIOOptionsExt& Options() { return *GetSave<CXFileIOOptionsExt>(); }

PVRTVec2 Mirror(const PVRTVec2& pos, int side) {
  return {side % 2 == 1 ? 2 * kCentre.x - pos.x : pos.x, pos.y};
}

bool IsBlinkOn(const Scene& scene) { return scene.m_iCurTick % 30 <= 14; }
float GetBlinkScale(const Scene& scene) { return IsBlinkOn(scene) ? kHeldScale : 1; }

void Write(int font, const std::string& text, const PVRTVec2& pos, float size,
           TextHAlignment align = TextHAlignment::center, const PVRTVec3& colour = kWhite) {
  CXRender2D::DrawString(font, text, pos, size, colour, align, TextVAlignment::center);
}

void WriteLoading(const PVRTVec2& pos) { Write(ID_FONT_BOLD, "Loading", pos, 40); }

std::string Number(std::uint64_t value) { return CXSystemFiles::GetComma(value); }

XSheetFrame LobbyFrame(const Scene& scene, int motion, int frame, const PVRTVec2& pos,
                       float scale = 1) {
  return {ui_battle11, motion, frame, pos, scale, 0, scene.m_pXWindowSprite[kSheetMatchLobby]};
}

// --- Background, title, size of the teams ---

void DrawBackground(const Scene& scene) {
  constexpr float kCover = 1.03f;
  DrawSheetFrame({ui_shop14, 0, 0, kCentre, kCover});
  DrawSheetFrame(LobbyFrame(scene, 0, 0, kCentre, kCover));
  for (int side = 0; side < 2; ++side)
    DrawSheetFrame({ui_battle09, 0, 0, {side == 0 ? 260.0f : 876.0f, kCentre.y}});
}

void DrawTitle(const Scene& scene) {
  constexpr const char* kSizes[] = {"", "1vs1", "2vs2", "3vs3"};
  constexpr PVRTVec2 kSize{215, 40};
  constexpr float kTabStep = 90;
  DrawSheetButton(scene.m_pButtons[12], {ui_shop14, 3, 0, {23, 43}, 0.44f});
  Write(ID_FONT_BOLD, GameText(12, 6), {85, 40}, 55, TextHAlignment::left);
  const int chosen = Options().m_iVSTeamSize;
  if (chosen >= 1 && chosen <= 3) Write(ID_FONT_BOLD, kSizes[chosen], kSize, 55);
  PVRTVec2 tab = kSize;
  for (int size = 1; size <= 3; ++size) {
    if (size == chosen) continue;
    tab.x += kTabStep;
    Write(ID_FONT_BOLD, kSizes[size], tab, 40, TextHAlignment::center, kBlue);
    DrawSheetFrame({ui_shop14, 0, kUnderline, tab, 0.6f, 0.72f});
  }
  DrawSheetFrame({ui_shop14, 6, 5, {kSize.x, 65}, 0.8f});
}

// --- Armies ---

int GetMemberCount() { return std::clamp(2 * (Options().m_iVSTeamSize - 1), 0, 4); }

// Answers how many units the opponent has.
int DrawArmies(Scene& scene) {
  const int members = GetMemberCount();
  const bool alone = members == 0;
  int opponents = 0;
  const auto draw = [&](int side, const PVRTVec2& pos, float scale) {
    const PVRTVec2 at = Mirror(pos, side);
    scene.OnDrawGamePVPPlayers(Params().m_XGameVSPlayer, side, {at.x, at.y, 0}, {0, 0, 0},
                               {scale, scale, scale}, opponents, 0, nullptr);
  };
  for (int side = 2; side < 2 + members; ++side)
    draw(side, {side >= 4 ? 75.0f : members == 2 ? 245.0f : 285.0f, 410}, 0.64f);
  for (int side = 0; side < 2; ++side)
    draw(side, {130, alone ? 470.0f : 490.0f}, alone ? 0.9f : 0.72f);
  return opponents;
}

// --- Players ---

// The first letters of a text, so many that they take this share of its width.
std::string Shorten(const std::string& text, float share) {
  constexpr std::string_view kEnd = "..";
  const auto letters = std::count_if(text.begin(), text.end(), platform::beginsLetter);
  auto left = static_cast<int>(static_cast<float>(letters) * share) - 1;
  std::string_view rest = text;
  while (!rest.empty() && left-- > 0) platform::takeLetter(rest);
  return text.substr(0, text.size() - rest.size()).append(kEnd);
}

// A name keeps to its plate: a long one is smaller, a very long one ends early.
void WriteName(const std::string& name, const PVRTVec2& pos, float width) {
  constexpr float kSize = 33, kSmallest = 22;
  std::string text = name.empty() ? "Player" : name;
  const float full = GetFontManager()->GetWidth(ID_FONT_SYSTEM_NO_OUTLINE, text, kSize);
  const float size = full > width ? std::max(kSize * width / full, kSmallest) : kSize;
  const float share = width / (full * size / kSize);
  if (share < 0.99f) text = Shorten(text, share);
  Write(ID_FONT_SYSTEM_NO_OUTLINE, text, pos, size, TextHAlignment::left);
}

void DrawGuideArrow(const Scene& scene, const PVRTVec2& pos) {
  constexpr int kArrow = 35;
  XRenderDESC desc;
  desc.iCurMotion = kArrow;
  desc.iAniCurFrame = GetLoopFrame(ui_battle04, kArrow, scene.m_iCurTick);
  desc.m_iFlip = 1;
  CXRender2D::DrawSpriteSDF(Scene::GetSheet(ui_battle04), {pos.x, pos.y, 0}, {0, 0, 180}, {1, 1, 1},
                            &desc);
}

void DrawFlag(int nation, const PVRTVec2& pos) {
  DrawSheetFrame({ui_shop04, nation, 0, pos, 0.6f});
}

void WriteLevel(const Scene& scene, int side, const PVRTVec2& pos) {
  Write(ID_FONT_BOLD_NO_OUTLINE, "Lv" + std::to_string(scene.m_XBattleSideInfo[side].iLeaderLV + 1),
        pos, 28, TextHAlignment::left, kSky);
}

// What the player wants this side to be; `pos` is the middle of the button.
void DrawFamilyButton(const Scene& scene, int side, const PVRTVec2& pos) {
  const int family = side % 2 == 1 ? GetSave<CXFileIOOptions>()->m_iVSEnemyFamily[side / 2]
                                   : Options().m_iVSAllyFamily[side / 2 - 1];
  Write(ID_FONT_REGULAR_NO_OUTLINE, GameText(14, family), pos + PVRTVec2{15, 0}, 28,
        TextHAlignment::right);
  DrawSheetFrame(LobbyFrame(scene, 4, 0, pos + PVRTVec2{30, 0}, 0.4f));
  DrawSheetFrame({ui_shop14, 0, kUnderline, pos, 0.6f});
}

PVRTVec2 GetHeaderPos(int side) { return {side == 0 ? 200.0f : 936.0f, 130}; }

void DrawLeader(Scene& scene, int side, bool present) {
  const PVRTVec2 pos = GetHeaderPos(side) + PVRTVec2{-133, 0};
  XRenderDESC desc;
  if (!present) {
    desc.m_iRenderMode = 2;
    desc.m_vColor = {0.75f, 0.75f, 0.75f, 1};
  }
  const int family = Registry().m_tGamePVPUploadDatas[side].iFamily;
  DrawSheetFrame({ui_battle02, 3, family % 4, pos, 0.35f}, desc);
  scene.OnDrawGamePVPPlayerIcon(side, scene.m_XBattleSideInfo[side].iLeaderUnit, {pos.x, pos.y, 0},
                                {0, 0, 0}, {0.4f, 0.4f, 0.4f}, desc);
}

void DrawFriendsButton(const Scene& scene, int side, bool guided) {
  const PVRTVec2 pos = GetHeaderPos(side) + PVRTVec2{130, -10};
  const bool hinted = Options().m_iPVPGuideStep == 2;
  DrawSheetFrame(LobbyFrame(scene, 3, 2, pos, 0.7f * (hinted ? GetBlinkScale(scene) : 1)));
  if (hinted && guided) DrawGuideArrow(scene, {pos.x, 100});
  const std::uint64_t rank = scene.m_XBattleSideInfo[side].uRankValue;
  if (rank != 0) Write(ID_FONT_BOLD, Number(rank), {pos.x, 146}, 30);
}

const CEditBox* FindNameBox() {
  constexpr int kNameBox = 3;
  const platform::Node* layer = CXEngine::GetInstPtr()->m_pLayer;
  return layer != nullptr ? dynamic_cast<const CEditBox*>(layer->child(kNameBox)) : nullptr;
}

void DrawOwnName(const Scene& scene, const CEditBox* box) {
  constexpr PVRTVec2 kName{200, 120};
  CXFileIODeviceID& device = *GetSave<CXFileIODeviceID>();
  if (device.m_szPlayerName[0] == '\0') {
    std::snprintf(device.m_szPlayerName, sizeof device.m_szPlayerName, "Player");
    StoreSave<CXFileIODeviceID>();
  }
  if (box == nullptr) WriteName(device.m_szPlayerName, {155, kName.y}, 138);
  DrawSheetFrame({ui_shop14, 0, kUnderline, kName, 0.8f});
  if (box != nullptr && box->m_iEditing == 0) {
    const float blink = GetBlinkScale(scene);
    DrawSheetFrame({ui_shop14, 6, 5, {kName.x, 138}, 0.7f * blink, 0.63f * blink});
  }
  if (Options().m_iPVPGuideStep == 1) DrawGuideArrow(scene, {kName.x, 98});
}

void DrawOwnFlag(const Scene& scene) {
  constexpr PVRTVec2 kFlag{115, 120};
  constexpr int kGlow = 240;
  DrawFlag(Options().m_iCurrentNation, kFlag);
  if (Options().m_iPVPGuideStep != 0) return;
  DrawFlag(kGlow, kFlag);
  if (IsBlinkOn(scene)) {
    XRenderDESC desc;
    desc.m_iRenderMode = 3;
    DrawSheetFrame({ui_shop04, kGlow, 0, kFlag, 0.66f}, desc);
  }
  DrawGuideArrow(scene, {kFlag.x, 100});
}

void DrawOwnHeader(Scene& scene) {
  const PVRTVec2 pos = GetHeaderPos(0);
  for (int frame = 0; frame < 2; ++frame) DrawSheetFrame(LobbyFrame(scene, 3, frame, pos, 0.7f));
  DrawLeader(scene, 0, true);
  DrawOwnFlag(scene);
  WriteLevel(scene, 0, pos + PVRTVec2{-100, 12});
  const CEditBox* box = FindNameBox();
  DrawOwnName(scene, box);
  DrawFriendsButton(scene, 0, box == nullptr);
}

void DrawOpponentHeader(Scene& scene, bool present) {
  const PVRTVec2 pos = GetHeaderPos(1);
  DrawSheetFrame(LobbyFrame(scene, 3, 0, pos, 0.7f));
  DrawLeader(scene, 1, present);
  DrawFlag(scene.m_XBattleSideInfo[1].iNation, pos + PVRTVec2{-85, -10});
  WriteLevel(scene, 1, pos + PVRTVec2{-100, 12});
  WriteName(Registry().m_tGamePVPUploadDatas[1].strName, pos + PVRTVec2{-45, -10}, 138);
  DrawFriendsButton(scene, 1, FindNameBox() == nullptr);
  DrawFamilyButton(scene, 1, pos + PVRTVec2{0, 13});
}

void DrawMember(const Scene& scene, int side, const PVRTVec2& pos) {
  XRenderDESC plate;
  plate.m_iRenderMode = 15;
  DrawSheetFrame(LobbyFrame(scene, 3, 3, pos, 0.7f), plate);
  DrawFlag(scene.m_XBattleSideInfo[side].iNation, pos + PVRTVec2{-70, -10});
  WriteLevel(scene, side, pos + PVRTVec2{-85, 12});
  WriteName(Registry().m_tGamePVPUploadDatas[side].strName, pos + PVRTVec2{-20, -10}, 108);
  DrawFamilyButton(scene, side, pos + PVRTVec2{25, 13});
}

void DrawMembers(const Scene& scene) {
  const int members = GetMemberCount();
  for (int side = 2; side < 2 + members; ++side) {
    const float x = side >= 4 ? 135.0f : members == 2 ? 345.0f : 385.0f;
    DrawMember(scene, side, Mirror({x, 220}, side));
  }
}

// --- Below the armies ---

constexpr float kBarY = 570;

void DrawBattlefield(const Scene& scene) {
  constexpr const char* kLengths[] = {"10,800m", "8,100m", "5,400m", "3,300m", "1,200m", "? ? ?"};
  DrawSheetButton(scene.m_pButtons[14], LobbyFrame(scene, 4, 1, {720, kBarY}, 0.6f));
  DrawSheetButton(scene.m_pButtons[15], LobbyFrame(scene, 4, 2, {880, kBarY}, 0.6f));
  const int field = Options().m_iVSBattleField;
  if (field < 0 || field >= static_cast<int>(std::size(kLengths))) return;
  Write(ID_FONT_REGULAR, GameText(19, field), {800, 558}, 40);
  Write(ID_FONT_BOLD, kLengths[field], {800, 587}, 33);
}

void DrawDifficulty(const Scene& scene) {
  constexpr float kX = 345;
  const CXButton& button = scene.m_pButtons[4];
  const int difficulty = Options().m_iAllyRankLevel;
  DrawSheetButton(button, {ui_battle01, 44, 1, {kX, kBarY}});
  DrawSheetButton(button, LobbyFrame(scene, 6, difficulty, {kX, 555}, 0.7f));
  if (difficulty >= 0 && difficulty <= 2)
    Write(ID_FONT_REGULAR, GameText(8, 13 + difficulty), {kX, 585}, 35 * GetHeldScale(button));
}

// The reward flickers while opponents are fetched and the match is built.
bool IsRewardHidden(const Scene& scene) {
  const bool fetching = scene.m_iBattleVSmodeMatch == 1;
  const int frames = fetching ? scene.m_iBattleVSmodeWait : scene.m_iBattleVSmodeMatch;
  return frames >= 3 && frames <= 89 && frames % 10 <= 2;
}

void DrawReward(const Scene& scene) {
  constexpr int kCoin = 3, kGem = 4;
  constexpr size_t kLong = 10;
  const CXButton& button = scene.m_pButtons[1];
  const int gold = Params().m_iVSValue01, gems = Params().m_iVSValue02;
  DrawSheetButton(button, {ui_battle01, 44, 1, {kCentre.x, kBarY}});
  DrawSheetButton(button, {ui_shop14, 7, gems != 0 ? kGem : kCoin, {kCentre.x, 555}, 0.7f});
  if (IsRewardHidden(scene)) return;
  const std::string amount = Number(static_cast<std::uint64_t>(gems != 0 ? gems : gold));
  const float size = amount.size() >= kLong ? 36 : 40;
  Write(ID_FONT_BOLD, amount, {kCentre.x, 585}, size * GetHeldScale(button));
}

void DrawBottomBar(const Scene& scene) {
  const CXButton& start = scene.m_pButtons[3];
  constexpr PVRTVec2 kStart{1030, kBarY};
  DrawSheetButton(start, {ui_battle01, 44, 0, kStart});
  Write(ID_FONT_BOLD, "START", kStart, 70 * GetHeldScale(start));
  DrawBattlefield(scene);
  DrawSheetButton(scene.m_pButtons[2], {ui_battle09, 11, 0, {100, kBarY}, 0.8f});
  DrawSheetButton(scene.m_pButtons[30], {ui_battle09, 11, 1, {185, kBarY}, 0.8f});
  DrawDifficulty(scene);
  DrawReward(scene);
}

}  // namespace

void CXGameUIScene::OnDrawGameModePVP() {
  constexpr int kLoadingSteps = 2;
  if (m_iGameModePVPStep == 0 || m_bPause != 0) return;
  const bool loading = m_iGameModePVPStep <= kLoadingSteps;
  DrawBackground(*this);
  if (loading) WriteLoading(kCentre);
  DrawTitle(*this);
  if (loading) return;
  const bool present = DrawArmies(*this) != 0;
  if (!present) WriteLoading({876, 370});
  DrawOwnHeader(*this);
  DrawOpponentHeader(*this, present);
  DrawMembers(*this);
  DrawSheetFrame(LobbyFrame(*this, 1, 0, {kCentre.x, 300}));
  DrawBottomBar(*this);
  GetBattleUI()->m_pGameUIShop->OnDrawMiniShop();
}
