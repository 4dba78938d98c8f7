#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/physics/Collider.h"
#include "engine/scene/RectFrame.h"
#include "engine/tweens/Tween.h"
#include "ui/tooltips/TooltipPlacement.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class InteractableObject;
struct TooltipRules;

// A balloon whose arrow points at something and explains it. TooltipUtils makes it:
//   auto& tooltip = TooltipUtils::InitializeTextTooltip({.SourceInteractable = button, ...}, text, ...);
//   tooltip.SetSorting(SortingLayer::UI, 100);
//   tooltip.Show(true);
class GenericTooltipDisplay final : public Component {
 public:
  // For tooltips that open by themselves: how long they stay, and how long one waits before.
  static constexpr float AutomaticOpeningTooltipAppearDuration = 2.5f, AutomaticOpeningTooltipAppearDelay = 0.25f;

  // Closes the tooltip that is open, and shows this one. A temporary one closes by itself.
  void Show(bool isTemporary);
  // Puts it on that layer, above all open dialogs.
  void SetSorting(SortingLayer layer, int order);
  // How long a temporary one stays. Called before Show.
  void SetAppearDuration(float seconds) { _duration = std::max(seconds, 0.f); }
  void DestroyTooltip();
  // A tap in it closes the tooltip. It covers the balloon and the arrow, and may be made larger.
  BoxCollider& BlockerButtonCollider() const { return *_blockerButtonCollider; }

  // For TooltipUtils, which adds the content of the tooltip here before it calls Initialize.
  RectFrame& ContentContainer() const { return *_contentContainer; }
  void Initialize(const TooltipRules& rules, Vec2 balloonSize);

  // For a TooltipRepositionFunc. The extent covers the balloon with its arrow, measured from the middle of the screen.
  const TooltipPlacement& Placement() const { return _placement; }
  Rect Extent() const;
  // -1 for the left edge, 1 for the right one.
  static float SideOf(TooltipArrowAnchorType anchor);

  // For the service that closes tooltips.
  const Ref<InteractableObject>& SourceInteractable() const { return _sourceInteractable; }
  bool Holds(const InteractableObject& object) const;

  void Disabled() override { DestroyTooltip(); }

 private:
  float Side() const { return _placement.VerticalDirection == Direction::Up ? 1 : -1; }
  float ArrowX() const;
  Vec2 ArrowPointFromCenter() const;
  void SetView();

  Vec2 _defaultArrowPointOffset{0};
  Ref<SceneObject> _offsetFixer;  // shifts the balloon, so that the tip of the arrow is at the tooltip's position
  Ref<RectFrame> _contentContainer;
  Ref<SpriteRenderer> _background;
  Ref<SceneObject> _arrowContainer, _arrowPoint;
  Ref<ActionButton> _blockerButton;
  Ref<BoxCollider> _blockerButtonCollider;

  Ref<InteractableObject> _sourceInteractable;
  TooltipPlacement _placement;
  Vec2 _size{0}, _arrowTarget{0}, _arrowPointOffset{0};
  float _duration = 1.8f;
  bool _isClosed = false;
  Sequence _sequence;
  FIELDS(Component, _defaultArrowPointOffset, _offsetFixer, _contentContainer, _background, _arrowContainer,
         _arrowPoint, _blockerButton, _blockerButtonCollider)
};
}  // namespace game
