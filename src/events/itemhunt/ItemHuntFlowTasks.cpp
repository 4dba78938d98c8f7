/*
 * Decides which item hunt dialog opens on the home screen, and when. The static Register methods
 * queue a dialog together with a condition that reads the event's state when it is called, while
 * OpenFromTile() picks one at once from that state. Both ways end in Open(), which loads one
 * dialog at a time through _loader and initializes it when it is there. ShowPaid() stands apart:
 * its dialog is created directly, without that loader.
 */
#include "events/itemhunt/ItemHuntFlowTasks.h"

#include "events/itemhunt/ItemHuntContent.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "events/itemhunt/ItemHuntInfoDialog.h"
#include "events/itemhunt/ItemHuntJoinDialog.h"
#include "events/itemhunt/ItemHuntResultDialog.h"
#include "events/standings/RankRewards.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "system/DeviceUtils.h"
#include "ui/dialogs/DLCDialogLoader.h"

namespace game {
static ItemHuntEventService& Hunt() {
  return ItemHuntEventService::Instance();
}

ItemHuntProgressFlowTask::ItemHuntProgressFlowTask(int items)
    : EventProgressFlowTask(items, MainSceneFlowTaskOrder::ItemHuntProgress, DisplayType::ItemHunt) {}
void ItemHuntProgressFlowTask::TryRegister(int items) {
  std::make_shared<ItemHuntProgressFlowTask>(items)->Register();
}
bool ItemHuntProgressFlowTask::IsAvailablePreCheck() {
  const ItemHuntState state = Hunt().State();
  // WaitingForClaim is allowed as well, because the event's time may run out between the win and
  // this check.
  return EventProgressFlowTask::IsAvailablePreCheck() &&
         (state == ItemHuntState::Playing || state == ItemHuntState::WaitingForClaim);
}

// Defined here and not in the header, where DLCDialogLoaderBase is only declared: destroying
// _loader needs the full type.
ItemHuntFlow::ItemHuntFlow() = default;
ItemHuntFlow::~ItemHuntFlow() = default;

void ItemHuntFlow::RegisterInfo(const char* reason, bool isActivation, bool isLesson) {
  // Captures `reason` as a bare pointer and runs later, so callers must pass text that lives on,
  // such as the literals below.
  const auto open = [reason, isActivation, isLesson] { Instance().OpenInfo(reason, isActivation, isLesson); };
  const auto isAvailable = [isActivation] {
    // For an activation the mode must still be running. If it has run out before the dialog's
    // turn, there is nothing left to present.
    return Hunt().IsPlaying() && NetworkUtils::IsThereConnection() && (!isActivation || Hunt().IsBoostModeActive());
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::ItemHuntForceShow, open,
                           {.IsAvailable = isAvailable, .IsStillBusy = [] { return Instance().IsLoading(); }});
}
void ItemHuntFlow::RegisterChallengeJoin() {
  RegisterInfo("event_join", false, false);
}
void ItemHuntFlow::RegisterBoostMode(bool isLesson) {
  RegisterInfo("boost_mode_activation", true, isLesson);
}
void ItemHuntFlow::RegisterResult() {
  const auto isAvailable = [] {
    return Hunt().State() == ItemHuntState::WaitingForClaim && NetworkUtils::IsThereConnection();
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::ItemHuntResult, [] { Instance().OpenResult(); },
                           {.IsAvailable = isAvailable, .IsStillBusy = [] { return Instance().IsLoading(); }});
}

void ItemHuntFlow::RegisterPaid(int rank, const std::vector<RewardData>& rewards) {
  // The rewards are copied into the task, as the caller's list may be gone when it runs.
  DialogFlowTask::RegisterLate(MainSceneFlowTaskOrder::ItemHuntResult, [rank, rewards] { ShowPaid(rank, rewards); },
                               {});
}

// The order matters: an event that the player has missed is ended first, even offline, and all
// else needs a connection. The tutorial comes before the dialogs and opens the info dialog itself
// when it is done. States without a dialog of their own fall through to OpenInfo(), which does
// nothing unless the event is being played.
void ItemHuntFlow::OpenFromTile(bool isAfterTutorial) {
  if (Hunt().TryFinishUnjoined(true)) return;
  if (!NetworkUtils::IsThereConnection())
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
  if (Hunt().ShouldShowTutorial())
    return StepTutorialUtils::ShowEventTutorial(EventType::ItemHunt, {this, [this] { OpenInfo("event_join"); }});
  const ItemHuntState state = Hunt().State();
  if (state == ItemHuntState::WaitingForStart) return OpenJoin();
  if (state == ItemHuntState::WaitingForClaim) return OpenResult();
  OpenInfo(isAfterTutorial ? "event_join" : "event_display");
}
void ItemHuntFlow::OpenInfo(const std::string& reason, bool isActivation, bool isLesson) {
  // Keeps its own copy of `reason`, since the dialog may arrive long after this method has
  // returned.
  const auto initialize = [reason, isActivation, isLesson](ItemHuntInfoDialog& dialog) {
    dialog.Initialize(isActivation, isLesson);
    Hunt().OnInfoDialogShown(reason);
  };
  if (Hunt().IsPlaying()) Open<ItemHuntInfoDialog>("item_hunt_event_info_dialog", false, {this, initialize});
}
void ItemHuntFlow::OpenJoin() {
  Open<ItemHuntJoinDialog>("item_hunt_event_join_dialog", true,
                           {this, [](ItemHuntJoinDialog& dialog) { dialog.Initialize(); }});
}
void ItemHuntFlow::OpenResult() {
  const auto initialize = [](ItemHuntResultDialog& dialog) {
    dialog.Initialize();
    Hunt().OnResultDialogShown();
  };
  Open<ItemHuntResultDialog>("item_hunt_event_result_dialog", false, {this, initialize});
}
template <class T>
void ItemHuntFlow::Open(const char* key, bool isAnimated, Callback<T&> initialize) {
  // A second request during a download is dropped. Replacing _loader would destroy the loader that
  // is still at work.
  if (IsLoading()) return;
  auto loader = std::make_unique<DLCDialogLoader<T>>();
  // _loader only knows the base class, so the typed reference is taken first. It stays valid, as
  // the move hands over the pointer and not the object. _loader is set before Initialize(), so
  // IsLoading() already sees the new loader during that call.
  auto& shown = *loader;
  _loader = std::move(loader);
  shown.SetDialogShowParameters({.Animate = isAnimated, .HasSelfManagedBackground = false});
  shown.Initialize(ServiceScopeType::MainSceneScope, ItemHuntContent::Instance().Load<Template>(key),
                   std::move(initialize));
}
bool ItemHuntFlow::IsLoading() const {
  return _loader && _loader->IsLoading();
}

void ItemHuntFlow::ShowPaid(int rank, const std::vector<RewardData>& rewards) {
  if (rewards.empty()) return;
  auto& dialog = DialogService::Instance().CreateDialog<RewardDialogBase>("Dialogs/ItemHunt/ItemHuntRewardDialog");
  dialog.Initialize();
  constexpr int lastNamed = 3;
  // Ranks 1 to 3 are passed on as they are, and lower ones share the text for 0: rank 2 gives 2,
  // rank 7 gives 0.
  dialog.SetInfoText(RankRewardText(rank > lastNamed ? 0 : rank));
  GenericRewardFlowController::Start(dialog,
                                     {.Rewards = rewards, .Claim = "ItemHuntClaim", .ShouldAddDelayedRewards = true});
}
}  // namespace game
