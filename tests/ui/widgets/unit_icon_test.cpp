#include "ui/widgets/unit_icon.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "battle/objects/create_obj.h"
#include "battle/objects/item.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "support/draws.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item_cool_time.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"

namespace {

struct Area {
  PVRTVec2 from, to;
};

Area AreaOf(const std::vector<PVRTVec2>& corners) {
  Area area{corners.at(0), corners.at(0)};
  for (const PVRTVec2& corner : corners) {
    area.from = glm::min(area.from, corner);
    area.to = glm::max(area.to, corner);
  }
  return area;
}

float SizeOf(const Area& area) {
  const PVRTVec2 size = glm::max(area.to - area.from, PVRTVec2(0, 0));
  return size.x * size.y;
}

// No other cell of the sample units' textures has the size of the head.
bool IsHead(const platform::DrawRecord& record) {
  if (record.kind != platform::DrawRecord::quad || record.texture.starts_with("ui_")) return false;
  const auto textures = platform::loadedTextures();
  const auto texture = std::ranges::find(textures, record.texture, &platform::Texture::file);
  if (texture == textures.end()) return false;
  const Area source = AreaOf(record.texels);
  const PVRTVec2 size{(*texture)->width(), (*texture)->height()};
  return glm::distance((source.to - source.from) * size, PVRTVec2(110, 104)) < 2;
}

// The share of the unit's head that lies on the card, which is drawn before it.
float ShownHead(const Draws& draws, float cardHeight) {
  const auto head = std::ranges::find_if(draws, IsHead);
  if (head == draws.end()) return 0;
  Area card = AreaOf(draws.front().corners);
  card.from.y = card.to.y - (card.to.y - card.from.y) * cardHeight;  // y goes up
  const Area whole = AreaOf(head->corners);
  return SizeOf({glm::max(card.from, whole.from), glm::min(card.to, whole.to)}) / SizeOf(whole);
}

// A unit's face in a square of 60 units, as the ranking and the steered unit's panel show it.
void DrawFace(int family, int unit) {
  CXRender2D::DrawRect(-30, -30, 60, 60, {0, 0, 0, 1});
  const XIconPlace face = GetFacePlace(family, unit);
  XRenderDESC desc;
  DrawUnitIcon({.iFamily = family, .iUnit = unit}, face.vOffset, PVRTVec3(face.fScale), desc);
}

}  // namespace

// On a button of the battle, on a card that falls from a foe, and on the badge of its boost.
TEST(UnitIconTest, EveryUnitShowsItsFaceOnTheBattlesCards) {
  constexpr float kAbovePrice = 0.75f;
  RunningGame game;
  ASSERT_TRUE(game.startStage());
  game.steps(20);
  CXGameUIBattleCreateButton& button = *GetGameUIScene()->m_vecDeckButtons[0].front();
  button.m_bProduceEnabled = button.m_bShowIcon = 1;
  CXItem& item = dynamic_cast<CXItem&>(*CXCreateObj::Set(622));
  item.m_bEnable = 0;
  item.m_bDrawCoolTime = 1;
  item.m_vScale = PVRTVec3(1.5f);
  CXGameUIItemCoolTime badge;
  for (int family = 0; family < 4; ++family) {
    for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) {
      const int type = kUnitFamilies[family].iFirstObject + unit;
      CXGameUIPlayType::GetInstPtr()->CreateBattlePlayer(0, type, 0);
      button.m_iFamily = item.m_iRegenID = badge.m_iFamily = family;
      button.m_iID = item.m_iMapValue = badge.m_iUnitID = type;
      EXPECT_GT(ShownHead(Trace([&] { button.OnDrawPlayer(); }), kAbovePrice), 0.75f) << type;
      EXPECT_GT(ShownHead(Trace([&] { item.OnRender2D(); }), 1), 0.75f) << type << " dropped";
      EXPECT_GT(ShownHead(Trace([&] { badge.OnDraw(); }), 1), 0.75f) << type << " on a badge";
      EXPECT_GT(ShownHead(Trace([&] { DrawFace(family, unit); }), 1), 0.75f) << type << " alone";
    }
  }
}
