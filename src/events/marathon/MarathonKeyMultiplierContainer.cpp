/*
 * Sets the key icon and the amount once, and the timer again each second. The timer leaves out
 * time that is still held back as a delayed reward, whereas the tag for the dialog before a level
 * goes by the full time of the multiplier.
 */
#include "events/marathon/MarathonKeyMultiplierContainer.h"

#include "engine/scene/ComponentClass.h"
#include "events/marathon/MarathonEventService.h"
#include "events/marathon/MarathonKeyIcon.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TimeUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "levels/dialogs/DialogSlots.h"
#include "player/DelayedRewardService.h"

namespace game {
COMPONENT(MarathonKeyMultiplierContainer);

static const Listed<PrelevelTag> Tag{{PrelevelTag::Place::DoubleKey, []() -> const char* {
  auto& event = MarathonEventService::Instance();
  const bool isDouble = event.IsPlaying() && event.ScoreMultiplierRemainingTime() > 0;
  return isDouble ? "Dialogs/Marathon/DoubleKeyTag" : nullptr;
}}};

void MarathonKeyMultiplierContainer::Created() {
  _keyIcon->UpdateView();
  _keyAmountText->SetText(LocalizationUtils::GetResizedLocalizedAmountText(2));
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateTimerText(); }});
  UpdateTimerText();
}
int64_t MarathonKeyMultiplierContainer::VisibleTime() {
  // With 1500 seconds left, 900 of them still on their way, this gives 600. It can fall below
  // zero, so callers compare with 1.
  return MarathonEventService::Instance().ScoreMultiplierRemainingTime() -
         DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::DoubleKey);
}
void MarathonKeyMultiplierContainer::UpdateTimerText() {
  const int64_t seconds = VisibleTime();
  _timerText->SetText(seconds < 1 ? FastLocalize::Get("finished") : TimeUtils::ToShortTimeFormat(seconds));
}
}  // namespace game
