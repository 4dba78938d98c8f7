/*
 * Fills the dialog from the event service as it opens: bar, current reward, grand prize and road
 * are set once in Initialize, and afterwards a tick each second refreshes the remaining time. Open
 * chooses the dialog by the colour of the keys and does nothing when less than a second is left;
 * the same limit closes a dialog that is already open. After the tutorial, ShowWholeRoad runs as a
 * task of the main scene, and _isShowingRoad tells the end of the show animation to keep the
 * buttons locked.
 */
#include "events/marathon/MarathonInfoDialog.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/marathon/MarathonEventService.h"
#include "events/marathon/MarathonKeyIcon.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TimeUtils.h"
#include "mainscene/rewards/RewardRoad.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "player/RewardUtils.h"
#include "system/AudioService.h"
#include "ui/GoldenTextHelper.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MarathonInfoDialog);

void MarathonInfoDialog::Open(bool isAfterTutorial) {
  const auto& event = MarathonEventService::Instance();
  if (event.RemainingTime() < 1) return;
  // Indexed by the value of MarathonEventType, so the order must match that enum and a new colour
  // needs an entry here. Index 2 opens Dialogs/Marathon/MarathonInfoDialogRed.
  static constexpr const char* colours[] = {"Base", "Yellow", "Red", "Green", "Blue"};
  DialogService::Instance().OpenDialog<MarathonInfoDialog>(
      std::string("Dialogs/Marathon/MarathonInfoDialog") + colours[int(event.GetCurrentEventType())], isAfterTutorial);
}
void MarathonInfoDialog::Initialize(bool isAfterTutorial) {
  _closeButton->AssignAction({this, [this] { Close(); }});
  _infoButton->AssignAction({this, [] { StepTutorialUtils::ShowEventTutorial(EventType::Marathon); }});
  ShowProgress();
  ShowRewards();
  // This goes on below another dialog, because the buttons of this one stay locked until it ends.
  if (isAfterTutorial) ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, ShowWholeRoad());
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateRemainingTime(); }});
  // Fills the text at once, which would otherwise stay as it was until the next tick.
  UpdateRemainingTime();
  AudioService::Instance().Play(AudioTag::Key_Challenge_Open);
}

void MarathonInfoDialog::ShowProgress() {
  const auto& event = MarathonEventService::Instance();
  const int progress = event.CurrentProgress(), target = event.GetStepTarget(event.CurrentStep());
  constexpr float barWidth = 6.144f;
  // A small progress still gets a bar that can be seen: 1 of 50 is 0.02, raised to 0.07, about
  // 0.43 wide. A target of 0, past the last step, counts as full.
  const float share = target > 0 ? std::clamp(float(progress) / float(target), 0.07f, 1.f) : 1;
  _barFill->Object().SetActive(progress > 0);
  _barFill->SetSize({barWidth * share, _barFill->Size().y});
  _infoText->SetText(fmt::format("{}/{}", progress, target));
  _keyIcon->UpdateView();
}

void MarathonInfoDialog::ShowRewards() {
  const auto& event = MarathonEventService::Instance();
  const auto* data = event.CurrentEventData();
  if (!data) return;
  // A step past the end is held at the last one: with 20 steps, 20 becomes 19, and the last reward
  // stays on show.
  const int last = data->StepCount() - 1, current = std::min(event.CurrentStep(), last);
  const RewardData &reward = data->Reward(current), &grandPrize = data->Reward(last);
  const bool isGrand = current == last && reward.RewardType == InventoryType::Coin;
  _currentReward->SetRewardData(isGrand ? RewardUtils::TryCreateGrandCoinReward(reward) : reward);
  _grandPrizeCoinAmount->SetText("<sprite name=\"coin\"> " + LocalizationUtils::ToGroupedString(grandPrize.Amount));
  GoldenTextHelper::HandleShiny(*_grandPrizeCoinAmount, true);
  const bool hasGrandCoins = grandPrize.RewardType == InventoryType::Coin;
  _grandPrizeCoinAmount->Object().SetActive(hasGrandCoins);
  // Without the coin amount beside it, the timer moves to the middle and keeps its height.
  if (!hasGrandCoins) _timer->SetLocalPosition({0, _timer->LocalPosition().y, 0});
  std::vector<RewardData> rewards;
  for (int step = 0; step <= last; ++step) rewards.push_back(data->Reward(step));
  _road->Show(rewards, event.CurrentStep());
}

Routine MarathonInfoDialog::ShowWholeRoad() {
  _isShowingRoad = true;
  co_await _road->ShowWhole();
  _isShowingRoad = false;
  SetInteractionsActive(true);
}
void MarathonInfoDialog::OnShowAnimationCompleted() {
  DialogBase::OnShowAnimationCompleted();
  // Comes after the base call, so that the lock has the last word. If the road has already ended,
  // the flag is false and the buttons are left alone.
  if (_isShowingRoad) SetInteractionsActive(false);
}

void MarathonInfoDialog::UpdateRemainingTime() {
  const int64_t seconds = MarathonEventService::Instance().RemainingTime();
  if (seconds < 1) return Close();
  _remainingTimeText->SetText(TimeUtils::ToShortTimeFormat(seconds));
}
}  // namespace game
