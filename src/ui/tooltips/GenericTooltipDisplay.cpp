#include "ui/tooltips/GenericTooltipDisplay.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/visuals/SortingExtensions.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipInputDetectionService.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(GenericTooltipDisplay);

float GenericTooltipDisplay::SideOf(TooltipArrowAnchorType anchor) {
  return anchor == TooltipArrowAnchorType::Left ? -1 : anchor == TooltipArrowAnchorType::Right ? 1 : 0;
}

void GenericTooltipDisplay::Initialize(const TooltipRules& rules, Vec2 balloonSize) {
  _sourceInteractable = rules.SourceInteractable;
  _size = balloonSize;
  _arrowTarget = CameraService::Instance().Camera().Object().ToLocal(rules.TargetPoint);
  _arrowPointOffset = rules.ArrowPointOffset == Vec2(0) ? _defaultArrowPointOffset : rules.ArrowPointOffset;
  _placement = {rules.DefaultDirection, rules.ArrowPositionAnchor, rules.ArrowPosition};
  if (rules.Reposition) _placement = rules.Reposition(*this);

  Object().SetPosition(rules.TargetPoint);
  SetView();
  _blockerButton->Object().SetActive(rules.HasBlockerButton);
  _blockerButton->AssignAction({this, [this] { DestroyTooltip(); }});
}

// From the middle of the balloon.
float GenericTooltipDisplay::ArrowX() const {
  return _placement.ArrowPositionFromAnchor + SideOf(_placement.ArrowPositionAnchor) * _size.x / 2;
}
Vec2 GenericTooltipDisplay::ArrowPointFromCenter() const {
  return {ArrowX(), -Side() * (_size.y / 2 + _arrowPoint->LocalPosition().y)};
}
Rect GenericTooltipDisplay::Extent() const {
  const Vec2 centre = _arrowTarget + _arrowPointOffset * Vec2(1, Side()) - ArrowPointFromCenter();
  const float far = centre.y + Side() * _size.y / 2;
  return {centre.x - _size.x / 2, std::min(far, _arrowTarget.y), _size.x, std::abs(far - _arrowTarget.y)};
}

void GenericTooltipDisplay::SetView() {
  constexpr float corner = 0.6f;
  _background->SetSize(_size);

  // At the edge of the screen, the arrow stays on the balloon even if it then no longer points at its target.
  const float room = std::max(_size.x / 2 - corner, 0.f);
  _arrowContainer->SetLocalPosition({std::clamp(ArrowX(), -room, room), -Side() * _size.y / 2, 0});
  _arrowContainer->SetLocalScale({1, -Side(), 1});

  const Vec2 tip = ArrowPointFromCenter();
  Object().SetLocalPosition(Object().LocalPosition() + Vec3(_arrowPointOffset * Vec2(1, Side()), 0));
  _offsetFixer->SetLocalPosition(Vec3(-tip, 0));

  const float arrowLength = std::abs(tip.y) - _size.y / 2;
  _blockerButtonCollider->SetSize({_size.x, _size.y + arrowLength, 0});
  _blockerButtonCollider->Object().SetLocalPosition({0, -Side() * arrowLength / 2, 0});
}

void GenericTooltipDisplay::SetSorting(SortingLayer layer, int order) {
  const int dialogsBelow = std::max(DialogService::Instance().DialogCount() - 1, 0);
  SortingExtensions::AddSortingOffset(Object(), order + dialogsBelow * DialogService::DialogMaxRendererCount -
                                                    SortingExtensions::GetMinSortingOrder(Object()));
  SortingExtensions::SetSortingLayer(Object(), layer);
}

void GenericTooltipDisplay::Show(bool isTemporary) {
  // A tooltip that opens by itself may come late, when the player already looks at another dialog.
  const auto* dialog = Object().GetInParents<DialogBase>();
  if (dialog && dialog != DialogService::Instance().CurrentDialog()) return DestroyTooltip();
  if (!TooltipInputDetectionService::Instance().TryRegister(*this)) return DestroyTooltip();
  constexpr float popTime = 0.25f, overshoot = 0.7f;
  Object().SetLocalScale(0);
  _sequence.Kill();
  _sequence = Sequence::Create(this).Append(Tween::ScaleTo(Object(), 1, popTime).SetEase(Ease::OutBack, overshoot));
  if (isTemporary)
    _sequence.Interval(_duration)
        .Append(Tween::ScaleTo(Object(), 0, popTime).SetEase(Ease::InBack))
        .OnComplete({this, [this] { DestroyTooltip(); }});
}
void GenericTooltipDisplay::DestroyTooltip() {
  if (std::exchange(_isClosed, true)) return;
  _sequence.Kill();
  if (auto* service = TooltipInputDetectionService::Find()) service->Deregister(*this);
  Object().SetActive(false);  // Destroy acts only at the end of the frame
  Object().Destroy();
}

bool GenericTooltipDisplay::Holds(const InteractableObject& object) const {
  return _contentContainer->Object().Contains(object.Object());
}
}  // namespace game
