// What the page of the teams shows of the team battle.
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/teambattle/TeamBattleFlow.h"
#include "events/teams/TeamLeaveWarningDialog.h"
#include "foundation/texts/LocalizationUtils.h"
#include "social/teams/TeamEvents.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}

// The team's rank and its pieces of pie, above the chat.
class TeamBattleBanner final : public ChatBannerView {
 public:
  void Created() override {
    _button->AssignAction({this, [] { TeamBattleFlow::Instance().OpenFromChat(); }});
    _eventChanged = Battle().OnCurrentEventChanged.Subscribe({this, [this] { Changed(); }});
  }
  // The state alone is not enough: with a team rank of 0 the banner is not due even while the
  // battle is played, so Refresh has no rank of 0 to write.
  bool IsDue() const override {
    const TeamBattleState state = Battle().State();
    return (state == TeamBattleState::Playing || state == TeamBattleState::ShowResult) && Battle().TeamRank() > 0;
  }
  void Refresh() override {
    _timer->Initialize([] { return Battle().RemainingTime(); }, {});
    _rankText->SetText(std::to_string(Battle().TeamRank()));
    _progressText->SetText(LocalizationUtils::ToGroupedString(Battle().TeamProgress()));
  }

 private:
  Ref<ActionButton> _button;
  Ref<DialogTimer> _timer;
  Ref<TextRenderer> _rankText, _progressText;
  // Filled by Created at run time, and for that reason not listed in FIELDS like the parts above.
  Subscription _eventChanged;
  FIELDS(ChatBannerView, _button, _timer, _rankText, _progressText)
};
COMPONENT(TeamBattleBanner);
const Listed<ChatBanner> Banner{{TeamEventPlace::TeamBattle, "UI/MainScene/Page/SocialPage/TeamBattleBanner"}};

// The result tells whether the dialog was opened. With true, `onAccepted` has gone to the dialog.
// With false it is left untouched, and going on is up to the caller. A player whose progress is 0
// gets no warning, nor does one whose battle is no longer in the state Playing, such as
// ShowResult.
bool WarnOfLeaving(const Callback<>& onAccepted) {
  if (Battle().State() != TeamBattleState::Playing || Battle().UserProgress() == 0) return false;
  TeamLeaveWarningDialog::Open("Dialogs/TeamBattle/TeamBattleTeamLeaveWarningDialog", onAccepted);
  return true;
}
const Listed<LeaveWarning> Warning{{TeamEventPlace::TeamBattle, &WarnOfLeaving}};
}  // namespace
}  // namespace game
