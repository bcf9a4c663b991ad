#include <algorithm>
#include <string>
#include <utility>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/messages.h"
#include "data/play_type.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/battle/stage/stage_layout.h"
#include "ui/modes/missions.h"
#include "ui/shop/shop.h"
#include "ui/social/player_rows.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"

namespace {

constexpr float kRowStep = 75, kCentreX = 568;
constexpr int kPlayersText = 19, kScoreText = 42;
constexpr PVRTVec3 kWhite{1, 1, 1};
constexpr PVRTVec3 kGrey{0.68f, 0.68f, 0.68f};  // weighs twice in a font: 0.463 on the picture

constexpr int kReviewFrom = 4;  // battles until the store page is asked for

std::string Number(int value) {
  return CXSystemFiles::GetComma(static_cast<uint64_t>(std::max(value, 0)));
}

void Write(const std::string& text, const PVRTVec2& pos, float size, const PVRTVec3& colour,
           TextHAlignment align) {
  CXRender2D::DrawString(ID_FONT_REGULAR, text, pos, size, colour, align, TextVAlignment::center);
}

float SortKey(const CXGameRankingPVP& row) {
  return static_cast<float>(row.iCount) + static_cast<float>(row.iScore) +
         1000 * static_cast<float>(row.iScoreEx);
}

void DrawLeader(const CXGameRankingPVP& row, const PVRTVec2& pos, int tick) {
  constexpr float kSize = 1, kRise = 8;
  if (row.iUnitGroup < 0 || row.iUnitGroup > 3) return;  // a downloaded record
  XUnitIcon icon;
  icon.iFamily = row.iUnitGroup;
  icon.iUnit = row.iUnitID;
  icon.iSide = row.iSide;
  icon.iTick = tick;
  icon.bKeepColour = true;
  icon.vClip = {pos.x - 45, pos.y - 29, 90, 58};  // of the row
  XRenderDESC desc;
  if (icon.iFamily == 0)
    CXGameUIPlayType::GetInstPtr()->GetBattleCostume(desc, row.iSide, row.iUnitID, row.iCostume,
                                                     icon.pSprite);
  const XIconPlace place = GetFacePlace(icon.iFamily, icon.iUnit);
  const float size = icon.iFamily == 0 ? kSize : kSize * 0.9f;
  const PVRTVec3 at{pos.x + place.vOffset.x * size, pos.y + place.vOffset.y * size - kRise, 0};
  const float scale = place.fScale * size;
  DrawUnitIcon(icon, at, {scale, scale, scale}, desc);
}

// Where the parts of a result stand. Up to four players leave room for a large ribbon above them.
struct Places {
  PVRTVec2 vRibbon;
  float fRibbon, fHeadings, fFirstRow;
};

Places PlaceParts(size_t players) {
  constexpr size_t kFew = 4;
  if (players > kFew) return {{kCentreX, 38}, 0.42f, 125, 190};
  const float top = 254 - kRowStep / 2 * (static_cast<float>(players) - 2);
  return {{kCentreX, top}, 0.8f, top + 85, top + 150};
}

void DrawRow(const CXGameRankingPVP& row, const PVRTVec2& pos, int rank, int tick) {
  const auto at = [&pos](float x) { return PVRTVec2{pos.x + x, pos.y}; };
  const PVRTVec3 colour = row.bDimmed != 0 && row.iSide != 0 ? kGrey : kWhite;
  DrawSheetFrame({ui_battle04, 53, 2 + rank / 2 % 2, pos, 1.3f, 1});
  if (rank < 3)
    DrawSheetFrame({ui_battle04, 51, rank, at(-420)});
  else
    Write(Number(rank + 1), at(-420), 45, colour, TextHAlignment::center);
  DrawFlag(row.iPortrait, at(-340), {1, 1});
  DrawLeader(row, at(-250), tick);
  Write("LV " + Number(row.iLevel + 1), at(-190), 33, colour, TextHAlignment::left);
  Write(row.strName.empty() ? "Player" : row.strName, at(-90), 33, colour, TextHAlignment::left);
  if (row.bDimmed == 0)
    Write(Number(row.iScoreEx != 0 ? row.iScoreEx : row.iScore), at(280), 40, colour,
          TextHAlignment::right);
  Write("x " + Number(row.iCount), at(430), 40, colour, TextHAlignment::right);
}

}  // namespace

void CXGameUIStage::ReleaseGameRankingPVP() { m_vecRankingPVP.clear(); }

void CXGameUIStage::OnMoveGameClearPVP() {
  if (GetView()->IsNextView() != 0) return;
  if (!IsClickedOrBack(m_pXButton[2], kBackButton)) {
    if (Params().m_iBattleResult != 0) MoveFullReward();
    return;
  }
  if (Params().m_iGameMode == MODE_VS) Params().m_iVSReturn = 1;
  if (m_bResultShown != 0)
    SetRenderBattle();
  else if (m_iGameOverTick != 0)
    OnSetGameOver();
}

void CXGameUIStage::OnDrawGameClearPVP() {
  DrawSheetFrame({ui_shop14, 0, 0, {568, 320}, 1.03f});
  DrawSheetButton(m_pXButton[2], kBackButton);
  Write(GameText(kTextMenus, 6), {85, 40}, 55, kWhite, TextHAlignment::left);
  DrawSheetFrame({ui_shop14, 0, 8, {kCentreX, 359}, 0.94f});
  // Who has won is seen before the ranks are read.
  const Places places = PlaceParts(m_vecRankingPVP.size());
  DrawSheetFrame({ui_battle03, m_bResultShown != 0 ? 0 : 5, 0, places.vRibbon, places.fRibbon});
  for (const auto& [line, x] : {std::pair{kPlayersText, 478.0f}, {kScoreText, 900.0f}}) {
    DrawSheetFrame({ui_shop14, 0, 7, {x, places.fHeadings}});
    Write(GameText(kTextHeadings, line), {x, places.fHeadings}, 35, kWhite, TextHAlignment::center);
  }
  std::sort(m_vecRankingPVP.begin(), m_vecRankingPVP.end(),
            [](const auto& a, const auto& b) { return SortKey(*a) > SortKey(*b); });
  int rank = 0;
  for (const auto& row : m_vecRankingPVP) {
    DrawRow(*row, {kCentreX, places.fFirstRow + kRowStep * static_cast<float>(rank)}, rank,
            m_iTick);
    ++rank;
  }
  if (Params().m_iBattleResult != 0) DrawFullReward();
}

// What is asked once per battle: on the first stages for a bonus, later for a review. 0: nothing.
int CXGameUIStage::GetReviewQuestion() const {
  if (m_bReviewAsked != 0) return 0;
  const CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  if (options.m_bReviewDone != 0) return 0;
  if (options.m_iReviewCount >= kReviewFrom)
    return GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() != 0 ? kPopUpReview : 0;
  const int stage = GetPlayedStage();
  const bool open = stage >= 0 && stage < kBonusStages && options.m_iReviewBonus[stage] == 0;
  return open ? kPopUpStageBonus : 0;
}

int CXGameUIStage::SetDrawGameReview() {
  const int question = GetReviewQuestion();
  m_bReviewAsked = 1;
  CXRenderBattleUI& root = *GetBattleUI();
  if (question == kPopUpReview) root.Ask(kPopUpReview, g_strAlertReview);
  if (question == kPopUpStageBonus) {
    const int stage = GetPlayedStage();
    root.Ask(kPopUpStageBonus, GetAlertText(g_strAlertStageBonus, 0) + std::string("\nG: +") +
                                   Number(GetStageBonus(stage)));
    platform::log("c_iGameReviewCountMax, %d", stage);
  }
  return question != 0 ? 1 : 0;
}
