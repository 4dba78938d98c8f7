#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class Camera;
}

namespace game {
// Tells designers how large the texture of a thing should be, so that on the screen each of its pixels covers about one
// pixel, from wherever the thing is seen.
class TextureSizeChecker : public Component {
 public:
  // The things of this game have colours and no textures, so their meshes do not say what is needed here.
  struct TexturedMesh {
    std::vector<Vec3> Vertices;
    std::vector<Vec2> Uvs;       // where each vertex lies on the texture, from 0 to 1
    std::vector<int> Triangles;  // three vertices for each, clockwise as seen from outside
  };
  struct Recommendation {
    int Size = 0;            // of the square texture; a power of two
    float Coverage = 0;      // the part of the texture that is seen from where the thing needs the most pixels
    float Area = 0;          // the pixels that the thing covers from there
    float Min = 0, Max = 0;  // the exact sizes for the least and the most demanding view
    float Percentile40 = 0;  // enough for 40 of 100 views
  };
  using Mask = std::vector<bool>;  // the texture row by row

  // Call this first. Takes the camera of its own object unless it has one.
  void InitializeCam();
  // `mesh` may be null.
  Recommendation GetRecommendedTexSize(const std::string& name, const TexturedMesh* mesh, Vec3 scale);
  // What the last mesh uses of its texture.
  const Mask& TotalUvMask() const { return _totalUvMask; }

  // Marks what the triangle covers of the texture: one place at least, however small it is.
  void RasterizeUvTri(Vec2 a, Vec2 b, Vec2 c, Mask& mask) const;
  // Turns the thing so that it is seen from all sides evenly.
  static std::vector<Quat> GetRotationSet(int sampleCount);
  static int CountTrue(const Mask& mask);
  // Saves the mask as a picture in the player's folder: white on black.
  void SaveDebugPng(const Mask& mask, const std::string& fileName) const;

 private:
  OptionalRef<Camera> _camera;
  int _uvCheckResolution = 1024;
  float _pixelPerUnit = 0;
  Mask _totalUvMask;
  FIELDS(Component, _camera, _uvCheckResolution)
};
}  // namespace game
