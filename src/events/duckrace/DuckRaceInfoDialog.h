#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class DialogTimer;
class DuckRaceDrill;
class EventStageChestReward;

// The duck race: one tunnel for each racer, and the chest below the deepest one. When somebody has won, the dialog
// tells who, and leads to what the player has won.
class DuckRaceInfoDialog final : public DialogBase {
 public:
  void Initialize(bool isResult);
  bool CloseByBackButton() override;
  void Enabled() override;

 private:
  void ShowRace();
  void ShowResult();
  void ShowDrills();
  Routine Follow();
  void MoveDrills();
  void PlaceChest(const std::vector<int>& depths);
  void Claim();

  Ref<ActionButton> _closeButton, _infoButton;
  Ref<ButtonWithLoadingView> _bottomButton;
  Ref<DialogTimer> _timer;
  Ref<engine::TextRenderer> _stageText, _levelText, _resultText;
  Ref<EventStageChestReward> _chestReward;
  std::vector<Ref<DuckRaceDrill>> _drills;  // the player's, then those of his opponents
  bool _isResult = false, _isFollowing = false;
  Tween _chestMove;
  FIELDS(DialogBase, _closeButton, _infoButton, _bottomButton, _timer, _stageText, _levelText, _resultText,
         _chestReward, _drills)
};

// Cheers up a player who has lost. Any touch closes it.
class DiviVoriFailDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _touchButton;
  FIELDS(DialogBase, _touchButton)
};
}  // namespace game
