#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveDialogs.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "foundation/helpers/MathUtils.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/TileView.h"
#include "ui/IndicatorView.h"

namespace game {
// The tile of the treasure cave. A ring around it fills with the player's steps.
class TreasureCaveEventDisplay final : public DisplayBase {
 public:
  void Initialize(int order) override {
    DisplayBase::Initialize(order);
    _eventChanged =
        TreasureCaveEventService::Instance().OnCurrentEventChanged.Subscribe({this, [this] { UpdateView(); }});
    UpdateView();
  }

 private:
  void UpdateView() {
    auto& event = TreasureCaveEventService::Instance();
    Show(event.IsOpenAndAvailable() || event.IsChallengeLost());
    ShowProgress(event.CurrentStep(), event.TotalStepCount());
    View().Indicator().SetIndicatorState(!event.IsJoinDialogSeenForEvent() ? IndicatorData::RedExclamation()
                                         : event.IsChallengeWon()          ? IndicatorData::GreenExclamation()
                                                                           : IndicatorData::Off());
    UpdateRemainingTime();
  }
  // The first step and the last one fill a quarter each.
  void ShowProgress(int step, int count) {
    const float each = 1 / float(std::max(count, 1));
    MaterialValues fill;
    fill.Set("_RevealValue", MathUtils::GetFillRatio(float(step) * each, each, each, 0.25f, 0.25f));
    _ring->SetOverrides(std::move(fill));
  }
  void UpdateRemainingTime() override {
    auto& event = TreasureCaveEventService::Instance();
    switch (event.GetState()) {
      case TreasureCaveEventState::ChallengeWon:
        return View().ShowCall(FastLocalize::Get("claim"));
      case TreasureCaveEventState::WaitingForTutorial:
      case TreasureCaveEventState::WaitingForStart:
        return View().ShowCall(FastLocalize::Get("start"));
      case TreasureCaveEventState::WaitingForCooldown:
        return View().ShowRemainingTime(event.GetRemainingCooldownDuration());
      default:
        return View().ShowRemainingTime(event.IsPlaying() ? event.ChallengeRemainingTime() : 0);
    }
  }
  void GetTouchAction(bool) override { TreasureCaveDialogs::OnEventDisplayClick(); }

  Subscription _eventChanged;
  Ref<SpriteRenderer> _ring;
  FIELDS(DisplayBase, _ring)
};
COMPONENT(TreasureCaveEventDisplay);
}  // namespace game
