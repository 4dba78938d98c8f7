#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "ui/interactables/InteractableObject.h"

namespace game {
// A text that can be tapped.
class InteractableText : public InteractableObject {
 public:
  void Created() override;
  int GetOrder() const override { return RenderOrder(_text->Layer(), _text->Order()); }
  void SetText(Renderer& text) { _text = &text; }
  void AssignClickAction(Callback<> action) { _onClick = std::move(action); }

 private:
  Ref<Renderer> _text;
  Callback<> _onClick;
  FIELDS(InteractableObject, _text)
};

// Limits touches: objects that name this area as their mask can be touched only inside it.
class MaskArea : public InteractableObject {
 public:
  bool IsMask() const override { return true; }
  int GetOrder() const override { return RenderOrder(_fakeSpriteRenderer->Layer(), _fakeSpriteRenderer->Order()); }

 private:
  Ref<SpriteRenderer> _fakeSpriteRenderer;
  FIELDS(InteractableObject, _fakeSpriteRenderer)
};

// The dark behind a dialog: nothing below it can be touched.
class ModalBackdrop : public InteractableObject {
 public:
  void Created() override;
  bool IsTouchPassEnabled() const override { return false; }
  int GetOrder() const override { return RenderOrder(_backdropSprite->Layer(), _backdropSprite->Order()); }
  void SetBackdropSprite(SpriteRenderer& sprite) { _backdropSprite = &sprite; }
  void AssignAction(Callback<> action) { _onClick = std::move(action); }

 private:
  Ref<SpriteRenderer> _backdropSprite;
  Callback<> _onClick;
  FIELDS(InteractableObject, _backdropSprite)
};

// Swallows touches.
class TouchBlockArea : public InteractableObject {
 public:
  bool IsTouchPassEnabled() const override { return false; }
  int GetOrder() const override { return RenderOrder(_sortingLayer, _sortingLayerOrder); }
  void SetSorting(SortingLayer layer, int order) {
    _sortingLayer = layer;
    _sortingLayerOrder = order;
  }

 private:
  SortingLayer _sortingLayer = SortingLayer::Default;
  int _sortingLayerOrder = 0;
  FIELDS(InteractableObject, _sortingLayer, _sortingLayerOrder)
};
}  // namespace game
