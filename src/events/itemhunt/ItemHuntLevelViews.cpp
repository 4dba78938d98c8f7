// What the item hunt shows in the dialogs around a level.
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "events/itemhunt/ItemHuntLevelService.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TimeUtils.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "gameplay/dialogs/WarningContentView.h"
#include "levels/dialogs/DialogSlots.h"

namespace game {
namespace {
ItemHuntEventService& Hunt() {
  return ItemHuntEventService::Instance();
}

// Warns a player who leaves the level that he loses what he has found in it.
class WarningContentItemHuntView final : public WarningContentView {
 public:
  void Initialize() override {
    const bool isBoosted = Hunt().WasBoostedOnLevelStart();
    _counterText->SetText(std::to_string(Hunt().MultipliedGainedProgress()));
    ItemHuntUtils::SetCounterTextColor(*_counterText, isBoosted);
    _boostText->Object().SetActive(isBoosted);
    _boostText->SetText(LocalizationUtils::GetLocalizedAmountText(Hunt().CurrentMultiplier()));
  }

 private:
  Ref<TextRenderer> _counterText, _boostText;
  FIELDS(WarningContentView, _counterText, _boostText)
};
COMPONENT(WarningContentItemHuntView);
const Listed<LevelWarning> Warning{
    {LevelWarning::Place::ItemHunt, "ItemHunt", [] { return Hunt().IsPlaying() && Hunt().GainedProgress() > 0; }}};

// Says below the dialog before a level how many times everything counts, and for how long still.
class PrelevelItemHuntBoostModeBooster final : public Component {
 public:
  void Created() override {
    const auto mode = Hunt().CurrentBoostMode();
    _multiplierText->SetText(LocalizationUtils::GetResizedLocalizedAmountText(mode ? mode->Multiplier : 1));
    _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { ShowTime(); }});
    ShowTime();
  }

 private:
  void ShowTime() {
    _timeText->SetText(Hunt().IsBoostModeActive() ? TimeUtils::ToShortTimeFormat(Hunt().BoostModeRemainingTime())
                                                  : FastLocalize::Get("finished"));
  }
  Ref<TextRenderer> _multiplierText, _timeText;
  Subscription _secondPassed;
  FIELDS(Component, _multiplierText, _timeText)
};
COMPONENT(PrelevelItemHuntBoostModeBooster);
const Listed<PrelevelTag> Tag{{PrelevelTag::Place::ItemHuntBoostMode, []() -> const char* {
  return Hunt().IsBoostModeActive() ? "Dialogs/ItemHunt/BoostTag" : nullptr;
}}};
}  // namespace
}  // namespace game
