#include "mainscene/displays/MenuDisplayService.h"

#include <algorithm>
#include <array>

#include "engine/core/Random.h"
#include "engine/scene/ComponentClass.h"
#include "events/ShownEventCommandHelper.h"
#include "mainscene/MainSceneActionService.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/IPrioritizableDisplayService.h"
#include "mainscene/displays/PassiveDisplay.h"
#include "mainscene/flow/BaseMainSceneFlowTask.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(MenuDisplayService);

struct DisplayPlace {
  int Block;
  DisplayType Type;
  int Order;                  // in its column, from above
  bool MovesByItself = true;  // takes part in PlayIdleAnim
};

namespace {
// Of the features of a block only one has a tile: the first that has something to show. Features that are not listed as
// HomeDisplay are skipped. The empty lines between the places let two people add features without a conflict.
constexpr DisplayPlace Places[] = {
    {1, DisplayType::KeyChallenge, 0, false},

    {2, DisplayType::TeamChest, 0},

    {2, DisplayType::TeamBattle, 0},

    {3, DisplayType::SpaceTrip, 1},

    {3, DisplayType::JetpackRide, 1},

    {4, DisplayType::ItemHunt, 2},

    {4, DisplayType::HelmetRush, 2},

    {5, DisplayType::RiriDuda, 3, false},

    {5, DisplayType::DiviVori, 3, false},

    {6, DisplayType::TreasureCave, 4},

    {7, DisplayType::SuperBall, 0},

    {8, DisplayType::RivetPass, 1},

    {9, DisplayType::Merge, 2},

    {10, DisplayType::MissionCenter, 3},

    {11, DisplayType::DailyBonus, 6},

    {12, DisplayType::StarterOffer, 5},

    {12, DisplayType::SpecialOffer1, 5},

    {13, DisplayType::CoinFrenzy, 4},

    {14, DisplayType::NoAdsOffer, 7},
};

// Runs after all other tasks, because the tiles stand still while something is shown.
class MainSceneIdleAnimStartFlowTask final : public BaseMainSceneFlowTask {
 public:
  MainSceneIdleAnimStartFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::MainSceneIdleAnimStart) {}
  bool ShouldLockButtons() override { return false; }
  Routine Run() override {
    ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope,
                                        MenuDisplayService::Instance().PlayIdleAnim());
    co_return;
  }
};

constexpr float FirstInMiddle = 1.44f, MiddleStep = 0.8f;
constexpr float SideX = 3.65f, FirstAtSide = -0.34f, SideStep = 2.31f;
constexpr size_t PlacesAtSide = 5;
}  // namespace

MenuDisplayService::~MenuDisplayService() = default;

void MenuDisplayService::Initialize(const std::vector<HomeDisplay>& features) {
  for (const HomeDisplay& feature : features) _services[feature.At] = feature.Make();
  _screenChanged = CameraService::Instance().KeepPlaced({this, [this] { Resize(); }});
  TryGetLastShownEvents();
  InitializeDisplays();
  std::make_shared<MainSceneIdleAnimStartFlowTask>()->Register();
}
void MenuDisplayService::Resize() {
  constexpr float topArea = 2.85f;  // the room of the panels above the tiles
  const float top = MainSceneTopPanel::GetTopPositionWithAreaOffset() - topArea;
  Object().SetLocalPosition({0, top, 0});
  // A notch and the bar for gestures can leave so little room that the lowest tiles would lie on the play button.
  constexpr float tilesHeight = 11.4f, halfPlayButton = 1.2f;
  Object().SetLocalScale(std::min((top - HomePage::PlayButtonY() - halfPlayButton) / tilesHeight, 1.f));
}

void MenuDisplayService::TryGetLastShownEvents() {
  _isWaitingForBackendShownEventInfo = true;
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, GetLastShownEvents());
}
Routine MenuDisplayService::GetLastShownEvents() {
  while (!MainSceneStateService::Instance().HasEventListReceived()) co_await NextFrame();
  ShownEventCommandHelper::SendGetLastShownEventsCommand({this, [this] {
    _isWaitingForBackendShownEventInfo = false;
    InitializeDisplays();
  }});
}

// A feature may change while it makes its tile, and call this again. That leads to another round.
void MenuDisplayService::InitializeDisplays() {
  _mustSettleAgain = true;
  if (_isSettling) return;
  _isSettling = true;
  constexpr int mostRounds = 3;
  for (int round = 0; round < mostRounds && std::exchange(_mustSettleAgain, false); ++round)
    for (auto from = std::begin(Places); from != std::end(Places);) {
      const auto to =
          std::find_if(from, std::end(Places), [&](const auto& place) { return place.Block != from->Block; });
      Guarded("tiles of the home screen", [&] { SettleBlock({from, to}); });
      from = to;
    }
  _isSettling = false;
}
void MenuDisplayService::SettleBlock(std::span<const DisplayPlace> block) {
  std::vector<std::pair<int, IPrioritizableDisplayService*>> features;
  for (const DisplayPlace& place : block) {
    if (_displays.contains(place.Type)) return;
    if (const auto found = _services.find(place.Type); found != _services.end())
      features.emplace_back(place.Order, found->second.get());
  }
  for (const auto& [order, feature] : features)
    if (feature->IsOpenAndAvailable()) return feature->InitializeDisplay(order);

  if (_isWaitingForBackendShownEventInfo) return;
  for (const auto& [order, feature] : features)
    if (feature->CanBlockOthersInSamePlace()) return;
  for (const auto& [order, feature] : features)
    if (feature->IsReadyToOpenFirstTime()) return feature->TryInitializeDisplayFirstTime(order);
}

void MenuDisplayService::AddDisplay(DisplayType type, DisplayBase& display) {
  Assert(!_displays.contains(type), "a feature has two tiles");
  _displays[type] = &display;
  MainSceneActionService::Instance().OnDisplayInitialized(type, &display);
}
void MenuDisplayService::TryDeRegisterDisplay(DisplayType type) {
  const auto found = _displays.find(type);
  if (found == _displays.end()) return;
  if (const Ref<DisplayBase> display = found->second) display->Object().Destroy();
  _displays.erase(found);
  RepositionDisplays();
}

void MenuDisplayService::RepositionDisplays() {
  std::array<std::vector<DisplayBase*>, 3> columns;
  for (const auto& [type, display] : _displays)
    if (display && display->EligibleForActivation()) columns[size_t(display->Alignment())].push_back(display.Get());
  for (auto& column : columns) std::ranges::sort(column, {}, &DisplayBase::Order);

  const auto& [middle, left, right] = columns;
  for (size_t i = 0; i < middle.size(); ++i)
    middle[i]->Object().SetLocalPosition({0, FirstInMiddle - MiddleStep * float(i), 0});
  _displayContainer->SetLocalPosition({0, -MiddleStep * float(middle.size()), 0});
  for (const auto& [column, x] : {std::pair(&left, -SideX), std::pair(&right, SideX)})
    for (size_t i = 0; i < column->size(); ++i) {
      DisplayBase& display = *(*column)[i];
      if (i < PlacesAtSide) display.Object().SetLocalPosition({x, FirstAtSide - SideStep * float(i), 0});
      display.ShowFromReposition(i < PlacesAtSide);
    }
}

std::vector<Ref<DisplayBase>> MenuDisplayService::IdleDisplays() const {
  std::vector<Ref<DisplayBase>> displays;
  for (const DisplayPlace& place : Places)
    if (auto* display = FindDisplay(place.Type);
        display && place.MovesByItself && display->Active() && !dynamic_cast<PassiveDisplay*>(display))
      displays.push_back(display);
  return displays;
}
Routine MenuDisplayService::PlayIdleAnim() {
  std::vector<Ref<DisplayBase>> waiting;
  for (;;) {
    co_await Seconds(Random::Instance().Float(2.5f, 3.5f));
    if (waiting.empty()) waiting = IdleDisplays();
    if (waiting.empty()) continue;
    const auto next = waiting.begin() + Random::Instance().Int(0, int(waiting.size()));
    const Ref<DisplayBase> display = *next;
    waiting.erase(next);
    if (display && display->Active()) display->PlayIdleAnimation();
  }
}
}  // namespace game
