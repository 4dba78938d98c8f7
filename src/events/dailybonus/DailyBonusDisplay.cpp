#include "engine/scene/ComponentClass.h"
#include "events/DefaultEventDisplayService.h"
#include "events/EventType.h"
#include "events/dailybonus/DailyBonusClaimDialog.h"
#include "events/dailybonus/DailyBonusService.h"
#include "foundation/texts/FastLocalize.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "ui/IndicatorView.h"

namespace game {
// The tile of the daily bonus. It goes when the bonus is won, and has a mark while the player has not seen today's
// board.
class DailyBonusDisplay final : public DisplayBase {
 public:
  void Initialize(int order) override {
    DisplayBase::Initialize(order);
    View().ShowCall(FastLocalize::Get("claim"));
    _stateUpdated = DailyBonusService::Instance().OnDailyBonusStateUpdated.Subscribe({this, [this] { UpdateView(); }});
    UpdateView();
  }

 private:
  void UpdateView() {
    Show(DailyBonusService::Instance().IsDailyBonusAvailable());
    View().Indicator().SetIndicatorState(DailyBonusService::Board() ? IndicatorData::Off()
                                                                    : IndicatorData::RedExclamation());
  }
  void GetTouchAction(bool) override { DailyBonusClaimDialog::Open(false); }

  Subscription _stateUpdated;
};
COMPONENT(DailyBonusDisplay);

namespace {
// The daily bonus is no live event, so EventTile's own service does not fit: the server opens it anew each day, and
// there is nothing to introduce.
class DailyBonusDisplayService final : public IPrioritizableDisplayService {
 public:
  DailyBonusDisplayService() {
    _stateUpdated = DailyBonusService::Instance().OnDailyBonusStateUpdated.Subscribe(
        {this, [] { MenuDisplayService::Instance().InitializeDisplays(); }});
  }
  void InitializeDisplay(int order) override {
    static constexpr EventTile tile{.Type = DisplayType::DailyBonus,
                                    .EventType = EventType::DailyBonus,
                                    .Template = "DailyBonusDisplay",
                                    .LockedTemplate = "DailyBonusLockedDisplay",
                                    .Name = "daily_bonus"};
    tile.Build(order, LevelDependencies::DailyBonus, !DailyBonusService::IsLevelRequirementHasPassed());
  }
  bool IsOpenAndAvailable() override { return DailyBonusService::Instance().IsEligible(); }
  bool IsReadyToOpenFirstTime() override { return false; }

 private:
  Subscription _stateUpdated;
};
const Listed<HomeDisplay> Tile{{DisplayType::DailyBonus, [] { return std::make_unique<DailyBonusDisplayService>(); }}};
const Listed<DisplayLesson> Lesson{{DisplayLesson::Place::DailyBonus, EventType::DailyBonus, DisplayType::DailyBonus,
                                    "DailyBonusTutorialDialog",
                                    [] { return DailyBonusService::Instance().ShouldShowTutorial(); }}};
}  // namespace
}  // namespace game
