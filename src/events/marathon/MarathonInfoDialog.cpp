#include "events/marathon/MarathonInfoDialog.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/marathon/MarathonEventService.h"
#include "events/marathon/MarathonKeyIcon.h"
#include "foundation/texts/TimeUtils.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(MarathonInfoEntry);
COMPONENT(MarathonInfoDialog);

void MarathonInfoEntry::Initialize(int number, const RewardData& reward, bool isClaimed) {
  _number->SetText(std::to_string(number));
  _reward->SetRewardData(reward);
  _tick->SetActive(isClaimed);
}

void MarathonInfoDialog::Open() {
  DialogService::Instance().OpenDialog<MarathonInfoDialog>("Dialogs/Marathon/MarathonInfoDialog");
}
void MarathonInfoDialog::Initialize() {
  const auto& event = MarathonEventService::Instance();
  const int progress = event.CurrentProgress(), target = event.GetStepTarget(event.CurrentStep());
  _infoText->SetText(fmt::format("{}/{}", progress, target));
  constexpr float barWidth = 6.144f;
  const float share = target > 0 ? std::clamp(float(progress) / float(target), 0.07f, 1.f) : 1;
  _barFill->SetSize({barWidth * share, _barFill->Size().y});
  _keyIcon->UpdateView();
  _closeButton->AssignAction({this, [this] { Close(); }});
  CreateEntries();
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateRemainingTime(); }});
  UpdateRemainingTime();
  AudioService::Instance().Play(AudioTag::Key_Challenge_Open);
}

void MarathonInfoDialog::CreateEntries() {
  const auto& event = MarathonEventService::Instance();
  const auto* data = event.CurrentEventData();
  if (!data) return;
  const int current = std::min(event.CurrentStep(), data->StepCount() - 1);
  _currentReward->SetRewardData(data->Reward(current));
  for (int step = data->StepCount() - 1; step >= 0; --step) {
    auto& entry = Instantiate<MarathonInfoEntry>("Dialogs/Marathon/MarathonInfoEntry", &_scrollContent->Object());
    entry.Initialize(step + 1, data->Reward(step), step < event.CurrentStep());
    _scrollContent->AddChild(*entry.Object().Get<RectFrame>());
  }
  _scrollableArea->ScrollContentToEntry(0, data->StepCount() - 1 - current);
}

void MarathonInfoDialog::UpdateRemainingTime() {
  const int64_t seconds = MarathonEventService::Instance().RemainingTime();
  if (seconds < 1) return Close();
  _remainingTimeText->SetText(TimeUtils::ToShortTimeFormat(seconds));
}
}  // namespace game
