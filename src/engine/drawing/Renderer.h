#pragma once
#include <memory>

#include "engine/drawing/Material.h"
#include "engine/drawing/Sorting.h"
#include "engine/scene/Component.h"

namespace engine {
class DrawList;

enum class MaskInteraction { None, VisibleInsideMask, VisibleOutsideMask };
template <>
struct EnumNames<MaskInteraction> {
  static constexpr std::string_view Names[] = {"None", "VisibleInsideMask", "VisibleOutsideMask"};
};

// Base of all components that draw something: sprites, texts, particles, meshes.
class Renderer : public Component {
 public:
  SortingLayer Layer() const { return _layer; }
  void SetLayer(SortingLayer layer) { _layer = layer; }
  // Within the layer; higher ones are drawn later, equal ones from far to near.
  int Order() const { return _order; }
  void SetOrder(int order) { _order = order; }
  virtual engine::MaskInteraction MaskInteraction() const { return _maskInteraction; }
  void SetMaskInteraction(engine::MaskInteraction interaction) { _maskInteraction = interaction; }

  // Null stands for the default material of this kind of renderer.
  const std::shared_ptr<Material>& SharedMaterial() const { return _material; }
  void SetSharedMaterial(std::shared_ptr<Material> material);
  // This renderer's own copy, made when it is first asked for.
  Material& OwnMaterial();
  // Values that replace those of the material for this renderer alone. SetOverrides also removes all earlier ones.
  const MaterialValues& Overrides() const { return _overrides; }
  void SetOverrides(MaterialValues values) { _overrides = std::move(values); }

  // The box that the renderer covers, in the coordinates of Place().
  virtual Bounds LocalBounds() const = 0;
  // The matrix from those coordinates to the world. Mostly it is that of the object.
  virtual Mat4 Place() const;
  // The box around that in the world.
  Bounds WorldBounds() const;

  // Called for each camera that sees it, only when pictures are drawn: never change anything here that the game could
  // notice.
  virtual void Draw(DrawList& list) const = 0;
  // The material that is used when none is set.
  virtual std::shared_ptr<Material> PlainMaterial() const;

  // A class that overrides this must call the base version, because it adds the renderer to the list of those that are
  // drawn.
  void Enabled() override;
  bool IsListed = false;               // for AwakeList
  mutable bool CannotBeDrawn = false;  // drawing it has failed once, so it is left out from then on

 private:
  SortingLayer _layer = SortingLayer::Default;
  int _order = 0;
  engine::MaskInteraction _maskInteraction = engine::MaskInteraction::None;
  std::shared_ptr<Material> _material;
  MaterialValues _overrides;
  bool _ownsMaterial = false;
  FIELDS(Component, _layer, _order, _maskInteraction, _material, _overrides)
};
}  // namespace engine
