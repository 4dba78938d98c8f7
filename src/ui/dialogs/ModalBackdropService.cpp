/*
 * Owns a single square that covers the screen and is switched off until it is needed. The fades,
 * Hide and ShowInstant share one sequence and kill it first, so the latest call wins and a fade
 * goes on from the present alpha. The lock stops only fades and new click actions; sorting, Hide
 * and ShowInstant work all the same.
 */
#include "ui/dialogs/ModalBackdropService.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "foundation/logging/LogManager.h"
#include "system/CameraService.h"
#include "ui/interactables/TouchAreas.h"

namespace game {
static constexpr Colour Ink{0.208f, 0.125f, 0.306f, 1};

ModalBackdropService::ModalBackdropService() {
  auto& camera = CameraService::Instance();
  SceneObject& object = SceneObject::Create("ModalBackdrop", &camera.Container());
  object.SetLocalPosition({0, 0, Depth});
  _renderer = &object.Add<SpriteRenderer>();
  _renderer->SetSprite(Resources::Instance().Load<Sprite>("PrimitiveShapes/Square"));
  // Picture and collider measure one unit, so the scale that CoverScreen sets is their size, and
  // the touch area grows with the picture.
  _renderer->SetSize({1, 1});
  _renderer->SetColour(Ink.WithAlpha(0));
  _renderer->SetLayer(SortingLayer::Dialog);
  object.Add<BoxCollider>().SetSize({1, 1, 0});
  _backdrop = &object.Add<ModalBackdrop>();
  _backdrop->SetBackdropSprite(*_renderer);
  _cameraSizeChanged = camera.OnCameraSizeChanged.Subscribe({this, [this] { CoverScreen(_renderer->Object()); }});
  CoverScreen(object);
  object.SetActive(false);
}

void ModalBackdropService::CoverScreen(SceneObject& square) {
  const auto& camera = CameraService::Instance();
  // The 5 units are shared by both sides: a screen 10 wide gets a square 15 wide, 2.5 more on each
  // side.
  square.SetLocalScale({camera.ScreenWidth() + 5, camera.ScreenHeight() + 5, 1});
}

void ModalBackdropService::SetSorting(SortingLayer layer, int order) {
  _renderer->SetLayer(layer);
  _renderer->SetOrder(order);
}
int ModalBackdropService::GetSortingOrder() const {
  return _renderer->Order();
}

bool ModalBackdropService::IsRefused(const char* what) const {
  if (_isLocked) LogManager::LogWarning(LogTag::Dialog, "Can not {} because of lock!", what);
  return _isLocked;
}
void ModalBackdropService::AssignOnClickAction(Callback<> onClick) {
  if (!IsRefused("assign action to modal backdrop")) _backdrop->AssignAction(std::move(onClick));
}

void ModalBackdropService::FadeIn(float duration, float alpha, float delay) {
  if (IsRefused("fade in modal backdrop")) return;
  _modalSequence.Kill();
  _renderer->Object().SetActive(true);
  // The object is already active here, so a backdrop without darkness can still take clicks.
  // Returning also avoids a division by an alpha of 0 below.
  if (alpha < 0.001f) return;
  // From 0.2 to 0.8 the share is 0.6 / 0.8 = 0.75, so a duration of 0.4 becomes 0.3.
  const float share = std::abs(alpha - _renderer->Alpha()) / alpha;
  _modalSequence = Sequence::Create(this).Interval(delay).Append(Tween::FadeTo(*_renderer, alpha, share * duration));
}
void ModalBackdropService::FadeOut(float duration, float delay, Callback<> onComplete) {
  if (IsRefused("fade out modal backdrop")) return;
  _modalSequence.Kill();
  // Measured against the usual alpha: a darker backdrop takes longer than `duration`.
  const float share = _renderer->Alpha() / DefaultAlpha;
  const auto end = [this, onComplete] {
    // Hides first, so that `onComplete` may show the backdrop again without having its changes
    // undone.
    Hide();
    onComplete();
  };
  _modalSequence = Sequence::Create(this)
                       .Interval(delay)
                       .Append(Tween::FadeTo(*_renderer, 0, share * duration))
                       .OnComplete({this, end});
}
void ModalBackdropService::Hide() {
  _modalSequence.Kill();
  _backdrop->AssignAction({});
  _renderer->SetColour(Ink.WithAlpha(0));  // ShowInstant may have changed it
  _renderer->Object().SetActive(false);
}
void ModalBackdropService::ShowInstant(Colour colour) {
  _modalSequence.Kill();
  // The click action of the previous use is dropped; a new one has to be assigned after this call.
  _backdrop->AssignAction({});
  _renderer->Object().SetActive(true);
  _renderer->SetColour(colour);
}
void ModalBackdropService::Lock(bool value) {
  // A fade that is already running goes on, and its end still hides the backdrop.
  _isLocked = value;
  LogManager::LogInfo(LogTag::Dialog, "Modal backdrop {}.", value ? "locked" : "unlocked");
}
}  // namespace game
