#pragma once
#include <memory>
#include <string>

#include "engine/core/Few.h"
#include "engine/core/Math.h"

namespace engine {
class Texture;

// Distances from the four sides of a picture, in units.
struct Edges {
  float Left = 0, Top = 0, Right = 0, Bottom = 0;
};

// A picture on a page of an atlas: Resources::Instance().Load<Sprite>("Kit/ButtonGreen"), null if there is none. It
// knows no pixels, so that layouts work without a screen.
struct Sprite {
  static std::shared_ptr<Sprite> Read(const std::string& path);
  // Stands in for a missing picture: one unit of Texture::Placeholder.
  static std::shared_ptr<Sprite> Placeholder();

  std::string Page;  // path of the page's texture; empty for the placeholder
  Rect Area;         // in pixels of the page, from its upper left corner downwards
  float PixelsPerUnit = 100;
  Vec2 Size{1, 1};         // as drawn, in units
  Vec2 Pivot{0.5f, 0.5f};  // the point that lies on the object: a share of the size, from the lower left corner
  Edges Cuts;              // the part inside of them stretches; all 0 if the whole picture does
  Edges Inner;             // distances to the face, in whose middle texts and icons stand
  bool IsSolid = false;    // filled up to its edges, whose colours go on around it on the page

  // The texture of the page, which is loaded when it is first needed. If it is missing, the placeholder's.
  const std::shared_ptr<Texture>& PageTexture() const;

  // A part of the picture and where it is drawn, in units from the pivot.
  struct Patch {
    Rect At;
    Rect Area;  // in pixels of the page
  };
  using Patches = Few<Patch, 9>;
  // The patches that show the picture at this size. Corners keep their size, but shrink if `size` is lower than the
  // picture or has no room for them. A picture that is not solid is drawn one pixel wider on each side, because the
  // empty pixels there smooth its outline.
  Patches Cover(Vec2 size) const;

 private:
  mutable std::shared_ptr<Texture> _pageTexture;
};
}  // namespace engine
