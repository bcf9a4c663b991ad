#pragma once

#include <gtest/gtest.h>

#include "app/mouse.h"
#include "render/sprite.h"
#include "support/battle_hub.h"
#include "support/sheets.h"

// List panels in a battle view whose sheets have touch boxes and nothing else.
class PanelTest : public testing::Test {
 protected:
  PanelTest() {
    CXSystems& systems = *CXSystems::GetInstPtr();
    systems.Create(CXSystems::kMouse);
    systems.Create(CXSystems::kGames);
  }

  // A sheet of which every frame of an animation is pressed 30 around its middle.
  static void AddSheet(int id, int animations, int frames = 3) {
    SheetMaker maker(Bitmap());
    for (int i = 0; i < animations; ++i) {
      VXSPRITEANI& animation = maker.AddAnimation(frames);
      for (int frame = 0; frame < frames; ++frame) {
        VXSPRITEFRAME& shown = animation.pVxFrame[frame];
        shown.iBox0Left = shown.iBox0Top = -30;
        shown.iBox0Right = shown.iBox0Bottom = 30;
      }
    }
    maker.sheet.iID = id;
    CXSprite& bank = *GetGames()->m_pXSprite;
    bank.m_pVXSprite.push_back(maker.sheet);
    bank.MakeAppendSdf(1000);
  }

  // One frame of a panel, with what the finger does in it.
  template <class Panel>
  static void Step(Panel& panel, int touch = 0, PVRTVec2 at = {0, 0}, float way = 0) {
    if (touch != 0) GetMouse()->Set(touch, {at.x, 640 - at.y}, {at.x, 640 - at.y + way});
    panel.OnTransform();
    GetMouse()->Release();
    panel.OnRender2D();
  }
  template <class Panel>
  static void TapOn(Panel& panel, PVRTVec2 at) {
    Step(panel, ID_TOUCH_BEGAN, at);
    Step(panel, ID_TOUCH_ENDED, at);
  }

  static CXFileIOGame& saved() { return *GetSave<CXFileIOGame>(); }
  static XPlayerLevelIO& hero(int hero) {
    return GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
  }

  BattleHub hub;

 private:
  static _MyBitmap& Bitmap() {
    static _MyBitmap bitmap = BlankBitmap(100, 20);
    return bitmap;
  }
};
