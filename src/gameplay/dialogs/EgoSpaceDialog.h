#pragma once
#include "gameplay/dialogs/EgoBaseDialog.h"

namespace engine {
class Animator;
}

namespace game {
// The tray is full: it is swept out onto the board, and boosters come from the second time on.
class EgoSpaceDialog : public EgoBaseDialog {
 public:
  // Back from below another dialog, nothing moves in again.
  void SetActiveState(bool state) override;

 protected:
  EgoType Type() const override { return EgoType::Space; }
  void InitializeView() override;
  int GetLightningBoosters() const override;
  int GetExtraTime() const override;
  bool TryPurchase() const override;
  void GrantReward() override;

 private:
  void ShowWith(const char* state);

  Ref<SceneObject> _bigCleaner, _smallCleaner;  // alone, and beside what else there is
  Ref<TextRenderer> _timeText;
  Ref<Animator> _animator;
  const char* _shownState = nullptr;
  FIELDS(EgoBaseDialog, _bigCleaner, _smallCleaner, _timeText, _animator)
};
}  // namespace game
