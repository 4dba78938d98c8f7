#include "engine/drawing/SpriteMask.h"

#include "engine/drawing/Drawing.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(SpriteMask);

void SpriteMask::SetLayers(SortingLayer back, SortingLayer front) {
  _backLayer = back;
  _frontLayer = front;
}
void SpriteMask::Enabled() {
  Drawing::Instance().Masks.Add(*this);
}
}  // namespace engine
