#pragma once

#include <cstdint>
#include <string>

#include "data/constants.h"
#include "platform/vectors.h"
#include "render/font_manager.h"
#include "render/render2d.h"

class CXGameUIScene;
struct XLobbyArrows;

// Paints what the lobbies of VS and combat matches show alike. The screen has two halves that
// mirror each other: the player's team stands on the left, sides 0, 2 and 4, the other one on the
// right.
class XLobbyPainter {
 public:
  static constexpr PVRTVec2 kCentre{568, 320};
  static constexpr PVRTVec3 kWhite{1, 1, 1};

  XLobbyPainter(CXGameUIScene& scene, int team) : m_scene(scene), m_team(team) {}

  static void Write(int font, const std::string& text, const PVRTVec2& pos, float size,
                    TextHAlignment align = TextHAlignment::center, const PVRTVec3& colour = kWhite);
  static void WriteLoading(const PVRTVec2& pos);

  // Back button, title and team size, with the other sizes to its right
  void DrawTitle(const std::string& title, int largest) const;

  int GetMemberCount() const;            // sides beside the two leading ones
  PVRTVec2 GetPlatePos(int side) const;  // of the plate with a player's name
  int DrawArmies();                      // answers how many units the opponent has

  void DrawOwnPlate();
  void DrawOpponentPlate(bool present);
  void DrawMemberPlate(int side) const;
  PVRTVec2 GetFamilyPos(int side) const;
  PVRTVec2 GetFriendsPos(int side) const;  // of the button that lists friends
  void WriteFamily(int side, int family) const;

  void DrawStart() const;
  void DrawRefresh() const;
  void DrawGrade(int grade) const;
  void DrawArrows(const XLobbyArrows& arrows) const;

  bool IsBlinkOn() const;
  float GetBlinkScale() const;

 private:
  void DrawPortrait(int side, bool present);
  void DrawOwnName() const;
  void WriteLevel(int side, const PVRTVec2& pos) const;

  CXGameUIScene& m_scene;
  int m_team;  // players on each side
};
