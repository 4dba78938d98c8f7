/*
 * Works out how large a square texture must be for a mesh. It turns the mesh through many
 * directions, draws the triangles that face the viewer into a mask of the texture, and compares
 * the pixels covered on the screen with the share of the texture in use. Call InitializeCam first:
 * without it _pixelPerUnit is 0 and the recommended size is 0 too.
 */
#include "foundation/visuals/TextureSizeChecker.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"

namespace game {
COMPONENT(TextureSizeChecker);

// Positive if c lies left of the way from a to b, with y upwards.
static float Cross(Vec2 a, Vec2 b, Vec2 c) {
  return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

void TextureSizeChecker::InitializeCam() {
  if (!_camera) _camera = Object().Get<Camera>();
  // Twice the camera's Size spans the height of the screen: 1920 pixels and a Size of 10 give 96
  // pixels per unit.
  _pixelPerUnit = float(Screen::Instance().Height()) / (2 * _camera->Size());
}

auto TextureSizeChecker::GetRecommendedTexSize(const std::string& name, const TexturedMesh* mesh, Vec3 scale)
    -> Recommendation {
  if (!mesh) return {};
  const auto& triangles = mesh->Triangles;
  const auto rasterize = [&](size_t first, Mask& mask) {
    const auto uv = [&](size_t corner) { return mesh->Uvs[size_t(triangles[first + corner])]; };
    RasterizeUvTri(uv(0), uv(1), uv(2), mask);
  };
  const Mask empty(size_t(_uvCheckResolution) * size_t(_uvCheckResolution));
  _totalUvMask = empty;
  for (size_t i = 0; i < triangles.size(); i += 3) rasterize(i, _totalUvMask);

  constexpr int sampleCount = 64;
  constexpr float leastCoverage = 0.001f;
  Recommendation best;
  std::vector<float> sides;
  float mostNeeded = 0;
  for (const Quat& rotation : GetRotationSet(sampleCount)) {
    Mask visible = empty;
    float area = 0;
    for (size_t i = 0; i < triangles.size(); i += 3) {
      const auto corner = [&](size_t at) {
        return Vec2(rotation * (mesh->Vertices[size_t(triangles[i + at])] * scale));
      };
      const float cross = Cross(corner(0), corner(1), corner(2));
      if (cross >= 0) continue;  // it faces away
      rasterize(i, visible);
      // For a triangle that faces the viewer Cross is negative and twice its area, so this adds
      // the area.
      area -= cross / 2;
    }
    const float coverage = float(CountTrue(visible)) / float(visible.size());
    // A view that shows next to nothing of the texture would make the division below give a huge
    // size.
    if (coverage <= leastCoverage) continue;
    area *= _pixelPerUnit * _pixelPerUnit;
    // If 5000 pixels show a quarter of the texture, the whole of it needs 20000, a side of about
    // 141.
    const float needed = area / coverage;
    sides.push_back(std::sqrt(needed));
    if (needed > mostNeeded) mostNeeded = needed, best.Coverage = coverage, best.Area = area;
  }
  if (sides.empty()) {
    LogManager::LogInfo(LogTag::Debug, "[TextureSizeStats] {} - No visible angles found.", name);
    return best;
  }
  std::ranges::sort(sides);
  best.Min = sides.front();
  best.Max = sides.back();
  // Of 64 sides this takes index 25, the 26th smallest.
  best.Percentile40 = sides[size_t(float(sides.size()) * 0.4f)];
  // A texture that is a little too small is not worth one of twice the size.
  const auto wanted = unsigned(std::ceil(best.Percentile40) * 0.9f);
  // A side of 560 gives about 504 and so 512, while 600 gives about 540 and so 1024.
  best.Size = wanted == 0 ? 0 : int(std::bit_ceil(wanted));
  return best;
}

void TextureSizeChecker::RasterizeUvTri(Vec2 a, Vec2 b, Vec2 c, Mask& mask) const {
  const float last = float(_uvCheckResolution - 1);
  for (Vec2* corner : {&a, &b, &c}) *corner *= last;
  // A vector<bool> hands out a proxy, so writing to the returned value changes the mask.
  const auto cell = [&](int x, int y) { return mask[size_t(y) * size_t(_uvCheckResolution) + size_t(x)]; };
  const auto first = [](float p, float q, float r) { return int(std::max(std::min({p, q, r}), 0.f)); };
  const auto end = [&](float p, float q, float r) { return int(std::ceil(std::min(std::max({p, q, r}), last))); };
  bool isAnySet = false;
  for (int y = first(a.y, b.y, c.y); y <= end(a.y, b.y, c.y); ++y)
    for (int x = first(a.x, b.x, c.x); x <= end(a.x, b.x, c.x); ++x) {
      const Vec2 middle(float(x) + 0.5f, float(y) + 0.5f);
      const auto [least, most] = std::minmax({Cross(a, b, middle), Cross(b, c, middle), Cross(c, a, middle)});
      // Mixed signs mean outside, whichever way the triangle is wound. A cell that another
      // triangle has set already still counts as marked, so the fallback below adds none.
      if (least < 0 && most > 0 && !cell(x, y)) continue;
      cell(x, y) = true;
      isAnySet = true;
    }
  const auto within = [&](float sum) { return int(std::clamp(sum / 3, 0.f, last)); };
  if (!isAnySet) cell(within(a.x + b.x + c.x), within(a.y + b.y + c.y)) = true;
}

// Points on a spiral around a ball lie evenly when each is a golden angle further than the one before.
std::vector<Quat> TextureSizeChecker::GetRotationSet(int sampleCount) {
  constexpr float goldenAngle = 2.3999631f;
  std::vector<Quat> rotations;
  for (int i = 0; i < sampleCount; ++i) {
    // y runs evenly from 1 down to -1. sampleCount must be at least 2, as 1 would divide zero by
    // zero.
    const float y = 1 - 2 * float(i) / float(sampleCount - 1), radius = std::sqrt(1 - y * y);
    const float angle = float(i) * goldenAngle;
    rotations.push_back(LookRotation({std::cos(angle) * radius, y, std::sin(angle) * radius}));
  }
  return rotations;
}

int TextureSizeChecker::CountTrue(const Mask& mask) {
  return int(std::ranges::count(mask, true));
}

void TextureSizeChecker::SaveDebugPng(const Mask& mask, const std::string& fileName) const {
  std::vector<uint8_t> pixels;
  for (const bool isSet : mask) pixels.insert(pixels.end(), 3, isSet ? 255 : 0);
  const auto file = Engine::Instance().Options().Data / fileName;
  if (SavePicture(file, _uvCheckResolution, _uvCheckResolution, std::move(pixels)))
    LogManager::LogInfo(LogTag::Debug, "Saved Debug UV Mask to: {}", file.string());
}
}  // namespace game
