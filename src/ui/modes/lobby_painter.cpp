#include "ui/modes/lobby_painter.h"

#include <algorithm>
#include <cstdio>
#include <string_view>

#include "app/mouse.h"
#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "net/upload_datas.h"
#include "platform/utf8.h"
#include "render/render_desc.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/match_lobby.h"
#include "ui/widgets/name_box.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr PVRTVec3 kSky = colour(118, 199, 255), kBlue = colour(74, 172, 247);
constexpr int kUnderline = 7;  // frame of the background's sheet below what can be changed

PVRTVec2 Mirror(const PVRTVec2& pos, int side) {
  return {side % 2 == 1 ? 2 * XLobbyPainter::kCentre.x - pos.x : pos.x, pos.y};
}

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
  XLobbyPainter::Write(ID_FONT_SYSTEM_NO_OUTLINE, text, pos, size, TextHAlignment::left);
}

void DrawFlag(int nation, const PVRTVec2& pos) {
  DrawSheetFrame({ui_shop04, nation, 0, pos, 0.6f});
}

}  // namespace

void XLobbyPainter::Write(int font, const std::string& text, const PVRTVec2& pos, float size,
                          TextHAlignment align, const PVRTVec3& colour) {
  CXRender2D::DrawString(font, text, pos, size, colour, align, TextVAlignment::center);
}

void XLobbyPainter::WriteLoading(const PVRTVec2& pos) { Write(ID_FONT_BOLD, "Loading", pos, 40); }

bool XLobbyPainter::IsBlinkOn() const { return m_scene.m_iCurTick % 30 <= 14; }
float XLobbyPainter::GetBlinkScale() const { return IsBlinkOn() ? kHeldScale : 1; }

void XLobbyPainter::DrawTitle(const std::string& title, int largest) const {
  constexpr const char* kSizes[] = {"", "1vs1", "2vs2", "3vs3"};
  DrawSheetButton(m_scene.m_pButtons[kPressClose], kBackButton);
  Write(ID_FONT_REGULAR, title, {85, 40}, 55, TextHAlignment::left);
  if (m_team >= 1 && m_team <= 3) Write(ID_FONT_BOLD, kSizes[m_team], {kTeamSizeX, 40}, 55);
  int place = 0;
  for (int size = 1; size <= largest; ++size) {
    if (size == m_team) continue;
    const XSheetFrame button = GetTeamSizeButton(place++);
    Write(ID_FONT_BOLD, kSizes[size], button.vPos, 40, TextHAlignment::center, kBlue);
    DrawSheetFrame(button);
  }
  DrawSheetFrame({ui_shop14, 6, 5, {kTeamSizeX, 65}, 0.8f});
}

// --- Armies ---

int XLobbyPainter::GetMemberCount() const { return std::clamp(2 * (m_team - 1), 0, 4); }

int XLobbyPainter::DrawArmies() {
  const int members = GetMemberCount();
  const bool alone = members == 0;
  int opponents = 0;
  const auto draw = [&](int side, const PVRTVec2& pos, float scale) {
    const PVRTVec2 at = Mirror(pos, side);
    m_scene.OnDrawGamePVPPlayers(Params().m_XGameVSPlayer, side, {at.x, at.y, 0}, {0, 0, 0},
                                 {scale, scale, scale}, opponents, 0, nullptr);
  };
  for (int side = 2; side < 2 + members; ++side)
    draw(side, {side >= 4 ? 75.0f : members == 2 ? 245.0f : 285.0f, 410}, 0.64f);
  for (int side = 0; side < 2; ++side)
    draw(side, {130, alone ? 470.0f : 490.0f}, alone ? 0.9f : 0.72f);
  return opponents;
}

// --- Players ---

PVRTVec2 XLobbyPainter::GetPlatePos(int side) const {
  if (side < 2) return {side == 0 ? 200.0f : 936.0f, 130};
  const float x = side >= 4 ? 135.0f : m_team == 2 ? 345.0f : 385.0f;
  return Mirror({x, 220}, side);
}

void XLobbyPainter::WriteLevel(int side, const PVRTVec2& pos) const {
  Write(ID_FONT_BOLD_NO_OUTLINE,
        "Lv" + std::to_string(m_scene.m_XBattleSideInfo[side].iLeaderLV + 1), pos, 28,
        TextHAlignment::left, kSky);
}

PVRTVec2 XLobbyPainter::GetFamilyPos(int side) const {
  return GetPlatePos(side) + PVRTVec2{side < 2 ? 0.0f : 25.0f, 13};
}

PVRTVec2 XLobbyPainter::GetFriendsPos(int side) const {
  return GetPlatePos(side) + PVRTVec2{130, -10};
}

void XLobbyPainter::WriteFamily(int side, int family) const {
  Write(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextDeckFamilies, family),
        GetFamilyPos(side) + PVRTVec2{15, 0}, 28, TextHAlignment::right);
}

void XLobbyPainter::DrawPortrait(int side, bool present) {
  const PVRTVec2 pos = GetPlatePos(side) + PVRTVec2{-133, 0};
  const XRenderDESC desc = Shaded(present ? 1 : 0.75f);
  const int family = Registry().m_tGamePVPUploadDatas[side].iFamily;
  DrawSheetFrame({ui_battle02, 3, family % 4, pos, 0.35f}, desc);
  m_scene.OnDrawGamePVPPlayerIcon(side, m_scene.m_XBattleSideInfo[side].iLeaderUnit,
                                  {pos.x, pos.y, 0}, {0, 0, 0}, {0.4f, 0.4f, 0.4f}, desc);
}

void XLobbyPainter::DrawOwnName() const {
  CXFileIODeviceID& device = *GetSave<CXFileIODeviceID>();
  if (device.m_szPlayerName[0] == '\0') {
    std::snprintf(device.m_szPlayerName, sizeof device.m_szPlayerName, "Player");
    StoreSave<CXFileIODeviceID>();
  }
  if (!IsNameBoxOpen()) WriteName(device.m_szPlayerName, {155, kOwnName.y}, 138);
  DrawSheetFrame({ui_shop14, 0, kUnderline, kOwnName, 0.8f});
  if (!IsNameBoxUntouched()) return;
  const float blink = GetBlinkScale();
  DrawSheetFrame({ui_shop14, 6, 5, {kOwnName.x, 138}, 0.7f * blink, 0.63f * blink});
}

void XLobbyPainter::DrawOwnPlate() {
  const PVRTVec2 pos = GetPlatePos(0);
  for (int frame = 0; frame < 2; ++frame)
    DrawSheetFrame(GetLobbyFrame(m_scene, 3, frame, pos, 0.7f));
  DrawPortrait(0, true);
  DrawFlag(GetSave<CXFileIOOptionsExt>()->m_iCurrentNation, kOwnFlag);
  WriteLevel(0, pos + PVRTVec2{-100, 12});
  DrawOwnName();
}

void XLobbyPainter::DrawOpponentPlate(bool present) {
  const PVRTVec2 pos = GetPlatePos(1);
  DrawSheetFrame(GetLobbyFrame(m_scene, 3, 0, pos, 0.7f));
  DrawPortrait(1, present);
  DrawFlag(m_scene.m_XBattleSideInfo[1].iNation, pos + PVRTVec2{-85, -10});
  WriteLevel(1, pos + PVRTVec2{-100, 12});
  WriteName(Registry().m_tGamePVPUploadDatas[1].strName, pos + PVRTVec2{-45, -10}, 138);
}

void XLobbyPainter::DrawMemberPlate(int side) const {
  const PVRTVec2 pos = GetPlatePos(side);
  XRenderDESC plate;
  plate.m_iRenderMode = 15;
  DrawSheetFrame(GetLobbyFrame(m_scene, 3, 3, pos, 0.7f), plate);
  DrawFlag(m_scene.m_XBattleSideInfo[side].iNation, pos + PVRTVec2{-70, -10});
  WriteLevel(side, pos + PVRTVec2{-85, 12});
  WriteName(Registry().m_tGamePVPUploadDatas[side].strName, pos + PVRTVec2{-20, -10}, 108);
}

// --- Below the armies ---

void XLobbyPainter::DrawStart() const {
  const CXButton& start = m_scene.m_pButtons[kPressLobbyStart];
  DrawSheetButton(start, kLobbyStart);
  Write(ID_FONT_BOLD, "START", kLobbyStart.vPos, 70 * GetHeldScale(start));
}

void XLobbyPainter::DrawRefresh() const {
  DrawSheetButton(m_scene.m_pButtons[kPressLobbyRefresh], kLobbyRefresh);
}

void XLobbyPainter::DrawGrade(int grade) const {
  constexpr float kX = kLobbyGrade.vPos.x;
  const CXButton& button = m_scene.m_pButtons[kPressLobbyGrade];
  DrawSheetButton(button, kLobbyGrade);
  DrawSheetButton(button, GetLobbyFrame(m_scene, 6, grade, {kX, 555}, 0.7f));
  if (grade >= 0 && grade <= 2)
    Write(ID_FONT_REGULAR, GameText(kTextReminders, 13 + grade), {kX, 585},
          35 * GetHeldScale(button));
}

void XLobbyPainter::DrawArrows(const XLobbyArrows& arrows) const {
  DrawSheetButton(m_scene.m_pButtons[kPressLobbyLeft],
                  GetLobbyFrame(m_scene, 4, 1, {arrows.fLeft, kLobbyBarY}, 0.6f));
  DrawSheetButton(m_scene.m_pButtons[kPressLobbyRight],
                  GetLobbyFrame(m_scene, 4, 2, {arrows.fRight, kLobbyBarY}, 0.6f));
}
