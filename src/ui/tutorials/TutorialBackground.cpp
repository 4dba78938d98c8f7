/*
 * Lays four dark blockers around a window and fades them together. SetTarget does only the layout;
 * FadeIn and FadeOut switch the blocking of touches and drive one shared alpha.
 */
#include "ui/tutorials/TutorialBackground.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "ui/interactables/TouchAreas.h"

namespace game {
COMPONENT(TutorialBackground);

void TutorialBackground::SetTarget(Vec3 position, Vec2 size, const Callback<>& onClicked) {
  constexpr float frameWidth = 0.12f;
  SetPosition(position);
  _blockerPivotUp->SetLocalPosition({0, size.y / 2, 0});
  _blockerPivotDown->SetLocalPosition({0, -size.y / 2, 0});
  _blockerPivotLeft->SetLocalPosition({-size.x / 2, 0, 0});
  _blockerPivotRight->SetLocalPosition({size.x / 2, 0, 0});
  // The side blockers are only as tall as the window. At size zero they are flat, and the upper
  // and lower pivots meet at the target.
  for (const auto& side : {_blockerPivotLeft, _blockerPivotRight}) side->SetLocalScale({1, size.y, 1});
  _highlightArea->SetSize(size);
  _frame->SetSize(size + 2 * frameWidth);
  for (const auto& blocker : _blockerButtons) blocker->AssignAction(onClicked);
}

void TutorialBackground::FadeIn() {
  EnableColliders(true);
  SetAlpha(0);
  Fade(FadeAmount);
}
void TutorialBackground::FadeOut(bool animated) {
  if (animated) {
    Fade(0).OnComplete({this, [this] { EnableColliders(false); }});
    return;
  }
  _fadeSequence.Kill();
  SetAlpha(0);
  EnableColliders(false);
}
Tween TutorialBackground::Fade(float target) {
  // Stops the running fade, so that two tweens never write the alpha. The new one starts from the
  // current value.
  _fadeSequence.Kill();
  _fadeSequence = Tween::To(this, [this] { return _alpha; }, [this](float alpha) { SetAlpha(alpha); }, target, 0.15f);
  return _fadeSequence;
}
void TutorialBackground::SetAlpha(float alpha) {
  _alpha = alpha;
  for (const auto& dark : _fadeRenderers) dark->SetAlpha(alpha);
  // The frame becomes fully opaque when the dark reaches 0.65, since 0.65 / 0.65 is 1.
  _frame->SetAlpha(alpha / FadeAmount);
}
void TutorialBackground::EnableColliders(bool enable) {
  for (const auto& blocker : _blockerButtons) blocker->SetEnabled(enable);
}

}  // namespace game
