/*
 * Plays what follows when cards complete something: a dialog for each completed set, then one for
 * the stage, with the rewards collected after each dialog. Both Play overloads reduce their input
 * to a list of sets and a flag for PlayAll, which holds the buttons and the task lane and awaits
 * one part after another. Register queues a CelebrationFlowTask for whatever still waits; it plays
 * the owed packs and then asks the season service which sets and stage are left. That service is
 * asked again before each dialog, so a stale list does no more than name sets that are skipped.
 */
#include "collection/sets/Celebrations.h"

#include <algorithm>

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/dialogs/CollectionBookendDialog.h"
#include "collection/packs/PackShow.h"
#include "collection/season/CollectionFlow.h"
#include "collection/season/CollectionService.h"
#include "collection/sets/CollectionSetCompletedDialog.h"
#include "collection/sets/CollectionStageCompletedDialog.h"
#include "foundation/tasks/StepwiseResult.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/BaseMainSceneFlowTask.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "player/InventoryTypeUtil.h"
#include "social/profile/ProfileService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
using CompletedSet = CollectionPackOpeningResult::CompletedSet;

CollectionService& Season() {
  return CollectionService::Instance();
}

// Opens a dialog above whatever is open, such as the toyshop, and waits until it is closed.
template <class T, class... A>
Routine Show(const char* path, A... arguments) {
  // The Ref turns null when the dialog is destroyed, and that is what ends the wait, whichever way
  // the dialog was closed.
  const Ref dialog = &DialogService::Instance().OpenDialogAbove<T>(path, arguments...);
  co_await Until([dialog] { return !dialog; });
}

// Does nothing if a dialog is open: the celebration then plays above it, and the page underneath
// stays as it is.
Routine GoHome() {
  const bool isHome = MainSceneUI::Instance().Pages().IsPageActive(Pages::HomePageIndex);
  if (isHome || DialogService::Instance().IsAnyActiveDialog()) co_return;
  co_await Seconds(0.25);
  // The callback holds a copy of this result, and both copies have to share one state, or the wait
  // below would not end.
  const StepwiseResult<bool> isOver;  // set even if something has interrupted the change of the page
  MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, true, PageTriggerSourceType::None,
                                     {&ScopeManager::Instance(), [isOver] { isOver.SetResult(true); }});
  co_await Answered(isOver);
  co_await Seconds(0.1);
}

// The rewards are still hidden if the dialog was cut short. Above another dialog they shrink away, because the counters
// are out of sight. What came out of card packs does not fly: it is shown next.
Routine Collect(Ref<RewardCollectAnimationController> flight, std::string claim) {
  // Both dialogs hide the rewards in Initialize and show them late in Play, so a dialog that
  // closes early leaves them inactive.
  for (const auto& reward : flight->Rewards()) reward->Object().SetActive(true);
  co_await (DialogService::Instance().IsAnyActiveDialog() ? flight->PlayDisappearAnimation()
                                                          : flight->PlayCollectAnimation());
  co_await PackShow::Play(CardPacks::Instance().TakeOpened(claim), Vec3(0));
}

// The season service has the last word: if OnSetCompletedAnimationStarted returns false, the set
// is skipped without a dialog. The reward display is created by the flight controller and only
// lent to the dialog, so it can still fly when the dialog has gone.
Routine PlaySet(CompletedSet set) {
  const RewardData reward = Season().GetSetRewardData(SetId(set.Id));
  if (!Season().OnSetCompletedAnimationStarted(SetId(set.Id))) co_return;
  const Ref flight = &RewardCollectAnimationController::Create();
  const Ref view = &flight->InstantiateRewardDisplay(reward, RewardDisplay::VisualStyle::DetailedSprite);
  co_await Show<CollectionSetCompletedDialog>("Dialogs/Collection/CollectionSetCompletedDialog", SetId(set.Id),
                                              set.CardsBefore, view);
  co_await Collect(flight, CollectionService::SetClaim);
}

Routine PlayStage() {
  if (!Season().IsStageWaiting()) co_return;
  // This has to come before the dialog opens: CollectionStageCompletedDialog reports the matching
  // end, either through SetBadge or when it is destroyed.
  if (CardLooks::BadgeId(Season().CurrentPrestige()) != 0) ProfileService::Instance().OnBadgeAnimationStarted();
  const auto end = Season().ClaimPrestigeCompletionRewards();
  if (!end) co_return;
  const Ref flight = &RewardCollectAnimationController::Create();
  // Packs and wildcards get no display here. Opened packs are played by Collect at the end, under
  // the claim of the stage.
  for (const RewardData& reward : end->Rewards)
    if (!reward.IsNothing() && !InventoryTypeUtil::IsPackOrWildcard(reward.RewardType))
      flight->InstantiateRewardDisplay(reward, RewardDisplay::VisualStyle::DetailedSprite);
  co_await Show<CollectionStageCompletedDialog>("Dialogs/Collection/CollectionStageCompletedDialog", *end,
                                                flight->Rewards());
  co_await Collect(flight, CollectionService::StageClaim);
  // Stage 0 is the first of the two stages. Its end leads on to the start dialog of the second,
  // but only while the season still runs; the free pack comes after that dialog.
  if (end->Stage == 0 && Season().IsPlaying())
    co_await Show<CollectionBookendDialog>(CollectionBookendDialog::SecondStageStart);
  if (end->HasFreePack) co_await CollectionFlow::ShowFreePack(InventoryType::Pack4, CollectionService::StageStartClaim);
  // After the golden stage the album has nothing new, and the end of a season that is over is shown at home.
  if (end->Stage == 0 && Season().RemainingTime() >= 0)
    MainSceneUI::Instance().ChangePage(Pages::CollectionPageIndex, true);
}

// The two holds are locals of the coroutine, so they last until it ends, on whatever path. They
// are taken after the check for an empty input, so a call with nothing to celebrate does not touch
// buttons or lane. Sets are played by ascending Id: 7 and 3 come as 3, then 7. The stage comes
// last, since its dialog stands for the full album.
Routine PlayAll(std::vector<CompletedSet> sets, bool isStageDone) {
  if (sets.empty() && !isStageDone) co_return;
  const auto buttons = MainSceneStateService::Instance().HoldAllButtons();
  const auto lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).ConsumeLock.Hold();
  co_await GoHome();
  std::ranges::sort(sets, {}, &CompletedSet::Id);
  for (const CompletedSet& set : sets) co_await PlaySet(set);
  if (isStageDone) co_await PlayStage();
}

std::vector<SetId> WaitingSets() {
  std::vector<SetId> sets;
  if (!CollectionCardService::IsInitialized()) return sets;  // nobody would see a card in them
  // Numbers start at 1 and run until IsSound rejects one, so the result is in ascending order.
  for (SetId set(1); set.IsSound(); ++set.Number)
    if (Season().IsSetWaiting(set)) sets.push_back(set);
  return sets;
}

// Asked again before the task runs, because packs that were shown meanwhile have celebrated what they completed.
bool IsDue() {
  return !CardPacks::Instance().Opened(CardPacks::OwedPacks).empty() || !WaitingSets().empty() ||
         Season().IsStageWaiting();
}

// IsDue is asked both for the lock on the buttons and for the check before the run, so a task that
// has nothing left to show neither locks nor runs.
class CelebrationFlowTask final : public BaseMainSceneFlowTask {
 public:
  CelebrationFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::CollectionSetCompleted) {}
  bool ShouldLockButtons() override { return IsDue(); }
  bool IsAvailablePreCheck() override { return BaseMainSceneFlowTask::IsAvailablePreCheck() && IsDue(); }
  Routine Run() override {
    co_await PackShow::Play(CardPacks::Instance().TakeOpened(CardPacks::OwedPacks), Vec3(0));
    // WaitingSets is called only after the packs have been played to the end. If it were read
    // before them, it could still list sets that were celebrated along with the packs.
    co_await Celebrations::Play(WaitingSets(), Season().IsStageWaiting());
  }
};
}  // namespace

Routine Celebrations::Play(std::vector<SetId> sets, bool isStageDone) {
  std::vector<CompletedSet> completed;
  // How many cards were new is not known here, so one is assumed: with Cards - 1 cards before, the
  // dialog presses exactly one card into its place.
  for (const SetId set : sets) completed.push_back({set.Number, SetId::Cards - 1});
  co_await PlayAll(std::move(completed), isStageDone);
}
Routine Celebrations::Play(CardPacks::Results packs) {
  std::vector<CompletedSet> sets;
  bool isStageDone = false;
  // Several packs become one celebration: their sets are joined, and a single pack that filled the
  // album is enough for the stage.
  for (const auto& pack : packs) {
    sets.insert(sets.end(), pack.CompletedSets.begin(), pack.CompletedSets.end());
    isStageDone |= pack.IsAlbumFull;
  }
  co_await PlayAll(std::move(sets), isStageDone);
}

void Celebrations::Register() {
  // Comes first because IsDue below looks at the opened packs under OwedPacks.
  CardPacks::Instance().OpenOwed();
  constexpr int order = int(MainSceneFlowTaskOrder::CollectionSetCompleted);
  const auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  if (lane.Find(order, {.Active = true, .Upcoming = true})) return;  // that task will show everything
  if (IsDue()) std::make_shared<CelebrationFlowTask>()->Register({.CheckAlreadyCompleted = false});
}
void Celebrations::ShowPacksOf(const std::string& claim) {
  // Nothing is registered unless LeaveOpened reports that it has left something for the home
  // screen.
  if (CardPacks::Instance().LeaveOpened(claim)) Register();
}
}  // namespace game
