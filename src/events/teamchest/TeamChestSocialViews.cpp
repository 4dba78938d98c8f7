// What the page of the teams shows of the team chest.
#include "engine/scene/ComponentClass.h"
#include "events/teamchest/TeamChestEventService.h"
#include "events/teamchest/TeamChestFlow.h"
#include "events/teamchest/TeamChestProgressView.h"
#include "events/teams/TeamLeaveWarningDialog.h"
#include "social/teams/TeamEvents.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
TeamChestEventService& Chest() {
  return TeamChestEventService::Instance();
}

// The way to the chests, above the chat.
class TeamChestBanner final : public ChatBannerView {
 public:
  void Created() override {
    const Callback<> open{this, [] { TeamChestFlow::Instance().OpenFromChat(); }};
    _button->AssignAction(open);
    _eventChanged = Chest().OnCurrentEventChanged.Subscribe({this, [this] { Changed(); }});
  }
  bool IsDue() const override {
    return Chest().State() >= TeamChestState::Playing && !Chest().IsWaitingForNewTeam() &&
           !Chest().ShouldShowTutorial();
  }
  void Refresh() override {
    _timer->Initialize([] { return Chest().RemainingTime(); }, {});
    _progress->Initialize({this, [](int) { TeamChestFlow::Instance().OpenFromChat(); }});
    _progress->Refresh(true);
  }

 private:
  Ref<ActionButton> _button;
  Ref<DialogTimer> _timer;
  Ref<TeamChestProgressView> _progress;
  Subscription _eventChanged;
  FIELDS(ChatBannerView, _button, _timer, _progress)
};
COMPONENT(TeamChestBanner);
const Listed<ChatBanner> Banner{{TeamEventPlace::TeamChest, "UI/MainScene/Page/SocialPage/TeamChestBanner"}};

bool WarnOfLeaving(const Callback<>& onAccepted) {
  if (Chest().State() < TeamChestState::Playing || !Chest().IsContributor()) return false;
  TeamLeaveWarningDialog::Open("Dialogs/TeamChest/TeamChestTeamLeaveWarningDialog", onAccepted);
  return true;
}
const Listed<LeaveWarning> Warning{{TeamEventPlace::TeamChest, &WarnOfLeaving}};
}  // namespace
}  // namespace game
