#include "events/rewards/RewardBurst.h"

#include "engine/drawing/ParticleSystem.h"
#include "foundation/helpers/Frames.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "mainscene/rewards/RewardRows.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
namespace {
constexpr float RestScale = 0.9f, Overshoot = 1.1f;

// Where the rewards hang, seen from the crate. If it is in the lower half of the screen, they are above it, else below,
// and never across an edge.
std::vector<Vec3> Positions(size_t count, Vec3 crate) {
  constexpr float distance = 1.4f, fromCrate = 2.6f, halfReward = 0.8f;
  const float edge = CameraService::Instance().ScreenWidth() / 2 - halfReward;
  const float y = crate.y < 0 ? fromCrate : -fromCrate;
  std::vector<Vec3> positions;
  float shift = 0;
  for (size_t i = 0; i < count; ++i) {
    const RewardPlace place = PlaceInRows(RowsFor(count), i);
    positions.emplace_back(place.X * distance, place.Y * distance + y, 0);
    const float x = crate.x + positions.back().x, inside = std::clamp(x, -edge, edge) - x;
    if (std::abs(inside) > std::abs(shift)) shift = inside;
  }
  for (Vec3& position : positions) position.x += shift;
  return positions;
}

// Removes the rewards with the routine, even if another dialog covers this one and ends it early.
struct Views : std::vector<Ref<RewardDisplay>> {
  ~Views() {
    for (const auto& view : *this)
      if (view) view->Object().Destroy();
  }
};
}  // namespace

Routine RewardBurst::Play(std::vector<RewardData> rewards, Ref<SceneObject> place, Ref<ParticleSystem> burst) {
  std::erase_if(rewards, [](const RewardData& reward) { return reward.IsNothing(); });
  Views views;
  for (const RewardData& reward : rewards) {
    auto& view = Instantiate<RewardDisplay>("Dialogs/RewardDisplay", place.Get());
    view.SetRewardData(reward);
    view.SetSorting(burst->Layer(), burst->Order());
    view.SetMaskInteraction(burst->MaskInteraction());
    view.Object().SetPosition(burst->Object().Position());
    view.Object().SetActive(false);
    views.push_back(&view);
  }
  co_await Seconds(0.6);  // the crate jumps
  burst->Play();
  const std::vector<Vec3> positions = Positions(views.size(), place->Position());
  for (size_t i = 0; i < views.size(); ++i)
    Sequence::Create(views[i].Get())
        .Interval(0.05f * float(i))
        .Append(views[i]->CreateAppearSequence(positions[i], RestScale));
  co_await Seconds(1.5);
  const auto pulse = [] { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light); };
  for (const auto& view : views) {
    view->Object().SetActive(true);
    Sequence::Create(view.Get())
        .Append(Tween::ScaleTo(view->Object(), Overshoot * RestScale, Frames(28)).SetEase(Ease::Linear))
        .Call(pulse)
        .Append(view->CreateDisappearSequence(Frames(7)));
  }
  co_await Seconds(Frames(35));
}
}  // namespace game
