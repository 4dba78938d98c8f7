#pragma once
#include "gameplay/dialogs/EgoBaseDialog.h"

namespace engine {
class Animator;
}

namespace game {
// The offer when the tray is full: it is swept out onto the board, and from the second time on boosters are added.
class EgoSpaceDialog : public EgoBaseDialog {
 public:
  // When another dialog above this one closes, the end of the animation is shown at once.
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

  Ref<SceneObject> _bigCleaner, _smallCleaner;  // shown alone, and shown beside time or boosters
  Ref<TextRenderer> _timeText;
  Ref<Animator> _animator;
  const char* _shownState = nullptr;
  FIELDS(EgoBaseDialog, _bigCleaner, _smallCleaner, _timeText, _animator)
};
}  // namespace game
