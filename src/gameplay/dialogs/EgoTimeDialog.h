#pragma once
#include "gameplay/dialogs/EgoBaseDialog.h"

namespace engine {
class Animator;
}

namespace game {
// The offer when time has run out: more time, and boosters from the second time on.
class EgoTimeDialog : public EgoBaseDialog {
 public:
  void IncreaseTime() override;

 protected:
  EgoType Type() const override { return EgoType::Time; }
  void InitializeView() override;
  int GetLightningBoosters() const override;
  int GetExtraTime() const override;
  bool TryPurchase() const override;
  void GrantReward() override;

 private:
  // Shows the time, alone or beside the boosters.
  struct Reward : Record {
    Ref<SceneObject> Container;
    Ref<engine::Animator> Animator;
    Ref<TextRenderer> Time, Increment;
    FIELDS(Record, Container, Animator, Time, Increment)
  };
  Reward _single, _multiple;
  int _initialTime = 0, _incrementTime = 0;
  FIELDS(EgoBaseDialog, _single, _multiple)
};
}  // namespace game
