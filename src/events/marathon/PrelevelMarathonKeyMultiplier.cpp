/*
 * Fills the tag once, when it is created, while the function in Tag decides whether the dialog
 * gets one at all.
 */
#include "engine/scene/ComponentClass.h"
#include "events/marathon/MarathonEventService.h"
#include "events/marathon/MarathonKeyIcon.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TimeUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "levels/dialogs/DialogSlots.h"

namespace game {
// A tag of the dialog before a level: keys count twice, and how long they will.
class PrelevelMarathonKeyMultiplier final : public Component {
 public:
  void Created() override {
    _keyIcon->UpdateView();
    _keyAmountText->SetText(LocalizationUtils::GetLocalizedAmountText(2));
    // Written a single time, without a subscription to the seconds, so the text stands still while
    // the tag is open. It shows the whole time left, including rewards that have yet to fly.
    _remainingTimeText->SetText(
        TimeUtils::ToShortTimeFormat(MarathonEventService::Instance().ScoreMultiplierRemainingTime()));
  }

 private:
  Ref<MarathonKeyIcon> _keyIcon;
  Ref<TypesetterTemplate> _keyAmountText, _remainingTimeText;
  FIELDS(Component, _keyIcon, _keyAmountText, _remainingTimeText)
};
COMPONENT(PrelevelMarathonKeyMultiplier);

static const Listed<PrelevelTag> Tag{{PrelevelTag::Place::DoubleKey, []() -> const char* {
                                        auto& event = MarathonEventService::Instance();
                                        // Both conditions count: IsPlaying covers the player's
                                        // level and the event, the time covers the reward. That
                                        // time turns negative once it is over, hence the
                                        // comparison with zero.
                                        const bool isDouble =
                                            event.IsPlaying() && event.ScoreMultiplierRemainingTime() > 0;
                                        return isDouble ? "Dialogs/Marathon/DoubleKeyTag" : nullptr;
                                      }}};
}  // namespace game
