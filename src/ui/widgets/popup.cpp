#include "ui/widgets/popup.h"

#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/messages.h"
#include "platform/label.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kAutoAnswerTicks = 600;
constexpr int kDefaultTicks = 110;

constexpr PVRTVec3 kCentre{568, 320, 0};
constexpr PVRTVec3 kWhite{1, 1, 1};
constexpr PVRTVec4 kDimmed{0, 0, 0, 0.5f};
constexpr PVRTVec3 kNoRotation{0, 0, 0};

// Places of a window's parts, from its centre, in the compact and the large style.
struct Layout {
  PVRTVec2 title, notice, right, left;
  float scale;  // of panel and hit areas
  float label;
  float belowTitle;  // how much lower it lies over a result, whose title stays in sight
};
constexpr Layout kLayouts[2] = {
    {{0, -120}, {0, 100}, {103, 85}, {-103, 85}, 0.7f, 42, 112},
    {{0, -170}, {0, 130}, {150, 130}, {-150, 130}, 1.0f, 60, 95},
};
constexpr PVRTVec2 kClosePos{221, -135};
constexpr float kCloseScale = 0.7f;

// Buttons of each window state. A back key presses the marked one.
enum class Place { notice, right, left, close };
struct ButtonRow {
  int state;
  int button;  // index of its press state
  int frame;   // of the buttons' animation
  Place place;
  bool back;
  int answer;
  bool staysOpen;
};
constexpr ButtonRow kButtons[] = {
    {3, 0, 1, Place::notice, true, 1, false}, {4, 0, 0, Place::right, false, 1, false},
    {4, 1, 1, Place::left, true, 2, false},   {6, 0, 0, Place::right, false, 1, false},
    {6, 1, 1, Place::left, false, 2, false},  {6, 2, 2, Place::close, true, 3, false},
    {7, 0, 0, Place::right, false, 1, false}, {7, 1, 1, Place::left, true, 2, true},
};
constexpr int kButtonAnimation = 19;
constexpr int kPanelAnimation = 17;

// Looks of a message that leaves by itself. The flying ones end at `target`.
struct IconLook {
  int sheet, animation, frame;
  bool flies;
  PVRTVec2 target;
};
constexpr IconLook kIconLooks[7] = {
    {0, 0, 0, false, {0, 0}},
    {ui_battle06, 25, 0, false, {0, 0}},
    {ui_battle06, 26, 0, false, {0, 0}},
    {ui_shop11, 25, 2, true, {1050, 100}},
    {ui_shop11, 25, 4, true, {1050, 480}},
    {ui_shop11, 25, 6, false, {0, 0}},
    {ui_shop11, 25, 8, true, {1050, 100}},
};
constexpr PVRTVec3 kIconPos{568, 270, 0};

const Layout& LayoutOf(int style) { return kLayouts[std::clamp(style, 0, 1)]; }

PVRTVec2 CentreOf(const Layout& layout) {
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  const CXGameUIStage* stage = GetGameUIStage();
  const bool titled =
      stage != nullptr && stage->m_iResultTick != 0 && mode != MODE_VS && mode != MODE_SHARK;
  return {kCentre.x, kCentre.y + (titled ? layout.belowTitle : 0)};
}

PVRTVec2 PlaceOf(const ButtonRow& row, const Layout& layout) {
  const PVRTVec2 centre = CentreOf(layout);
  switch (row.place) {
    case Place::notice: return centre + layout.notice;
    case Place::right: return centre + layout.right;
    case Place::left: return centre + layout.left;
    case Place::close: return centre + kClosePos;
  }
  return {};
}

// The windows' art, or the font manager's spare sheet while the bank lacks it.
VXSPRITE* WindowSheet() {
  if (VXSPRITE* sheet = XBattleState::GetSheet(ui_battle06)) return sheet;
  return GetFontManager()->m_pVXSpriteLoading[0].get();
}

void Draw(const VXSPRITE* sheet, int animation, int frame, const PVRTVec3& pos, float scale,
          int mode = 0) {
  XRenderDESC desc;
  desc.iCurMotion = animation;
  desc.iAniCurFrame = frame;
  desc.m_iRenderMode = mode;
  CXRender2D::DrawSpriteSDF(sheet, pos, kNoRotation, {scale, scale, scale}, &desc);
}

void DrawCentred(int font, const std::string& text, const PVRTVec2& pos, float size) {
  CXRender2D::DrawString(font, text, pos, size, kWhite, TextHAlignment::center,
                         TextVAlignment::center);
}

// Without its art a button is as large as its word.
bool IsPressed(CXButton& button, const XSheetFrame& frame, bool closes) {
  constexpr PVRTVec2 kWord{180, 70};
  const PVRTVec4 box = GetTouchBox(frame);
  if (box.z != 0) return IsClicked(button, frame, closes);
  return GetMouse()->IsButton(&button, frame.vPos - kWord * 0.5f, kWord, 1, 0) == 1;
}

// "No" of the windows that offer a second way.
bool HasOtherNo(int kind) {
  constexpr int kKinds[] = {kPopUpBuyElement, kPopUpBuyDroid,    kPopUpBuyBug,
                            kPopUpBuyDevil,   kPopUpSpecialHero, kPopUpSpecialItem};
  return std::find(std::begin(kKinds), std::end(kKinds), kind) != std::end(kKinds);
}

std::string LabelOf(const ButtonRow& row, int kind) {
  if (row.state == 3) return GameText(kTextButtons, 17);
  if (row.button == 0) return GameText(kTextButtons, 31);
  if (row.state == 7) return "EMAIL";
  if (row.state == 6 && HasOtherNo(kind)) return GameText(kTextCaptions, 36);
  return GameText(kTextButtons, 32);
}

// A shark battle goes on by itself: its windows wait only for a while. Offers do so in every stage,
// what the player asked for himself never does.
bool AnswersItself(int kind) {
  if (kind == kPopUpSkipTutorial || kind == kPopUpLeaveMission) return false;
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  const bool offer = kind == kPopUpReview || kind == kPopUpStageBonus;
  return mode == MODE_SHARK || (offer && mode == MODE_STAGE);
}

void CloseNewRelease(int result) {
  if (XBattleState* scene = GetBattleState()) scene->ReleaseWindowSheet(kSheetNewRelease);
  GetSave<CXFileIOOptionsExt>()->m_iNewGameNotice = result == 1 ? 100 : 1;
  StoreSave<CXFileIOOptionsExt>();
}

// A continued battle fills the player's GAS with the first message that closes.
void FillGASAfterRevival() {
  CXGameUIStage* stage = GetGameUIStage();
  XBattleState* scene = GetBattleState();
  if (stage == nullptr || scene == nullptr || stage->m_bRevivedByItem != 1) return;
  stage->m_bRevivedByItem = 2;
  XBattleGAS& own = scene->m_XBattleGAS[0];
  if (own.fGAS >= own.fGASMax) return;
  own.fGAS = own.fGASMax;
  scene->m_iMineralItemTick = 1;
}

std::size_t GetNewNumber() {
  static std::size_t last = 0;
  return ++last;
}

}  // namespace

CXGameUIPopUp::CXGameUIPopUp()
    : m_uNumber(GetNewNumber()), m_pButton(std::make_unique<CXButton[]>(3)) {}
CXGameUIPopUp::~CXGameUIPopUp() = default;

void CXGameUIPopUp::SetMessage(const std::string& text, int style) {
  m_iStyle = style;
  m_strMessage1 = text;
  m_strMessage2.clear();
  m_strMessage3.clear();
  if (AnswersItself(m_iKind)) m_iAutoTick = 1;
}

void CXGameUIPopUp::SetMessage(const XMessageRow* table, int style) {
  const auto& row = table[CXGameUIParams::GetInstPtr()->GetLanguageCode()];
  SetMessage(row[1], style);
  m_strTitle = row[0];
  m_strMessage2 = row[2];
  m_strMessage3 = row[3];
}

void CXGameUIPopUp::SetDisappear(const std::string& text, int autoClose) {
  if (m_iTick != 0) return;
  m_iKind = 0;
  m_iState = 1;
  m_iTick = 1;
  m_strDisappear = text;
  m_vDisappearScale = PVRTVec3{0.7f, 0.7f, 0.7f} * m_vWindowScale.x;
  m_bAutoClose = autoClose;
}

void CXGameUIPopUp::OnTransform() {
  if (m_iVisibleTick != 0) {
    m_iVisibleTick = std::max(m_iVisibleTick - 1, 0);
    return;
  }
  OnMoveLoading();
  OnMoveDisappear();
  OnMoveView();
  OnCheck();
}

void CXGameUIPopUp::OnMoveLoading() {
  if (m_iState != 2) return;
  if (++m_iTick <= (m_bAutoClose != 0 ? 1 : m_iTickMax)) return;
  m_iTick = 0;
  m_iTickMax = kDefaultTicks;
  m_iResult = 1;
  Release();
}

void CXGameUIPopUp::OnMoveDisappear() {
  if (m_iState != 1 || m_iTick == 0 || m_iCount != 0) return;
  if (++m_iTick > m_iTickMax && m_bAutoClose != 0) {
    m_iTick = 0;
    m_iTickMax = kDefaultTicks;
    m_iResult = 1;
    Release();
  }
  if (m_bPassThrough == 1) return;  // what the player does is meant for the battle
  const bool touched = GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, CXSurface::GetSize()) == 1;
  if (!touched && !TakeBackKey()) return;
  EndDisappear();
  m_iDrawType = 0;
  m_iResult = 1;
  GetMouse()->Release();
}

void CXGameUIPopUp::EndDisappear() {
  m_iTick = 0;
  m_bAutoClose = 1;
  m_vDisappearScale = {1, 1, 1};
  m_iTickMax = kDefaultTicks;
  Release();
}

void CXGameUIPopUp::OnMoveView() {
  if (!HasButtons() || m_iCount != 0) return;
  const Layout& layout = LayoutOf(m_iStyle);
  const VXSPRITE* sheet = WindowSheet();
  const int state = m_iState;
  for (const ButtonRow& row : kButtons) {
    if (row.state != state) continue;
    const PVRTVec2 anchor = PlaceOf(row, layout);
    const float scale = row.place == Place::close ? kCloseScale : layout.scale;
    const XSheetFrame button{0, kButtonAnimation, row.frame, anchor, scale, scale, sheet};
    const bool pressed = IsPressed(m_pButton[row.button], button, row.place == Place::close);
    if (!pressed && !(row.back && TakeBackKey())) continue;
    CXMusic::OnPlayWave(kWaveConfirm);
    m_iResult = row.answer;
    if (!row.staysOpen) Release();
    GetMouse()->Release();
  }
  const bool answered = m_bRelease != 0 && (state == 3 || state == 4 || state == 6);
  if (answered && m_iKind == kPopUpNewRelease) CloseNewRelease(m_iResult);
}

void CXGameUIPopUp::OnCheck() {
  if (m_iKind == kPopUpLeaveMission && HasButtons() && IsBattleEnding()) {
    GetBattleUI()->m_iInfoAnswer = 0;
    m_iResult = 2;
    Release();
    GetMouse()->Release();
  }
  if (m_iAutoTick == 0 || ++m_iAutoTick <= kAutoAnswerTicks) return;
  m_iAutoTick = 0;
  if (m_iState != 3 && m_iState != 4) return;
  CXMusic::OnPlayWave(m_iState == 3 ? kWaveConfirm : kWaveBack);
  m_iResult = m_iState == 3 ? 1 : 2;
  Release();
  GetMouse()->Release();
}

void CXGameUIPopUp::OnCheckResult() {
  if (m_iResult == 0) return;
  m_iResult = 0;
  m_iKind = 0;
}

void CXGameUIPopUp::Release() {
  m_bRelease = 1;
  m_iState = 0;
  FillGASAfterRevival();
}

void CXGameUIPopUp::OnRender2D(bool dims) {
  if (m_iVisibleTick != 0) return;
  if (m_iState == 2) DrawLoading();
  if (m_iState == 1 && m_iTick != 0) DrawDisappear(dims);
  if (HasButtons()) DrawView(dims);
}

void CXGameUIPopUp::DrawLoading() {
  CXRender2D::DrawRectFull(kDimmed);
  const bool ad = m_strDisappear == "Ad Loading." || m_strDisappear == "Waiting for Ad...";
  DrawCentred(ID_FONT_BOLD, ad ? m_strDisappear : "Purchase Loading.", kCentre, 40);
}

void CXGameUIPopUp::DrawDisappear(bool dims) {
  const IconLook& look = kIconLooks[std::clamp(m_iDrawType, 0, 6)];
  const VXSPRITE* sheet = look.sheet != 0 ? XBattleState::GetSheet(look.sheet) : nullptr;
  if (sheet != nullptr) {
    DrawIcon();
    return;
  }
  if (dims) CXRender2D::DrawRectFull(kDimmed);
  const bool low = std::count(m_strDisappear.begin(), m_strDisappear.end(), '\n') < 2;
  Draw(WindowSheet(), kPanelAnimation, low ? 1 : 0, kCentre, m_vDisappearScale.x);
  DrawCentred(ID_FONT_REGULAR_NO_OUTLINE, m_strDisappear, kCentre, m_fFontSize);
}

// The icon fades in, grows, rests for 30 frames, then shrinks, fades and flies to its counter.
void CXGameUIPopUp::DrawIcon() {
  const IconLook& look = kIconLooks[m_iDrawType];
  const bool placed = m_iDrawType >= 3;
  int mode = m_iTick < 15 ? 5 + m_iTick : 0;
  float scale = 0.25f + 0.05f * static_cast<float>(m_iTick);
  if (scale > 1.5f) {
    scale = 1.5f;
    const int leaving = ++m_iHoldTick - 30;
    if (leaving >= 0) {
      if (look.flies) m_vDelta = 0.2f * (IconTarget() - m_vPos);
      scale = std::max(1.5f - 0.05f * static_cast<float>(leaving), 0.05f);
      if (leaving >= 21) mode = 39 - leaving;
      if (leaving >= 21 && mode <= 4) {
        EndDisappear();
        if (placed) {
          m_bPassThrough = 0;
          m_iDrawType = 0;
        }
        return;
      }
    }
  }
  if (placed) m_vPos += m_vDelta;
  Draw(XBattleState::GetSheet(look.sheet), look.animation, look.frame, placed ? m_vPos : kIconPos,
       scale, mode);
}

PVRTVec3 CXGameUIPopUp::IconTarget() const {
  const PVRTVec2& target = kIconLooks[m_iDrawType].target;
  PVRTVec3 result{target.x, target.y, 0};
  // An enemy's cooling-time badge moves the row down.
  if (const XBattleState* scene = GetBattleState(); scene != nullptr && m_iDrawType == 6)
    for (const int side : {1, 3, 5})
      if (scene->m_XBattleGAS[side].iProduceStopTick2 != 0) result.y = 150;
  return result;
}

void CXGameUIPopUp::DrawView(bool dims) {
  m_iTick = 0;
  const Layout& layout = LayoutOf(m_iStyle);
  const float scale = m_vWindowScale.x * layout.scale;
  const VXSPRITE* sheet = WindowSheet();
  if (dims) CXRender2D::DrawRectFull(kDimmed);
  const bool release = m_iKind == kPopUpNewRelease;
  if (const XBattleState* scene = GetBattleState(); release && scene != nullptr)
    Draw(scene->m_pXWindowSprite[kSheetNewRelease], 0, 0, kCentre, 1.3f);
  const PVRTVec2 centre = CentreOf(layout);
  Draw(sheet, kPanelAnimation, 0, {centre.x, centre.y, 0}, scale, release ? 9 : 0);
  const int state = m_iState;
  DrawKindExtras();

  std::string body = m_strMessage1;
  for (const std::string& line : {m_strMessage2, m_strMessage3})
    if (!line.empty()) body += "\n" + line;
  const float text = centre.y - (m_iKind == kPopUpReview ? 10 : 20);  // below its icons
  DrawCentred(ID_FONT_REGULAR_NO_OUTLINE, body, {centre.x, text}, m_fFontSize);
  DrawTitle(centre + layout.title);

  for (const ButtonRow& row : kButtons) {
    if (row.state != state) continue;
    const PVRTVec2 anchor = PlaceOf(row, layout);
    const float pressed = GetHeldScale(m_pButton[row.button]);
    const float size = row.place == Place::close ? kCloseScale : m_iStyle == 0 ? scale : 1.0f;
    Draw(sheet, kButtonAnimation, row.frame, {anchor.x, anchor.y, 0}, size * pressed);
    if (row.place != Place::close)
      DrawCentred(ID_FONT_REGULAR, LabelOf(row, m_iKind), anchor, layout.label * pressed);
  }
}

void CXGameUIPopUp::DrawTitle(const PVRTVec2& pos) {
  if (m_strTitle.empty()) return;
  platform::Label* label = GetFontManager()->GetLabel(ID_FONT_REGULAR);
  if (label != nullptr) label->shadow(true);
  DrawCentred(ID_FONT_REGULAR, m_strTitle, pos, 50);
  if (label != nullptr) label->shadow(false);
}

// What some kinds show besides their text: icons with the amounts that are offered.
void CXGameUIPopUp::DrawKindExtras() const {
  constexpr int kMoneyAnimation = 16, kGems = 1, kGold = 16;
  const VXSPRITE* money = XBattleState::GetSheet(ui_battle01);
  const float y = CentreOf(LayoutOf(m_iStyle)).y;
  const auto amount = [y](float x, uint64_t value) {
    CXRender2D::DrawString(ID_FONT_BOLD, CXSystemFiles::GetComma(value), {x, y - 72}, 38, kWhite,
                           TextHAlignment::left, TextVAlignment::center);
  };
  switch (m_iKind) {
    case kPopUpReview:
      Draw(money, kMoneyAnimation, kGems, {439, y - 72, 0}, 0.65f);
      amount(469, 1000);
      Draw(money, kMoneyAnimation, kGold, {589, y - 72, 0}, 0.65f);
      amount(619, 1000000);
      break;
    case kPopUpDailyGold: Draw(money, kMoneyAnimation, kGold, {490, y - 50, 0}, 0.6f); break;
    case kPopUpDailyGems: Draw(money, kMoneyAnimation, kGems, {510, y - 50, 0}, 0.6f); break;
    default: break;
  }
}
