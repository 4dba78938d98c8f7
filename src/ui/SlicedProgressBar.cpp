/*
 * Lays out a bar for a number of steps: separators at the inner step borders, a fill up to the
 * current step, and a text.
 */
#include "ui/SlicedProgressBar.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

namespace game {
COMPONENT(SlicedProgressBar);

void SlicedProgressBar::Initialize(int maxStep, int currentStep, bool isLocked) {
  // At least 1, because the positions and the fill are divided by it.
  maxStep = std::max(maxStep, 1);
  PlaceSeparators(maxStep);
  _infoText->Object().SetActive(!isLocked);
  _infoText->SetText(std::to_string(currentStep) + "/" + std::to_string(maxStep));

  constexpr float inset = 0.06f;  // of the fill, from both ends of the track
  const float width = _background->Size().x, part = Clamp01(float(currentStep) / float(maxStep));
  // At step 0 the width below would be negative.
  _fill->Object().SetActive(currentStep > 0);
  _fill->Object().SetLocalPosition({inset - width / 2, 0, 0});
  // With width 4, step 2 of 4 gives 1.94, which ends at the middle separator; a full bar gives
  // 3.88 and keeps the inset on the right.
  _fill->SetSize({std::min(width * part, width - inset) - inset, _fill->Size().y});
}

void SlicedProgressBar::PlaceSeparators(int maxStep) {
  while (!_separators->Children().empty()) _separators->Child(0).DestroyNow();
  const float width = _background->Size().x;
  for (int i = 1; i < maxStep; ++i) {
    SceneObject& separator = Instantiate(*_separator, _separators.Get()).Object();
    separator.SetActive(true);
    separator.SetLocalPosition({width * (float(i) / float(maxStep) - 0.5f), 0, 0});
  }
}
}  // namespace game
