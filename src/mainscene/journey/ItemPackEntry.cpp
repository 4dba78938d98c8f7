/*
 * Fills one row of the pack road with a title and an info line, which is either a fixed text or a
 * countdown that renews itself each second.
 */
#include "mainscene/journey/ItemPackEntry.h"

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/TimeService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(ItemPackEntry);

void ItemPackEntry::Created() {
  _actionButton->AssignAction({this, [this] { _animator->Play("Touch"); }});
}
void ItemPackEntry::SetInfo(const std::string& text) {
  _infoText->SetText(text);
  // An empty text hides the whole info object, not just its letters.
  _info->SetActive(!text.empty());
}
void ItemPackEntry::SetPackData(const std::string& packName, const std::string& infoText) {
  _titleText->SetText(packName);
  SetInfo(infoText);
}

void ItemPackEntry::SetRemainingTime(int64_t targetTime) {
  // Each tick comes back here and replaces the subscription with a new one, so there is only one
  // at a time. Once the time is reached, the empty subscription below ends the ticks.
  _secondPassed =
      TimeService::Instance().OnSecondPass.Subscribe({this, [this, targetTime] { SetRemainingTime(targetTime); }});
  const int64_t remaining = targetTime - TimeService::Instance().CurrentTimeInSeconds();
  if (remaining > 0) return SetInfo(TimeUtils::ToShortTimeFormat(remaining));
  _secondPassed = {};
  SetInfo(FastLocalize::Get("update_game"));
}
}  // namespace game
