#pragma once
#include "events/helmetrush/HelmetRushStandingsDialog.h"
#include "player/RewardData.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ButtonWithLoadingView;

// The race is over: the player's rank, and what it pays. Its button claims that, and the steps of his road.
class HelmetRushResultDialog final : public HelmetRushStandingsDialog {
 public:
  void Initialize();
  // The player leaves the dialog by its button only.
  bool CloseByBackButton() override { return false; }
  // Shows what has been paid, even if the connection broke between the claims of the steps and the rank.
  void Close(bool animate = true) override;

 private:
  void OnOpened() override;
  void OnStandingsReceived(const Participants& participants, const EventStandings::Players& players) override;
  void ShowGift(int rank);
  void Claim(const Participants& participants);
  void ClaimRank(const Participants& participants);

  int _paidRank = 0;
  std::vector<RewardData> _rankRewards;

  Ref<ButtonWithLoadingView> _continueButton;
  Ref<SceneObject> _result, _rank, _giftPlace;
  Ref<TextRenderer> _rankText, _infoText;
  Ref<ActionButton> _giftButton;
  FIELDS(HelmetRushStandingsDialog, _continueButton, _result, _rank, _giftPlace, _rankText, _infoText, _giftButton)
};
}  // namespace game
