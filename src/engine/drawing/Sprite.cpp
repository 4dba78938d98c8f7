#include "engine/drawing/Sprite.h"

#include "engine/core/Log.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/FieldReaders.h"

namespace engine {
namespace {
// The list of a folder's pictures, as the atlas tool writes it.
struct Atlas {
  static std::shared_ptr<Atlas> Read(const std::string& path) {
    const auto file = Value::FromFile(path);
    const auto pictures = file && file->IsObject() ? file->Find("Pictures") : std::nullopt;
    return pictures && pictures->IsObject() ? std::make_shared<Atlas>(Atlas{*pictures}) : nullptr;
  }
  Value Pictures;
};

struct Picture : Record {
  std::string Page;
  Vec4 At{0, 0, 100, 100};  // pixels: left, top, width, height
  float PixelsPerUnit = 100;
  Vec4 Cuts{0}, Inner{0};  // points, of which a unit has 100: left, top, right, bottom
  Vec2 Pivot{-1};          // points from the upper left corner
  bool Solid = false;
  FIELDS(Record, Page, At, PixelsPerUnit, Cuts, Inner, Pivot, Solid)
};

constexpr float PointsPerUnit = 100;
Edges ToEdges(Vec4 points) {
  const Vec4 units = points / PointsPerUnit;
  return {units.x, units.y, units.z, units.w};
}

// One of the up to three parts into which the cuts divide an axis of a picture, from the left or from above.
struct Part {
  float From, To, FirstPixel, LastPixel;
};
Few<Part, 3> Divide(float size, float low, float high, float corner, float pixels, float pixelsPerUnit, int rim) {
  Part all[] = {{0, low * corner, 0, low * pixelsPerUnit},
                {low * corner, size - high * corner, low * pixelsPerUnit, pixels - high * pixelsPerUnit},
                {size - high * corner, size, pixels - high * pixelsPerUnit, pixels}};
  if (low + high > 0) {
    // A narrow middle shows a part of its pixels: all of them pressed together would look blurred beside the corners.
    Part& middle = all[1];
    const float surplus =
        middle.LastPixel - middle.FirstPixel - std::max(1.f, (middle.To - middle.From) * pixelsPerUnit / corner);
    if (surplus > 0) middle.FirstPixel += surplus / 2, middle.LastPixel -= surplus / 2;
  }
  Few<Part, 3> parts;
  for (const Part& part : all)
    if (part.LastPixel - part.FirstPixel > 0.5f && part.To > part.From) parts.push_back(part);
  if (parts.empty()) return parts;
  const auto unitsPerPixel = [](const Part& part) {
    return (part.To - part.From) / (part.LastPixel - part.FirstPixel);
  };
  const float before = unitsPerPixel(parts.front()), after = unitsPerPixel(parts.back());
  parts.front().From -= float(rim) * before;
  parts.front().FirstPixel -= float(rim);
  parts.back().To += float(rim) * after;
  parts.back().LastPixel += float(rim);
  return parts;
}
}  // namespace

std::shared_ptr<Sprite> Sprite::Read(const std::string& path) {
  const auto atlas = Resources::Instance().Load<Atlas>("Atlases/" + path.substr(0, path.find('/')));
  const auto entry = atlas ? atlas->Pictures.Find(path) : std::nullopt;
  if (!entry) return nullptr;
  Picture picture;
  Guarded(path, [&] { ReadRecord(&picture, FieldsOfRecord<Picture>(), *entry, nullptr); });

  auto sprite = std::make_shared<Sprite>();
  sprite->Page = "Atlases/" + picture.Page;
  sprite->Area = {picture.At.x, picture.At.y, picture.At.z, picture.At.w};
  sprite->PixelsPerUnit = picture.PixelsPerUnit;
  sprite->Size = Vec2(picture.At.z, picture.At.w) / picture.PixelsPerUnit;
  if (picture.Pivot.x >= 0) {
    const Vec2 share = picture.Pivot / PointsPerUnit / sprite->Size;
    sprite->Pivot = {share.x, 1 - share.y};
  }
  sprite->Cuts = ToEdges(picture.Cuts);
  sprite->Inner = ToEdges(picture.Inner);
  sprite->IsSolid = picture.Solid;
  return sprite;
}

std::shared_ptr<Sprite> Sprite::Placeholder() {
  auto sprite = std::make_shared<Sprite>();
  sprite->Area = {0, 0, 100, 100};
  sprite->IsSolid = true;
  return sprite;
}

const std::shared_ptr<Texture>& Sprite::PageTexture() const {
  if (!_pageTexture && !Page.empty()) {
    _pageTexture = Resources::Instance().Load<Texture>(Page);
    if (!_pageTexture) Log::Error("no picture at {}", Page);
  }
  if (!_pageTexture) _pageTexture = Texture::Placeholder();
  return _pageTexture;
}

Sprite::Patches Sprite::Cover(Vec2 size) const {
  // Pictures are shaded from top to bottom. So if less height is asked for than a picture has, all of it shrinks; if
  // more, only its middle stretches. Without a middle in height, it is scaled as a whole. In width, the middle gives.
  const bool hasMiddle = Size.y - Cuts.Top - Cuts.Bottom > 0.5f / PixelsPerUnit;
  const float lowered = size.y / Size.y, scale = hasMiddle ? std::min(lowered, 1.f) : lowered;
  const float sides = Cuts.Left + Cuts.Right;
  const float across = sides > 0 ? std::min(scale, size.x / sides) : scale;
  const Vec2 corner(across, hasMiddle ? across : scale);

  const int rim = IsSolid ? 0 : 1;
  const auto columns = Divide(size.x, Cuts.Left, Cuts.Right, corner.x, Area.Width, PixelsPerUnit, rim);
  const auto rows = Divide(size.y, Cuts.Top, Cuts.Bottom, corner.y, Area.Height, PixelsPerUnit, rim);
  const float left = -Pivot.x * size.x, top = (1 - Pivot.y) * size.y;
  Patches patches;
  for (const Part& row : rows)
    for (const Part& column : columns)
      patches.push_back({{left + column.From, top - row.To, column.To - column.From, row.To - row.From},
                         {Area.X + column.FirstPixel, Area.Y + row.FirstPixel, column.LastPixel - column.FirstPixel,
                          row.LastPixel - row.FirstPixel}});
  return patches;
}
}  // namespace engine
