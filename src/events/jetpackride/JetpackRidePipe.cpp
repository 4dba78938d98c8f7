/*
 * Lays out one height for each step and uses that table both ways: from progress to height to
 * place things, and from the moving icon's height back to progress while a tween runs. Both ways
 * end in Show, which moves icon and fill and reports a step when the number changes.
 */
#include "events/jetpackride/JetpackRidePipe.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(JetpackRidePipe);

void JetpackRidePipe::Initialize(const JetpackRideCheckpoints& checkpoints, const std::vector<float>& platforms,
                                 Callback<int> onProgress) {
  constexpr float besidePlatform = 0.48f;
  _onProgress = std::move(onProgress);
  _heights = {platforms.at(0)};
  for (size_t i = 0; i < checkpoints.size(); ++i) {
    // Targets count from the previous checkpoint. With platforms at 0 and 4.96 and a target of 4,
    // the steps lie at 1.48, 2.48 and 3.48, and the fourth is the platform itself.
    const float from = platforms[i] + besidePlatform, to = platforms.at(i + 1) - besidePlatform;
    for (int step = 1; step < checkpoints[i].Target; ++step) {
      _heights.push_back(from + (to - from) * float(step) / float(checkpoints[i].Target));
      AddMark(_heights.back());
    }
    _heights.push_back(platforms[i + 1]);
  }
}
void JetpackRidePipe::AddMark(float height) {
  SceneObject& mark = Instantiate(*_mark, _mark->Parent());
  mark.SetLocalPosition({0, height, 0});
  mark.SetActive(true);
}

void JetpackRidePipe::Show(int progress, float height) {
  if (progress != _progress) {
    // The first call finds -1 and sets the starting value without a vibration.
    if (_progress >= 0) HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    _progress = progress;
    _text->SetText(std::to_string(progress));
    _onProgress(progress);
  }
  Vec3 place = _icon->LocalPosition();
  place.y = height;
  _icon->SetLocalPosition(place);
  _fill->SetSize({_fill->Size().x, height - _fill->Object().LocalPosition().y});
}
// Between two steps the lower one counts.
void JetpackRidePipe::ShowHeight(float height) {
  const auto above = std::ranges::upper_bound(_heights, height);
  // With heights 0, 1.48 and 2.48, a height of 2 gives step 1. The maximum keeps a height below
  // the ground at step 0.
  Show(std::max(int(above - _heights.begin()) - 1, 0), height);
}
void JetpackRidePipe::PlayProgressAnimation(int progress, float delay, float duration) {
  _filling.Kill();
  _filling = Sequence::Create(this)
                 .Interval(delay)
                 .Append(Tween::To(this, [this] { return _icon->LocalPosition().y; },
                                   [this](float height) { ShowHeight(height); }, Height(progress), duration)
                             .SetEase(Ease::Linear))
                 .Call({this, [this, progress] { SetProgress(progress); }});
}
}  // namespace game
