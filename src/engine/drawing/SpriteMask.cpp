/*
 * Draws a mask's picture in its natural size, or nothing without a picture, and tells which render
 * orders it reaches.
 */
#include "engine/drawing/SpriteMask.h"

#include "engine/drawing/Drawing.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(SpriteMask);

void SpriteMask::SetLayers(SortingLayer back, SortingLayer front) {
  _backLayer = back;
  _frontLayer = front;
}
bool SpriteMask::Reaches(int renderOrder) const {
  // By default this spans -65536 to 6 * 65536 + 65536 = 458752.
  return renderOrder >= RenderOrder(_backLayer, _backOrder) && renderOrder <= RenderOrder(_frontLayer, _frontOrder);
}
void SpriteMask::Draw(DrawList& list) const {
  if (_sprite) DrawSprite(list, *_sprite, NaturalSize(*_sprite, Object()), {});
}
void SpriteMask::Enabled() {
  Drawing::Instance().Masks.Add(*this);
}
}  // namespace engine
