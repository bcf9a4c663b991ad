#pragma once

// The battle's pseudo-perspective, and the point rotation of the sprite renderer. The field is a
// flat picture, but everything in it may have a depth: its points are drawn closer to the
// projection centre the deeper they lie. The camera zooms by moving that centre and the depth that
// stays as is.
class CXGeometry {
 public:
  static float MulSinf(float v, float radians);
  static float MulCosf(float v, float radians);

  static void SetRotationAxis(float x, float y, float z);
  // Turns a point about the rotation axis: by b about the vertical, a about the horizontal, then c
  // about the depth axis, all in radians. Answers the new y.
  static float OnRotationf(float& x, float& y, float& z, float a, float b, float c);

  static void Reset();
  static float GetGameModeProjZ() { return m_fWorldProjectionZ; }
  static float GetGameModeProjY() { return m_fWorldProjectionY; }
  static void SetProj(float x, float y, float z);

  static float PROJ_X(float x, float z) { return Project(x, z, PROJ_AXIS_X); }
  static float PROJ_Y(float y, float z) { return Project(y, z, PROJ_AXIS_Y); }
  static float UNPROJ_X(float x, float z) { return Unproject(x, z, PROJ_AXIS_X); }
  static float UNPROJ_Y(float y, float z) { return Unproject(y, z, PROJ_AXIS_Y); }

  // Projection centre in design units, and the depth at which a point is drawn where it is.
  static inline float PROJ_AXIS_X = 0;
  static inline float PROJ_AXIS_Y = 0;
  static inline float PROJ_AXIS_Z = 0;

  // Set by the scene for the game mode that starts.
  static inline float m_fWorldProjectionY = 550;
  static inline float m_fWorldProjectionZ = 400;
  static inline float m_fWorldPosX = 0;
  static inline float m_fWorldPosY = 0;

  static inline float m_fLocalRotate_AxisX = 0;
  static inline float m_fLocalRotate_AxisY = 0;
  static inline float m_fLocalRotate_AxisZ = 0;

 private:
  static float Project(float v, float z, float axis) {
    if (z == PROJ_AXIS_Z) return v;
    return axis + (v - axis) * PROJ_AXIS_Z / (z > 0 ? z : 1);
  }
  static float Unproject(float v, float z, float axis) {
    return PROJ_AXIS_Z == 0 ? 0 : (v - axis) * z / PROJ_AXIS_Z + axis;
  }
};
