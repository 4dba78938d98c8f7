#include "modes/merge/MergeFlow.h"

#include "collection/packs/PackShow.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "modes/merge/MergeContent.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/dialogs/MergeBookendDialog.h"
#include "modes/merge/dialogs/MergeDialogs.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "ui/dialogs/DLCDialogLoader.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
using enum MergeState;

static MergeEventService& Merge() {
  return MergeEventService::Instance();
}
static bool IsWaitingForFinish() {
  return Merge().GetState() == WaitingForClaim && !Merge().IsLastChance();
}

// Energy that was left at the end may have turned into a card pack.
static Routine OpenConvertedPacks(Callback<> onEnd) {
  co_await PackShow::PlayToTheEnd(CardPacks::Instance().TakeOpened(MergeEventService::ConversionClaim), Vec3(0));
  onEnd();
}
static void ShowConvertedPacks(Callback<> onEnd = {}) {
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, OpenConvertedPacks(std::move(onEnd)));
}

MergeFlow::MergeFlow() = default;
MergeFlow::~MergeFlow() = default;

void MergeFlow::RegisterDialogs() {
  const auto add = [](MainSceneFlowTaskOrder order, bool (*isDue)(), void (*open)()) {
    const auto canOpen = [isDue] { return isDue() && !Merge().IsInDoubt(); };
    if (canOpen())
      DialogFlowTask::Register(order, open,
                               {.IsAvailable = canOpen, .IsStillBusy = [] { return Instance().IsLoading(); }});
  };
  const auto isBoardDue = [] {
    const MergeState state = Merge().GetState();
    return (state == Playing || state == WaitingForClaim) && Merge().ShouldShowInfoDialogForce();
  };
  const auto showBoard = [] { Instance().OpenInfo("force_open"); };
  add(MainSceneFlowTaskOrder::MergeJoin, [] { return Merge().GetState() == WaitingForStart; },
      [] { Instance().OpenJoin("force_open"); });
  // Before its end is sure, the player cannot end it, and it would open again after the next level.
  add(MainSceneFlowTaskOrder::MergeResult, [] { return Merge().IsLastChance() && Merge().IsSurelyOver(); }, showBoard);
  add(MainSceneFlowTaskOrder::MergeResult, [] { return IsWaitingForFinish() && Merge().IsSurelyOver(); },
      [] { Instance().OpenFromTile(); });
  add(MainSceneFlowTaskOrder::MergeInfo, isBoardDue, showBoard);
}
void MergeFlow::RegisterProgress(int energy) {
  std::make_shared<EventProgressFlowTask>(energy, MainSceneFlowTaskOrder::MergeProgress, DisplayType::Merge)
      ->Register();
}
bool MergeFlow::IsProgressWaiting() {
  return bool(FlowTaskService::Instance()
                  .Lane(FlowTaskLaneType::MainScene)
                  .Find(int(MainSceneFlowTaskOrder::MergeProgress), {.Active = true, .Upcoming = true}));
}
void MergeFlow::RegisterSettled(const Finale& finale) {
  std::vector<RewardData> rewards = finale.Rewards;
  if (!finale.ConvertedEnergy.IsNothing()) rewards.push_back(finale.ConvertedEnergy);
  if (rewards.empty()) return;
  DialogFlowTask::Register(MainSceneFlowTaskOrder::MergeResult, [rewards] {
    const auto showPacks = [] { ShowConvertedPacks(); };
    GenericRewardFlowController::Start("Dialogs/RewardDialog", {.Rewards = rewards,
                                                                .Claim = MergeEventService::ForceClaim,
                                                                .OnClaimed = showPacks,
                                                                .ShouldAddDelayedRewards = true});
  });
}

void MergeFlow::OpenFromTile() {
  if (Merge().IsInDoubt() || (IsWaitingForFinish() && !Merge().IsSurelyOver()))
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("try_again_message"));
  const MergeState state = Merge().GetState();
  if (state == WaitingForTutorial || state == WaitingForStart) return OpenJoin("event_display");
  if (!IsWaitingForFinish()) return OpenInfo("event_display");
  Merge().FinishEvent();
  if (const auto finale = Merge().TakeFinale()) ShowEnd(*finale);
}
void MergeFlow::OpenJoin(const std::string& reason) {
  const auto initialize = [this, reason](MergeBookendDialog& dialog) {
    const bool isLesson = Merge().IsWaitingForTutorial();
    const auto goOn = [this, isLesson, reason] {
      if (!isLesson) return OpenInfo(reason);
      OpenStepTutorial({this, [this] { OpenInfo("finger_tutorial"); }});
    };
    dialog.Initialize({this, goOn}, !isLesson);
    Merge().OnJoinDialogShown();
  };
  Open<MergeBookendDialog>("Dialogs/Merge/MergeBookendDialog_Join", true, {this, initialize});
}
void MergeFlow::OpenInfo(const std::string& reason) {
  // Another phone may have ended the event since the player was asked to join.
  if (const MergeState state = Merge().GetState(); state != Playing && state != WaitingForClaim) return;
  _event = Merge().HoldEvent();
  const auto initialize = [this, reason](MergeInfoDialog& dialog) {
    dialog.Initialize(reason);
    _event.Release();
  };
  Open<MergeInfoDialog>("Dialogs/Merge/MergeInfoDialog", false, {this, initialize});
}
void MergeFlow::OpenFinish(Callback<> onClose) {
  const auto initialize = [this, onClose](MergeBookendDialog& dialog) {
    dialog.Initialize({this, [this, onClose] {
      _event.Release();
      Merge().OnUpdateDisplayViewNeeded();
      onClose();
    }});
  };
  Open<MergeBookendDialog>("Dialogs/Merge/MergeBookendDialog_Finish", true, {this, initialize});
}
void MergeFlow::OpenStepTutorial(Callback<> onClose) {
  DialogService::Instance().OpenDialog<GenericStepTutorialDialog>("Dialogs/Merge/MergeTutorialDialog",
                                                                  std::move(onClose));
}

bool MergeFlow::TryShowAreYouSureDialog(Callback<> onQuit) {
  if (!Merge().IsLastChance()) return false;
  MergeQuitWarningDialog::Open(Merge().EnergyCount(), std::move(onQuit));
  return true;
}
bool MergeFlow::TryShowNoEnergyDialog() {
  if (!Merge().IsPlaying()) return false;
  auto& dialog = DialogService::Instance().CreateDialog<MergeNoEnergyDialog>("Dialogs/Merge/MergeNoEnergyDialog");
  dialog.Initialize();
  dialog.Show(true, true);
  return true;
}
void MergeFlow::ShowEnd(const Finale& finale, Callback<> onClose) {
  _event = Merge().HoldEvent();
  const bool isWon = !finale.GrandPrize.empty();
  const auto sayGoodbye = [this, isWon, onClose = std::move(onClose)] {
    if (!isWon) return OpenFinish(onClose);
    _event.Release();
    onClose();
  };
  if (finale.ConvertedEnergy.IsNothing()) return sayGoodbye();
  DialogService::Instance().OpenDialog<MergeConversionDialog>(
      "Dialogs/Merge/MergeConversionDialog", RewardData{InventoryType::MergeEnergy, finale.Energy},
      finale.ConvertedEnergy, Callback<>(this, [this, sayGoodbye] { ShowConvertedPacks({this, sayGoodbye}); }));
}

bool MergeFlow::IsLoading() const {
  return _loader && _loader->IsLoading();
}
template <class T>
void MergeFlow::Open(const char* dialog, bool isAnimated, Callback<T&> initialize) {
  auto look = MergeContent::Instance().Load<MergeLook>(MergeContent::Look);
  look->SetCacheActions([] { return MergeLookService::Instance().Loaded(); },
                        [](auto loaded) { MergeLookService::Instance().SetLook(std::move(loaded)); });
  auto loader = std::make_unique<DLCDependentDialogLoader<T, MergeLook>>();
  auto& shown = *loader;
  // The board appears at once, and darkens home by itself.
  shown.SetDialogShowParameters({.Animate = isAnimated, .HasSelfManagedBackground = isAnimated});
  _loader = std::move(loader);
  shown.Initialize(ServiceScopeType::MainSceneScope, dialog, std::move(look), std::move(initialize));
}
}  // namespace game
