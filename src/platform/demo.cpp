#include "platform/demo.h"

#include <cmath>
#include <vector>

#include "platform/files.h"
#include "platform/node.h"
#include "platform/picture.h"

namespace platform {
namespace {

constexpr float kTurn = 6.2831853f;

// A white spot that fades towards its rim.
std::shared_ptr<Texture> makeSpot() {
  constexpr int size = 64;
  std::vector<Colour> pixels;
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      const float rim = std::hypot(x - size / 2 + 0.5f, y - size / 2 + 0.5f) / (size / 2);
      pixels.push_back({255, 255, 255, static_cast<uint8_t>(255 * std::max(0.0f, 1 - rim))});
    }
  const std::string file = savePath("spot.png");
  writePicture(file, size, size, pixels.data());
  return loadTexture(file);
}

class DemoScene : public Node {
 public:
  void draw() override {
    ++m_frame;
    fillRect({0, 0}, {designWidth, designHeight}, {24, 32, 56, 255});
    fillRect({0, 0}, {designWidth, 120}, {40, 70, 50, 255});
    const PVRTVec2 hill[] = {{700, 120}, {1100, 120}, {980, 260}, {860, 300}};
    fillPolygon(hill, 4, {60, 90, 70, 255});
    if (m_spot == nullptr) return;

    blend(Factor::srcAlpha, Factor::one);
    for (int i = 0; i < 12; ++i) {
      const float angle = kTurn * (i / 12.0f + m_frame / 240.0f);
      const uint8_t shade = static_cast<uint8_t>(20 * i);
      drawSpot({568 + 200 * std::cos(angle), 360 + 120 * std::sin(angle)}, 60,
               {static_cast<uint8_t>(255 - shade), 160, shade, 255});
    }
    blend(Factor::one, Factor::oneMinusSrcAlpha);
    m_follower += (m_finger - m_follower) * 0.15f;
    drawLine(m_follower, m_finger, {255, 255, 255, 255});
    drawSpot(m_follower, 50, {255, 220, 90, 255});
  }

  void touches(TouchPhase, const std::vector<Touch>& touches) override {
    m_finger = touches.back().at;
  }

 private:
  void drawSpot(const PVRTVec2& at, float half, Colour colour) const {
    drawQuad(*m_spot, {{{at.x - half, at.y - half},
                        {at.x + half, at.y - half},
                        {at.x - half, at.y + half},
                        {at.x + half, at.y + half}},
                       {{0, 1}, {1, 1}, {0, 0}, {1, 0}},
                       colour});
  }

  std::shared_ptr<Texture> m_spot = makeSpot();
  PVRTVec2 m_finger{568, 320};
  PVRTVec2 m_follower{568, 320};
  int m_frame = 0;
};

struct Demo : App {
  bool launch() override {
    setScene(std::make_unique<DemoScene>());
    return true;
  }
  void background() override {}
  void foreground() override {}
};

}  // namespace

std::unique_ptr<App> makeDemo() { return std::make_unique<Demo>(); }

}  // namespace platform
