#pragma once
#include <map>
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/tasks/StepwiseResult.h"

namespace engine {
class AudioSource;
}

namespace game {
class MatchItemModel;
struct MatchItemData;

// What the player has collected in a won level falls into the crate on the home page.
class LevelWonAnimation final : public RoutineOwner {
 public:
  // `collectedItems` tells how many there are of each item type.
  explicit LevelWonAnimation(std::map<int, int> collectedItems);

  // Makes the things that fall. The home screen does it while the player still sees the loading screen.
  Routine GenerateItems();
  // Lets them fall, and tells how many seconds that takes at speed 1.
  Routine StartPlayTask(StepwiseResult<float> duration);
  void SetSpeedMultiplier(float multiplier);

 private:
  Routine MakeModels();
  void MakeModels(const MatchItemData& data, int count);
  Sequence Fall(MatchItemModel& model, size_t index);
  void OnLanded(size_t index);
  void PlayFallingObjectsAudio();
  void StopFallingObjectsAudio();

  const std::map<int, int> _collectItems;
  std::vector<Ref<MatchItemModel>> _itemModels;
  enum class Generation { None, Running, Completed } _generation = Generation::None;
  float _speedMultiplier;
  Sequence _sequence, _hapticLoop;
  Ref<AudioSource> _audioSource;
};
}  // namespace game
