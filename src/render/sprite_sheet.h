#pragma once

#include <memory>
#include <string>

namespace platform {
class Texture;
}

// A loaded texture. Loading one file twice gives two of these with the same `pTexture`; the picture
// is freed with its last holder.
struct _MyBitmap {
  int iID = 0;  // below 0: CXTextureLoader::FreeMyBitmap leaves it alone
  std::shared_ptr<platform::Texture> pTexture;
  std::string pName;  // name of its sheet, when asked for
};

// One textured quad of a frame. Lengths are in pixels, angles in degrees.
struct VXSPRITEMODULE {
  int iSrcX1 = 0, iSrcY1 = 0, iSrcX2 = 0, iSrcY2 = 0;  // left, top, right, bottom in the texture
  int iOffsetX = 0, iOffsetY = 0;                      // top left corner from the drawing position
  int iRotate = 0;
  int iSkew = 0;  // shift of the top edge
  int iFlipY = 0, iFlipX = 0;
  int iCode = 0;                       // render effect
  int iScaleAddX = 0, iScaleAddY = 0;  // extra size in percent
  int iPivotX = 0, iPivotY = 0;        // centre of rotation from the quad's centre
};

// One picture of an animation, put together from modules. Its two boxes are the areas in which it
// is touched and hit.
struct VXSPRITEFRAME {
  int iOffsetX = 0, iOffsetY = 0;
  int iFlip = 0;  // added to the descriptor's
  int iRotate = 0;
  int iSkew = 0;
  int iModuleFirst = 0, iModuleEnd = 0;  // the difference is the number of modules drawn
  int iBox0Left = 0, iShiftX = 0;
  int iBox0Top = 0, iShiftY = 0;
  int iBox0Right = 0, iScaleAdd = 0;  // scale addition in percent
  int iBox0Bottom = 0, iFrameSpare = 0;
  int iDelay = 0;  // hundredths of a tick, 0: the animation's
  int iBox1Left = 0, iBox1SpareA = 0;
  int iBox1Top = 0, iBox1SpareB = 0;
  int iBox1Right = 0, iBox1SpareC = 0;
  int iBox1Bottom = 0;
  int nModuleCount = 0;
  std::unique_ptr<VXSPRITEMODULE[]> pVxModule;
};

struct VXSPRITEANI {
  int nFrameCount = 0;
  float fDelay = 0;  // ticks per frame
  std::unique_ptr<VXSPRITEFRAME[]> pVxFrame;
};

// A sprite sheet: a texture and the animations cut from it. Copies share the animations.
struct VXSPRITE {
  int iID = -1;                           // the bank's key
  std::shared_ptr<VXSPRITEANI[]> pVxAni;  // null without a description
  int nSprCount = 0;                      // number of animations
  _MyBitmap* pBitmap = nullptr;           // freed by whoever loaded it
  int iSpare0 = 0;
  int iCurFrame = 0;  // shared by everything drawn with CXDraw2D::DrawSpriteAnimation
  int iScale = 100;   // percent by which the description's lengths were multiplied
  int iIndex = 0;     // screens find their own sheets by it
  int iSpare1 = 0;
  int bLoaded = 0;  // the description has been read
  std::string pName;

  // Prepares a sheet of a screen's own for CXTextureLoader::SDF.
  void Set(_MyBitmap* bitmap, int index);

  // The frame, or null when there is no such animation or frame.
  const VXSPRITEFRAME* GetFrame(int motion, int frame) const;
};
