#include <string>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/social/guide_pages.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

namespace {

enum { kClosed, kOpened, kLoading };  // later states count the frames in which the guide shows

constexpr const char* kSheetNames[kGuideSheets] = {"ui_shop13", "ui_shop07"};
constexpr PVRTVec3 kCentre{568, 345, 0};  // of panel and picture
constexpr float kScale = 0.8f;

// An arrow is pressed on a larger one of the hub.
struct Arrow {
  int iButton, iFrame, iStep;
  float fX;
};
constexpr Arrow kArrows[] = {{kPressGuideLeft, 0, -1, 118}, {kPressGuideRight, 1, 1, 1018}};
XSheetFrame GetTouched(const Arrow& arrow) {
  return {ui_battle20, 1, arrow.iFrame, {arrow.fX, 320}, 1.3f};
}

// Shop and tools have texts in tables that the guide borrows.
constexpr struct {
  const char* szName;
  int iTable;
} kTexts[] = {{"context_tutorial01", kTextGuideBattle},
              {"context_tutorial02", kTextGuideTips},
              {"context_shop01", kTextShop},
              {"context_tools01", kTextTools}};

void ReleaseTexts(const CXGameUIScene& scene) {
  for (const auto& text : kTexts)
    if (text.iTable != kTextTools || scene.m_iMenuTools == 0)
      GetSystemFiles()->ResetGameUIFileTXT(text.iTable);
}

void Load(CXGameUIScene& scene) {
  scene.CloseGameTutorial();
  for (const auto& text : kTexts) GetSystemFiles()->LoadFileTXT(text.szName, text.iTable);
  for (int i = 0; i < kGuideSheets; ++i)
    scene.m_pGameTutorialSprite[i] = LoadOwnSheet(kSheetNames[i], kSheetNames[i], 0);
}

// Whoever has read it once is no longer sent there.
void Leave(CXGameUIScene& scene) {
  CXMusic::OnPlayWave(kWaveSelect);
  scene.m_iGameTutorial = kClosed;
  GetMouse()->Release();
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iGameTutorialRead != 0) return;
  options.m_iGameTutorialRead = 1;
  StoreSave<CXFileIOOptionsExt>();
}

// The new page's picture begins at its first frame.
void Turn(CXGameUIScene& scene, int step) {
  const int pages = static_cast<int>(GetGuidePages().size());
  CXMusic::OnPlayWave(kWaveClick);
  scene.m_iGameTutorialPage = (scene.m_iGameTutorialPage + step + pages) % pages;
  for (VXSPRITE* sheet : scene.m_pGameTutorialSprite)
    if (sheet != nullptr) sheet->iCurFrame = 0;
}

void Write(const std::string& text, const PVRTVec2& at, float size,
           TextHAlignment align = TextHAlignment::center, const PVRTVec3& tint = {1, 1, 1},
           TextVAlignment vertical = TextVAlignment::center) {
  CXRender2D::DrawString(ID_FONT_REGULAR, text, at, size, tint, align, vertical);
}

// Draws the picture and tells which of its frames that was.
int DrawPicture(const CXGameUIScene& scene, const XGuidePage& page) {
  constexpr float kSlower = 3;
  XRenderDESC desc;
  desc.iCurMotion = page.iMotion;
  VXSPRITE* sheet = scene.m_pGameTutorialSprite[page.iSheet];
  if (page.bStill)
    CXRender2D::DrawSpriteSDF(sheet, kCentre, {0, 0, 0}, {kScale, kScale, kScale}, &desc);
  else
    CXDraw2D::DrawSpriteAnimation(sheet, kCentre, {0, 0, 0}, {kScale, kScale, kScale}, &desc,
                                  scene.m_iGameTutorialTick, kSlower);
  return desc.iAniCurFrame;
}

// Thai lines are so high that seven of them, and blank ones between, would leave the picture.
float GetSize(const XGuideText& text) {
  const bool high =
      text.eVertical == TextVAlignment::top && Params().GetLanguageCode() == LANGUAGE_THAI;
  return high ? text.fSize * 0.65f : text.fSize;
}

void DrawPage(const CXGameUIScene& scene, const XGuidePage& page) {
  const int frame = DrawPicture(scene, page);
  for (const XGuideText& text : page.texts)
    if (frame >= text.iFirst && frame <= text.iLast)
      Write(GetGuideText(text.strText), text.vPos, GetSize(text), text.eAlign, text.vColour,
            text.eVertical);
  Write(GetGuideText(page.strHeading), {568, 93}, 33);
}

void DrawFrame(const CXGameUIScene& scene) {
  XSheetFrame own{-1};
  own.pWindow = scene.m_pGameTutorialSprite[kGuideBattles];
  for (const Arrow& arrow : kArrows) {
    own.iMotion = 1;
    own.iFrame = arrow.iFrame;
    own.vPos = {arrow.fX, 320};
    own.fScale = 0.65f;
    DrawSheetButton(scene.m_pButtons[arrow.iButton], own);
  }
  DrawSheetButton(scene.m_pButtons[kPressClose], kWindowCross);
  own = {-1, 0, 0, {kCentre.x, kCentre.y}, kScale, 0, own.pWindow};
  DrawSheetFrame(own);
}

}  // namespace

void CXGameUIScene::OnMoveGameTutorial() {
  if (m_iGameTutorial == kClosed) return;
  if (m_iGameTutorial == kOpened) {
    m_iGameTutorial = kLoading;
    m_iGameTutorialTick = 0;
    return;
  }
  if (m_iGameTutorial == kLoading) Load(*this);
  ++m_iGameTutorial;
  if (IsWindowClosed(*this)) return Leave(*this);
  for (const Arrow& arrow : kArrows)
    if (IsClicked(m_pButtons[arrow.iButton], GetTouched(arrow))) Turn(*this, arrow.iStep);
  ++m_iGameTutorialTick;
}

void CXGameUIScene::OnDrawGameTutorial() {
  if (m_iGameTutorial <= kLoading) return;
  const std::vector<XGuidePage>& pages = GetGuidePages();
  CXRender2D::DrawRectFull({0, 0, 0, 0.85f});
  DrawFrame(*this);
  DrawPage(*this, pages[m_iGameTutorialPage]);
  Write(std::to_string(m_iGameTutorialPage + 1) + "/" + std::to_string(pages.size()), {860, 485},
        30, TextHAlignment::right);
}

void CXGameUIScene::CloseGameTutorial() {
  ReleaseTexts(*this);
  for (VXSPRITE*& sheet : m_pGameTutorialSprite) {
    FreeOwnSheet(sheet);
    sheet = nullptr;
  }
}
