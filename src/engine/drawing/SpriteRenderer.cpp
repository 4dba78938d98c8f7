#include "engine/drawing/SpriteRenderer.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"

namespace engine {
COMPONENT(SpriteRenderer);

Vec2 SpriteRenderer::Size() const {
  if (_size.x >= 0) return _size;
  if (const auto* frame = Object().Get<RectFrame>()) return frame->Size();
  return _sprite ? _sprite->Size : Vec2(0);
}

Bounds SpriteRenderer::LocalBounds() const {
  Bounds bounds;
  if (!_sprite) return bounds;
  const Vec2 size = Size(), low = -_sprite->Pivot * size;
  bounds.Add({low, 0});
  bounds.Add({low + size, 0});
  return bounds;
}

void SpriteRenderer::Draw(DrawList&) const {}
}  // namespace engine
