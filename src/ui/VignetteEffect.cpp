/*
 * Stretches a black sprite and its collider over what the camera sees, and fades the sprite
 * through the alpha of its material colour. Initialize comes first, as it sets the opacity that
 * the fade-ins aim at. Fading does not touch the collider, so blocking touches is switched
 * separately.
 */
#include "ui/VignetteEffect.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "ui/interactables/TouchAreas.h"

namespace game {
COMPONENT(VignetteEffect);

static const Property TintColour("_Color");

void VignetteEffect::Initialize(SortingData sorting, float opacity) {
  _opacity = opacity;
  _spriteRenderer->SetLayer(sorting.Layer);
  _spriteRenderer->SetOrder(sorting.Order);
  Object().GetOrAdd<TouchBlockArea>().SetSorting(sorting.Layer, sorting.Order);
  SetFade(0);
  Cover();
  _screenChanged = Screen::Instance().Changed.Subscribe({this, [this] { Cover(); }});
}
void VignetteEffect::Cover() {
  // The size is local: 10 visible units at a world scale of 2 need a size of 5.
  const Vec2 size = Camera::Main()->VisibleSize() / Vec2(Object().WorldScale());
  _spriteRenderer->SetSize(size);
  _boxCollider->SetSize(Vec3(size, 0));
}

void VignetteEffect::SetFade(float fade) {
  _spriteRenderer->OwnMaterial().Set(TintColour, Colour{0, 0, 0, fade});
}
float VignetteEffect::Fade() const {
  return _spriteRenderer->OwnMaterial().GetColour(TintColour).A;
}

void VignetteEffect::PlayFade(float targetFade, Callback<> onComplete, float duration) {
  _fade.Kill();
  // Starts from the alpha in the material, so a new fade goes on from where a broken-off one
  // stood, without a jump.
  _fade = Tween::To(this, [this] { return Fade(); }, [this](float fade) { SetFade(fade); }, targetFade, duration)
              .OnComplete(std::move(onComplete));
}
void VignetteEffect::PlayFadeOut(bool destroyOnComplete) {
  PlayFade(0, {this, [=, this] {
    if (destroyOnComplete) Object().Destroy();
  }});
}

void VignetteEffect::EnableTouchBlock(bool enable) {
  _boxCollider->SetEnabled(enable);
}
}  // namespace game
