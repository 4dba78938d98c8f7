#pragma once
#include "events/teambattle/TeamBattleStandingsDialog.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ButtonWithLoadingView;

// The battle is over: the rank of the player's team, and the chest that it has won, or what would have brought one. Its
// button claims all that is left.
class TeamBattleResultDialog final : public TeamBattleStandingsDialog {
 public:
  void Initialize();
  // The player leaves the dialog by its button only.
  bool CloseByBackButton() override { return false; }

 private:
  void OnStandingsReceived() override;
  void ShowPrize();
  void Claim();
  void ClaimRanks(Callback<> onFail);

  Ref<ButtonWithLoadingView> _continueButton;
  Ref<SceneObject> _result;
  Ref<SpriteRenderer> _chest;
  std::vector<std::shared_ptr<Sprite>> _chests;
  Ref<SceneObject> _rewards;
  Ref<TextRenderer> _headline, _hint;
  Ref<ActionButton> _prizeButton;
  FIELDS(TeamBattleStandingsDialog, _continueButton, _result, _chest, _chests, _rewards, _headline, _hint, _prizeButton)
};
}  // namespace game
