#pragma once
#include "events/races/RaceJoinSection.h"
#include "events/races/RaceProgressSection.h"

namespace game {
class ActionButton;
class DialogTimer;
class RecolorController;

// The strips of the star race below the dialogs of levels. This one invites to the next stage.
class RiriDudaJoinBottomDialogSection final : public RaceJoinSection {
 public:
  void Initialize(float dialogHeight) override;

 private:
  Ref<TextRenderer> _stageText;
  FIELDS(RaceJoinSection, _stageText)
};

// Leads to the chest of a won stage.
class RiriDudaClaimBottomDialogSection final : public BottomDialogSectionBase {
 public:
  void Initialize(float dialogHeight) override;

 private:
  Ref<ActionButton> _claimButton;
  Ref<RecolorController> _recolorController;
  FIELDS(BottomDialogSectionBase, _claimButton, _recolorController)
};

// Shows how the race stands.
class RiriDudaProgressBottomDialogSection final : public RaceProgressSection {
 public:
  void Initialize(float dialogHeight) override;

 private:
  Ref<DialogTimer> _timer;
  Ref<RecolorController> _recolorController;
  FIELDS(RaceProgressSection, _timer, _recolorController)
};
}  // namespace game
