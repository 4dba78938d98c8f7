/*
 * Hands a mesh and its shadow flag to the draw list, with empty bounds where no mesh is set.
 */
#include "engine/drawing/MeshRenderer.h"

#include "engine/drawing/DrawList.h"
#include "engine/drawing/Mesh.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(MeshRenderer);

Bounds MeshRenderer::LocalBounds() const {
  return _mesh ? _mesh->Box : Bounds{};
}
std::shared_ptr<Material> MeshRenderer::PlainMaterial() const {
  // One material shared by all renderers that ask for it, so changing it changes them all.
  static const auto plain = std::make_shared<Material>("Thing");
  return plain;
}
void MeshRenderer::Draw(DrawList& list) const {
  list.Add(_mesh, _castsShadow);
}
}  // namespace engine
