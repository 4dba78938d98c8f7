/*
 * Draws the home screen tile from the state of the service, which it asks anew each time. A change
 * of the event redraws the whole tile, while the regular time update only changes its text.
 */
#include "engine/scene/ComponentClass.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/RecolorController.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/TileView.h"
#include "ui/IndicatorView.h"

namespace game {
// The tile of the mission center: its colour is that of the current stage.
class MissionCenterEventDisplay final : public DisplayBase {
 public:
  void Initialize(int order) override {
    DisplayBase::Initialize(order);
    _changed = Center().OnCurrentEventChanged.Subscribe({this, [this] { UpdateView(); }});
    // The subscription reports later changes only, so the first look is drawn here.
    UpdateView();
  }

 private:
  static MissionCenterEventService& Center() { return MissionCenterEventService::Instance(); }
  void GetTouchAction(bool) override { Center().OpenInfoDialog(); }

  void UpdateView() {
    const bool isShown = Center().CanShowInfoDialog();
    if (isShown) {
      // The current stage can lie outside the colours, for example past the last one, and then
      // takes the nearest.
      _recolorController->ApplyColor(std::clamp(Center().Stages().CurrentStage(), 0, MaxMissionStage));
      View().Indicator().SetIndicatorState(Center().GetIndicatorData());
      UpdateRemainingTime();
    }
    Show(isShown);
  }
  // Refresh tells everybody when the time has run out.
  void UpdateRemainingTime() override {
    // Comes first, so that the text below fits the state after the time has run out. A due claim
    // goes before "completed", and both go before the clock.
    Center().Refresh();
    if (Center().IsClaimDue())
      View().ShowCall(FastLocalize::Get("claim"));
    else if (Center().Stages().AreAllChestsClaimed())
      View().ShowText(FastLocalize::Get("completed"));
    else
      View().ShowRemainingTime(Center().RemainingTime());
  }

  Ref<RecolorController> _recolorController;
  Subscription _changed;
  FIELDS(DisplayBase, _recolorController)
};
COMPONENT(MissionCenterEventDisplay);
}  // namespace game
