#pragma once

// A corner of a textured quad: its place in design units (origin top left) and its texel, in pixels
// of the texture. Quads are arrays of four: top left, bottom left, bottom right, top right of the
// unmirrored picture.
struct tpoint {
  float x = 0;
  float y = 0;
  float z = 0;  // always 0; depth is applied before drawing
  float u = 0;
  float v = 0;
};
