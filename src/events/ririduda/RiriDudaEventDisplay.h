#pragma once
#include "mainscene/displays/EventDisplayBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class RankMedal;

// The tile of the star race: the car of the present stage, the player's rank, and how long the stage still goes.
class RiriDudaEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  bool IsReadyToClaim() override { return false; }

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateView() override {}
  void PlayHitEffect() override;
  void UpdateRemainingTime() override { Refresh(); }
  void Refresh();
  void ShowRank();

  Ref<engine::SpriteRenderer> _car;
  Ref<SceneObject> _flagIcon;  // in place of a rank
  Ref<RankMedal> _rank;
  Subscription _eventChanged;
  FIELDS(EventDisplayBase, _car, _flagIcon, _rank)
};
}  // namespace game
