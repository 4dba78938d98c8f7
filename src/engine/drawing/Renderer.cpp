/*
 * Manages which material a renderer uses, finds its box in the world and lists it for drawing.
 */
#include "engine/drawing/Renderer.h"

#include "engine/drawing/Drawing.h"
#include "engine/scene/SceneObject.h"

namespace engine {
void Renderer::SetSharedMaterial(std::shared_ptr<Material> material) {
  _material = std::move(material);
  _ownsMaterial = false;
}
Material& Renderer::OwnMaterial() {
  // The flag makes the copy happen once. SetSharedMaterial clears it, so the next call copies the
  // new material instead of changing it for all who share it.
  if (!std::exchange(_ownsMaterial, true)) _material = (_material ? _material : PlainMaterial())->Copy();
  return *_material;
}
std::shared_ptr<Material> Renderer::PlainMaterial() const {
  static const auto plain = std::make_shared<Material>("Sprite");
  return plain;
}

Mat4 Renderer::Place() const {
  return Object().WorldMatrix();
}
Bounds Renderer::WorldBounds() const {
  const Bounds local = LocalBounds();
  Bounds world;
  if (local.IsEmpty()) return world;
  // The box around a turned box: each axis adds its share to each side.
  const Mat4 place = Place();
  const Vec3 centre(place * Vec4(local.Centre(), 1)), half = local.Size() * 0.5f;
  Vec3 reach(0);
  // With half sizes 2 and 1, a quarter turn in the plane gives reaches of 1 and 2.
  for (int axis = 0; axis < 3; ++axis) reach += glm::abs(Vec3(place[axis])) * half[axis];
  world.Min = centre - reach;
  world.Max = centre + reach;
  return world;
}

void Renderer::Enabled() {
  Drawing::Instance().Renderers.Add(*this);
}
}  // namespace engine
