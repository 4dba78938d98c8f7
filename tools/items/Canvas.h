#pragma once
#include <cstdint>
#include <filesystem>
#include <vector>

#include "engine/drawing/Mesh.h"
#include "engine/drawing/ToonLook.h"

// Draws meshes as the board shows them, seen along +z, into a picture with a transparent ground.
class Canvas {
 public:
  // Width and height are in pixels. A world unit is `unit` pixels, and the world's origin lies in the middle.
  Canvas(int width, int height, float unit);

  // `outline` is in pixels. `light` below 1 darkens what lies deep in a heap.
  void Draw(const engine::Mesh& mesh, const engine::Mat4& place, float outline, float light = 1);
  // Everything drawn so far throws a soft shadow on what lies behind it. `ground` is the depth of the places where
  // nothing was drawn.
  void AddShadows(float ground);

  // Adds a flat shadow on the ground below a thing, in world units. To be called before the things are drawn.
  void AddFlatShadow(engine::Vec2 middle, engine::Vec2 radii);

  // `ground` is the file of a picture of the same size that lies behind everything. Each call reads it anew, because
  // even a copy changes the surface that it is made from, and canvases are saved at the same time.
  bool Save(const std::filesystem::path& file, const std::filesystem::path& ground = "") const;

 private:
  struct Spot {
    engine::Vec3 Colour{0};
    float Cover = 0;
    float Depth = 1e9f;
  };
  struct Corner {
    engine::Vec3 At, Normal, Colour;
    float Shine;
  };
  template <class Tone>
  void Fill(const Corner (&corners)[3], const Tone& tone);

  engine::ToonLook _look;
  int _width, _height;
  float _unit;
  std::vector<Spot> _spots;  // several for each pixel
};
