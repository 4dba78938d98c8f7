#include "mainscene/rewards/GenericRewardFlowController.h"

#include "collection/packs/PackShow.h"
#include "collection/sets/Celebrations.h"
#include "foundation/scopes/Scenes.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "player/CardPacks.h"
#include "player/InventoryTypeUtil.h"
#include "player/RewardUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
constexpr float AsideSeconds = 0.2f;

// Scales the view, in addition to the scale of its object.
Tween Grow(RewardDisplay& view, float from, float to, float seconds) {
  const auto show = [&view](float scale) { view.SetScale(scale); };
  return Tween::To(&view, [from] { return from; }, show, to, seconds);
}
// Hides all rewards except the card pack that is opened first, and returns that one. Rewards that are no packs come
// back when all packs are open.
Ref<RewardDisplay> PutAside(const RewardCollectAnimationController& flight, InventoryType first) {
  Ref<RewardDisplay> stays;
  for (const auto& view : flight.Rewards()) {
    const InventoryType type = view->Reward().RewardType;
    if (type == first && type != InventoryType::WildCard && !stays)
      stays = view;
    else if (InventoryTypeUtil::IsPackOrWildcard(type))
      view->CreateDisappearSequence(AsideSeconds);
    else
      Grow(*view, 1, 0, AsideSeconds);
  }
  return stays;
}
Routine BringBack(Ref<RewardCollectAnimationController> flight) {
  constexpr float seconds = 0.35f, seen = 0.5f;
  const auto rewards = flight->Rewards();
  for (const auto& view : rewards) Grow(*view, 0, 1, seconds).SetEase(Ease::OutBack);
  if (!rewards.empty()) co_await Seconds(seconds + seen);
}

Routine Play(Ref<RewardDialogBase> dialog, RewardFlow flow) {
  const auto buttons = MainSceneStateService::Instance().HoldAllButtons();
  FlowTaskLane& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  // The second one holds back a popup that waits already, which would open between the cards and the coins.
  const LockHold next = lane.ConsumeLock.Hold(), waiting = lane.TaskLock.Hold();
  const Ref flight = &RewardCollectAnimationController::Create();
  for (const RewardData& reward : RewardUtils::AggregateRewardDataList(flow.Rewards))
    flight->InstantiateRewardDisplay(reward, RewardDisplay::VisualStyle::DetailedSprite);
  dialog->SetRewardDisplays(flight->Rewards());
  dialog->Show(true, flow.IsOverlay);

  // Code that closes all dialogs closes this one, too. The rewards fly all the same.
  co_await Until([dialog] { return !dialog || dialog->IsTapped(); });
  const auto& opened = CardPacks::Instance().Opened(flow.Claim);
  const bool hasPacks = !opened.empty();
  const Ref<RewardDisplay> pack = hasPacks ? PutAside(*flight, opened.front().Pack) : nullptr;
  const Vec3 from = pack ? pack->RewardIconPosition() : Vec3(0);
  const float height = PackShow::UsualHeight * (pack ? pack->Object().LocalScale().y : 1);
  if (flow.IsOverlay) {  // the rewards go together with the texts, and nothing waits for them
    flight->PlayDisappearAnimation();
    if (!hasPacks) flow.OnClaimed();
  }
  if (dialog) {
    if (!flow.IsOverlay && !hasPacks) ModalBackdropService::Instance().FadeOut(0.2f);  // packs open in the dark
    co_await dialog->CreateDisappearSequence();
    if (dialog) dialog->Close();
  }
  if (flow.IsOverlay && !hasPacks) co_return;

  // If the home screen is about to close, the next one shows the packs.
  if (hasPacks) co_await Until([] { return !Scenes::Instance().IsLoadingViewTaskRunning(); });
  if (pack) pack->Object().DestroyNow();  // from here on PackShow draws it
  auto packs = CardPacks::Instance().TakeOpened(flow.Claim);
  co_await PackShow::Play(packs, from, height);
  if (!flow.IsOverlay) {
    if (hasPacks) co_await BringBack(flight);
    co_await flight->PlayCollectAnimation();
  }
  if (flow.HasCelebrations) co_await Celebrations::Play(std::move(packs));
  flow.OnClaimed();
}
}  // namespace

Task GenericRewardFlowController::Start(RewardDialogBase& dialog, RewardFlow flow) {
  if (flow.ShouldAddDelayedRewards) {
    auto rewards = RewardUtils::AggregateRewardDataList(flow.Rewards);
    for (RewardData& reward : rewards) reward.Amount = ClaimService::Instance().TakeGain(flow.Claim, reward);
    DelayedRewardService::Instance().IncreaseDelayedRewards(rewards);
  }
  return ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Play(&dialog, std::move(flow)));
}
Task GenericRewardFlowController::Start(const std::string& dialogPath, RewardFlow flow) {
  auto& dialog = DialogService::Instance().CreateDialog<RewardDialogBase>(dialogPath);
  dialog.Initialize();
  return Start(dialog, std::move(flow));
}
}  // namespace game
