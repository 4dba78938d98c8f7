#pragma once
#include "engine/drawing/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "foundation/Namespace.h"

namespace game {
struct MatchItemData;

// How a thing on the board looks, and the shape that is touched. Its own object carries the shape; the mesh stands on
// an object below, whose layer says whether the thing has a line around it and which camera sees it.
class ItemModel : public Component {
 public:
  // Whether fingers find it.
  void SetInteractable(bool state);
  void EnableShadow(bool value);
  void EnableOutline(bool value);
  void EnableCollision(Collider& other, bool ignore) { _meshCollider->Ignore(other, ignore); }

  // In a lesson: shown over everything else, by the lesson's own camera.
  void SetTutorialLayer(bool state, bool ignoreChildren);
  void HighlightForTutorial(bool highlight);
  bool IsHighlightedForTutorial() const { return _isHighlightedForTutorial; }

 protected:
  MeshRenderer& Renderer() const { return *_meshRenderer; }
  MeshCollider* Shape() const { return _meshCollider.Get(); }

 private:
  void OnLayerChanged();

  Ref<MeshRenderer> _meshRenderer;
  OptionalRef<MeshCollider> _meshCollider;
  bool _isOutlined = false, _isHighlightedForTutorial = false, _isInTutorialLayer = false;
  FIELDS(Component, _meshRenderer, _meshCollider)
};

// The look of an item that is matched, taken from its data.
class MatchItemModel : public ItemModel {
 public:
  void Initialize(const MatchItemData& itemData);
  // The glow of an item that lightning or thunder is about to remove.
  void EnableGlow(bool enable);
  void EnableThunderGlow(bool enable);
  void Clear();
};
}  // namespace game
