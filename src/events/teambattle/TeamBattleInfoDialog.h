#pragma once
#include <memory>

#include "events/teambattle/TeamBattleStandingsDialog.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class TeamBadgeView;
class TutorialBase;

// While the battle goes on: who leads, and what the player's team can win. Steps of his road are claimed when it opens,
// and shown when it closes.
class TeamBattleInfoDialog final : public TeamBattleStandingsDialog {
 public:
  TeamBattleInfoDialog();
  ~TeamBattleInfoDialog() override;
  void Initialize(bool isFromChat);
  void Enabled() override;
  void Close(bool animate = true) override;
  bool CloseByBackButton() override { return !_lesson && DialogBase::CloseByBackButton(); }

 private:
  void OnStandingsReceived() override;
  Routine Teach();

  Ref<ActionButton> _closeButton;
  Ref<TeamBadgeView> _badge;
  Ref<SpriteRenderer> _plate;             // of the shield behind the badge, in the team's colour
  std::unique_ptr<TutorialBase> _lesson;  // only when the player sees the dialog for the first time
  bool _isRoadOpened = false, _isFirstTime = false, _isFromChat = false;
  FIELDS(TeamBattleStandingsDialog, _closeButton, _badge, _plate)
};
}  // namespace game
