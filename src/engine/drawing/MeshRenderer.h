#pragma once
#include "engine/drawing/Renderer.h"

namespace engine {
struct Mesh;

// Shows a solid thing, by depth alone: layer and order play no part. Things on the object layers "HintMatchItem" and
// "TutorialHintMatchItem" get a bright line around them.
class MeshRenderer : public Renderer {
 public:
  const std::shared_ptr<engine::Mesh>& Mesh() const { return _mesh; }
  void SetMesh(std::shared_ptr<engine::Mesh> mesh) { _mesh = std::move(mesh); }
  // A soft shadow on what lies behind.
  bool CastsShadow() const { return _castsShadow; }
  void SetCastsShadow(bool casts) { _castsShadow = casts; }

  Bounds LocalBounds() const override;
  void Draw(DrawList& list) const override;
  std::shared_ptr<Material> PlainMaterial() const override;

 private:
  std::shared_ptr<engine::Mesh> _mesh;
  bool _castsShadow = true;
  FIELDS(Renderer, _mesh, _castsShadow)
};
}  // namespace engine
