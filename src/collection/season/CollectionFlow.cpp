#include "collection/season/CollectionFlow.h"

#include "collection/dialogs/CollectionBookendDialog.h"
#include "collection/season/CollectionService.h"
#include "collection/sets/Celebrations.h"
#include "collection/trade/CollectionCardReceiveService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/BaseMainSceneFlowTask.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
using enum CollectionState;

namespace {
CollectionService& Season() {
  return CollectionService::Instance();
}

// A flow task that shows more than one dialog, as long as the season is in a certain state.
class CollectionPopup final : public BaseMainSceneFlowTask {
 public:
  CollectionPopup(MainSceneFlowTaskOrder order, CollectionState due, Routine (*show)())
      : BaseMainSceneFlowTask(order), _due(due), _show(show) {}
  static void Register(MainSceneFlowTaskOrder order, CollectionState due, Routine (*show)()) {
    auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
    if (Season().State() == due && !lane.Find(int(order), {.Active = true, .Upcoming = true, .Running = true}))
      lane.Register(std::make_shared<CollectionPopup>(order, due, show), {.CheckAlreadyCompleted = false});
  }

  bool ShouldLockButtons() override { return true; }
  bool IsAvailablePreCheck() override { return BaseMainSceneFlowTask::IsAvailablePreCheck() && IsDue(); }
  Routine Run() override {
    if (IsDue()) co_await _show();
  }

 private:
  bool IsDue() const { return Season().State() == _due; }
  const CollectionState _due;
  Routine (*const _show)();
};

Routine ShowStart() {
  CollectionFlow::OpenStart();
  co_await DialogService::Instance().WaitUntilAllDialogsClosed();
  if (!Season().IsPlaying()) co_return;
  co_await CollectionFlow::ShowFreePack(InventoryType::Pack4, CollectionService::StartClaim);
  MainSceneUI::Instance().ChangePage(Pages::CollectionPageIndex, true);
}
// The dialog keeps what it shows, so the season can be finished as soon as it is open. If only the device's clock says
// that the season is over, the album stays, and the next home screen asks again.
Routine ShowEnd() {
  if (!Season().IsSurelyOver()) co_return;
  DialogService::Instance().OpenDialog<CollectionBookendDialog>(CollectionBookendDialog::End);
  Season().FinishCurrentCollection();
  co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}
}  // namespace

void CollectionFlow::Initialize() {
  ControllerInjectorBase::Initialize();
  _stateChanged = Season().StateChanged.Subscribe({this, [] { RegisterPopups(); }});
  // A season may have begun or ended while the game was asleep.
  _focusChanged = FocusService::Instance().Subscribe({this, [](bool focused) {
    if (focused) Season().ChooseSeason();
  }});
}
void CollectionFlow::OnMainSceneInitialize() {
  RegisterPopups();
  CollectionCardReceiveService::Instance().Initialize();
}
void CollectionFlow::RegisterPopups() {
  Celebrations::Register();
  CollectionPopup::Register(MainSceneFlowTaskOrder::CollectionEndPopup, WaitingForFinish, ShowEnd);
  CollectionPopup::Register(MainSceneFlowTaskOrder::CollectionStartPopup, WaitingForStart, ShowStart);
}

void CollectionFlow::OpenStart() {
  DialogService::Instance().OpenDialog<CollectionBookendDialog>(CollectionBookendDialog::Start);
  Season().SawStartDialog();
}
Routine CollectionFlow::ShowFreePack(InventoryType pack, std::string claim) {
  const std::string dialog = "Dialogs/CollectionFlow/FreePackRewardClaimDialog";
  const Task flow = GenericRewardFlowController::Start(Season().CurrentPrestige() == 1 ? dialog + "_gold" : dialog,
                                                       {.Rewards = {{pack, 1}}, .Claim = std::move(claim)});
  co_await Until([flow] { return !flow.IsRunning(); });
}
}  // namespace game
