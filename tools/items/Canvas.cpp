/*
 * Draws meshes into a picture without a graphics card. Draw turns corners into canvas coordinates
 * and Fill colours the spots inside a triangle, keeping the nearest by depth, where smaller is
 * nearer. AddShadows works from those depths, so it belongs after the meshes; AddFlatShadow
 * overwrites what it covers, so it belongs before them. Save averages the spots of each pixel,
 * which smooths the edges.
 */
#include "Canvas.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cmath>
#include <glm/matrix.hpp>
#include <memory>

using namespace engine;

namespace {
// With 3 there are 9 spots to a pixel, and Save needs the same number to find them again.
constexpr int Fineness = 3;  // spots along each side of a pixel
}  // namespace

Canvas::Canvas(int width, int height, float unit)
    : _width(width * Fineness), _height(height * Fineness), _unit(unit * Fineness), _spots(size_t(_width) * _height) {}

template <class Tone>
void Canvas::Fill(const Corner (&corners)[3], const Tone& tone) {
  const Vec3 a = corners[0].At, b = corners[1].At, c = corners[2].At;
  // Twice the area, negative for one of the two directions of turning. The sign cancels out in v
  // and w, so Fill takes both.
  const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
  if (area == 0) return;
  // Spots are tested at their middle. For corners from 2.3 to 5.2 the first is ceil(1.8) = 2 and
  // the last floor(4.7) = 4, with middles at 2.5 and 4.5.
  const auto low = [](float x, float y, float z) { return int(std::ceil(std::min({x, y, z}) - 0.5f)); };
  const auto high = [](float x, float y, float z) { return int(std::floor(std::max({x, y, z}) - 0.5f)); };
  for (int y = std::max(0, low(a.y, b.y, c.y)), lastY = std::min(_height - 1, high(a.y, b.y, c.y)); y <= lastY; ++y)
    for (int x = std::max(0, low(a.x, b.x, c.x)), lastX = std::min(_width - 1, high(a.x, b.x, c.x)); x <= lastX; ++x) {
      const float px = float(x) + 0.5f, py = float(y) + 0.5f;
      const float v = ((px - a.x) * (c.y - a.y) - (py - a.y) * (c.x - a.x)) / area;
      const float w = ((b.x - a.x) * (py - a.y) - (b.y - a.y) * (px - a.x)) / area;
      const float u = 1 - v - w;
      // Zero counts as inside, so no gap opens along an edge that two triangles share.
      if (u < 0 || v < 0 || w < 0) continue;
      const float depth = u * a.z + v * b.z + w * c.z;
      Spot& spot = _spots[size_t(y) * _width + x];
      // At equal depth the earlier triangle stays.
      if (depth < spot.Depth) spot = {tone(u, v, w), 1, depth};
    }
}

void Canvas::Draw(const Mesh& mesh, const Mat4& place, float outline, float light) {
  // Keeps normals upright on their surface when `place` scales unevenly. It needs a matrix that
  // can be inverted.
  const glm::mat3 normals = glm::transpose(glm::inverse(glm::mat3(place)));
  std::vector<Corner> corners;
  for (const Mesh::Vertex& vertex : mesh.Vertices) {
    const Vec3 at = Vec3(place * Vec4(vertex.Position, 1));
    const auto& [r, g, b, shine] = vertex.Colour;
    corners.push_back({{_width / 2.f + at.x * _unit, _height / 2.f - at.y * _unit, at.z},
                       glm::normalize(normals * vertex.Normal),
                       Vec3(r, g, b) / 255.f,
                       shine / 255.f});
  }
  for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
    // A copy, because the outline moves corners that other triangles use as well.
    Corner triangle[3] = {corners[mesh.Indices[i]], corners[mesh.Indices[i + 1]], corners[mesh.Indices[i + 2]]};
    const Vec3 ab = triangle[1].At - triangle[0].At, ac = triangle[2].At - triangle[0].At;
    if (ab.x * ac.y - ab.y * ac.x < 0) {  // the front side, since rows run downwards
      Fill(triangle, [&](float u, float v, float w) {
        const auto& [p, q, r] = triangle;
        return light * _look.Tone(u * p.Colour + v * q.Colour + w * r.Colour, u * p.Shine + v * q.Shine + w * r.Shine,
                                  glm::normalize(u * p.Normal + v * q.Normal + w * r.Normal));
      });
    } else {
      for (Corner& corner : triangle) {
        // Back sides are pushed outwards and filled with ink. The nearer front covers them except
        // for the rim that sticks out, which becomes the outline.
        const Vec2 out{corner.Normal.x, -corner.Normal.y};
        // The lower limit avoids a division by zero where a normal points straight at the viewer.
        // `outline` is in pixels, so 2 moves a corner by up to 6 spots.
        const Vec2 move = out / std::max(glm::length(out), 1e-3f) * (outline * Fineness);
        corner.At += Vec3(move, _look.OutlineDepth);
      }
      Fill(triangle, [&](float, float, float) { return _look.Ink; });
    }
  }
}

void Canvas::AddShadows(float ground) {
  // The light comes from above, so a place is darkened by what is seen a little above it and lies nearer to the viewer.
  const auto depthAt = [&](int x, int y) {
    if (x < 0 || y < 0 || x >= _width || y >= _height) return ground;
    // Empty spots count as ground, as do those beyond the border.
    return std::min(_spots[size_t(y) * _width + x].Depth, ground);
  };
  std::vector<float> shade(_spots.size());
  const float step = _unit * 0.045f;
  for (int y = 0; y < _height; ++y)
    for (int x = 0; x < _width; ++x) {
      const float here = depthAt(x, y);
      float sum = 0;
      for (int i = -2; i <= 2; ++i)
        for (int k = -2; k <= 2; ++k) {
          // k - 2.6 runs from -4.6 to -0.6, so the 25 samples all lie above the spot, up to about
          // 0.2 units away.
          const float gap = here - depthAt(int(x + i * step), int(y + (k - 2.6f) * step));
          // A gap up to 0.1 gives no shadow, 0.25 gives half and 0.4 or more the full one, so
          // gentle slopes do not darken themselves.
          sum += std::clamp((gap - 0.1f) / 0.3f, 0.f, 1.f);
        }
      shade[size_t(y) * _width + x] = sum / 25;
    }
  for (size_t i = 0; i < _spots.size(); ++i) {
    Spot& spot = _spots[i];
    const float dark = 0.5f * shade[i];
    // Covered spots get a darker colour and keep their cover. Empty ones become thin ink, at most
    // half covering, which is the shadow on the ground.
    if (spot.Cover > 0)
      spot.Colour = mix(spot.Colour, spot.Colour * _look.Shade * 0.6f, dark);
    else if (dark > 0)
      spot = {_look.Ink, dark, ground};
  }
}

void Canvas::AddFlatShadow(Vec2 middle, Vec2 radii) {
  for (int y = 0; y < _height; ++y)
    for (int x = 0; x < _width; ++x) {
      // Turns the place on the canvas back into units, the reverse of what Draw does.
      const Vec2 at{(float(x) - _width / 2.f) / _unit, (_height / 2.f - float(y)) / _unit};
      const Vec2 inside = (at - middle) / radii;
      // The huge depth lets any mesh that is drawn later cover the shadow.
      if (glm::dot(inside, inside) < 1) _spots[size_t(y) * _width + x] = {_look.Ink, 0.26f, 1e9f};
    }
}

bool Canvas::Save(const std::filesystem::path& file, const std::filesystem::path& ground) const {
  const int width = _width / Fineness, height = _height / Fineness;
  std::vector<uint8_t> pixels;
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      Vec3 colour(0);
      float cover = 0;
      for (int i = 0; i < Fineness * Fineness; ++i) {
        // Spot 5 is in row 1, column 2 of the pixel.
        const Spot& spot = _spots[size_t(y * Fineness + i / Fineness) * _width + x * Fineness + i % Fineness];
        colour += spot.Colour * spot.Cover;
        cover += spot.Cover;
      }
      // Colours are weighted by cover, so empty spots do not darken an edge. Three red spots of
      // nine give full red with alpha 1/3, stored as 85.
      if (cover > 0) colour /= cover;
      for (float part : {colour.r, colour.g, colour.b, cover / (Fineness * Fineness)})
        pixels.push_back(uint8_t(std::lround(Clamp01(part) * 255)));
    }
  using Picture = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
  // The surface uses the memory of `pixels` without copying it, so the vector has to live longer.
  const Picture picture(
      SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32),
      SDL_FreeSurface);
  if (ground.empty()) return picture && IMG_SavePNG(picture.get(), file.c_str()) == 0;
  const Picture both(IMG_Load(ground.c_str()), SDL_FreeSurface);
  return picture && both && SDL_BlitSurface(picture.get(), nullptr, both.get(), nullptr) == 0 &&
         IMG_SavePNG(both.get(), file.c_str()) == 0;
}
