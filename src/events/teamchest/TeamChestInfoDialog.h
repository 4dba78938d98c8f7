#pragma once
#include "events/standings/StandingsDialog.h"

namespace engine {
class AudioSource;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class DialogTimer;
class TeamBadgeView;
class TeamChestBallPit;
class TeamChestProgressView;

// What the team has won together, its chests, and who has brought how much. If it is closed after the event's end, it
// claims all that is left.
class TeamChestInfoDialog final : public StandingsDialog {
 public:
  void Initialize();
  void Enabled() override;
  bool CloseByBackButton() override;

 private:
  void AskForPlayers() override;
  void ShowTeam(bool isLoaded);
  void ShowMembers(const EventStandings::Players& players);
  void Claim(int chest);
  void Leave();
  void ClaimAll();

  Ref<ActionButton> _closeButton, _infoButton;
  Ref<ButtonWithLoadingView> _claimButton;
  Ref<DialogTimer> _timer;
  Ref<TeamBadgeView> _badge;
  Ref<TextRenderer> _teamName, _teamProgress;
  Ref<TeamChestProgressView> _progress;
  Ref<TeamChestBallPit> _pit;
  bool _isFirstTime = false, _isLoaded = false, _isLeaving = false;
  Ref<AudioSource> _rolling;  // heard as long as the dialog is open
  FIELDS(StandingsDialog, _closeButton, _infoButton, _claimButton, _timer, _badge, _teamName, _teamProgress, _progress,
         _pit)
};
}  // namespace game
