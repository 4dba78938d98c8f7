/*
 * Turns a sprite into textured quads for a DrawList. Sprite::Cover splits the picture into
 * patches, and DrawSprite gives each four corners with place, page position, share of the whole
 * and colour. Masks use the same functions.
 */
#include "engine/drawing/SpriteRenderer.h"

#include "engine/drawing/DrawList.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"

namespace engine {
COMPONENT(SpriteRenderer);

Vec2 NaturalSize(const Sprite& sprite, const SceneObject& object) {
  const auto* frame = object.Get<RectFrame>();
  return frame ? frame->Size() : sprite.Size;
}

void DrawSprite(DrawList& list, const Sprite& sprite, Vec2 size, Colour colour, bool flipX) {
  const auto& page = sprite.PageTexture();
  const Vec2 pageSize(page->Width(), page->Height()), low = -sprite.Pivot * size;
  const auto paint = colour.Bytes();
  std::array<FlatCorner, 36> corners;  // of nine patches
  // Flipping mirrors the places around the pivot, while the texture positions stay.
  const Vec3 direction(flipX ? -1 : 1, 1, 1);
  size_t count = 0;
  for (const auto& [at, area] : sprite.Cover(size))
    for (const Vec2 share : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
      const Vec2 place = Vec2(at.X, at.Y) + Vec2(at.Width, at.Height) * share;
      // Pixels of the page count downwards but places upwards, so share.y is taken off here.
      const Vec2 pixel(area.X + area.Width * share.x, area.Top() - area.Height * share.y);
      corners[count++] = {Vec3(place, 0) * direction, pixel / pageSize, (place - low) / size, paint};
    }
  list.Add(std::span(corners).first(count), IndicesOfQuads(count), page);
}

Vec2 SpriteRenderer::Size() const {
  if (_size.x >= 0) return _size;
  return _sprite ? NaturalSize(*_sprite, Object()) : Vec2(0);
}

Bounds SpriteRenderer::LocalBounds() const {
  Bounds bounds;
  if (!_sprite) return bounds;
  // With a width of 4 and a pivot at 0.25, x runs from -1 to 3, or flipped from 1 to -3.
  const Vec2 size = Size(), direction(_flipX ? -1 : 1, 1), low = -_sprite->Pivot * size;
  bounds.Add(Vec3(low * direction, 0));
  bounds.Add(Vec3((low + size) * direction, 0));
  return bounds;
}

void SpriteRenderer::Draw(DrawList& list) const {
  if (_colour.A > 0) DrawSprite(list, *_sprite, Size(), _colour, _flipX);
}
}  // namespace engine
