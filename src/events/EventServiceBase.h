#pragma once
#include <algorithm>

#include "events/GameEventCallbackService.h"
#include "events/IEventService.h"
#include "events/rewards/RewardConditions.h"
#include "player/ControllerInjectorBase.h"

namespace game {
// Base of all live events. They are services that last as long as the game runs; docs/events.md shows a whole one.
// Whoever overrides Initialize or Destroy calls it as well.
template <class T>
class EventServiceBase : public ControllerInjectorBase<T, ServiceScopeType::ApplicationScope, ListenerPlace::Events>,
                         public IEventService {
 public:
  void Initialize() override {
    ControllerInjectorBase<T, ServiceScopeType::ApplicationScope, ListenerPlace::Events>::Initialize();
    GameEventCallbackService::Instance().Register(*this);
  }
};

// An event of the catalogue that cannot be played, and why nobody will see it.
void LogUnusableEvent(int eventType, const BaseEventEntity& event);

// Base of events that the server starts and ends. `Dao` is the table of their rows, `MetaTable` that of what the player
// has reached in them, and `Data` what their JSON says:
//   struct MarathonEventData {
//     explicit MarathonEventData(const std::string& json);  // never throws
//     bool IsUsable() const;                                // all that the event relies on is there
// An event that is not usable never becomes the current one, so that nobody has to check its data again. Where rewards
// depend on what the player can see now (RewardConditions.h), UpdateRewards() picks them anew.
template <class T, class Dao, class Data, class MetaTable = void>
class CatalogueEventServiceBase : public EventServiceBase<T> {
 public:
  using Row = typename Dao::Row;

  CatalogueEventServiceBase() {
    if constexpr (requires(Data& data) { data.UpdateRewards(); })
      _conditionsChanged = RewardConditions::Instance().Changed.Subscribe({this, [this] { UpdateRewards(); }});
  }

  // The one that is played, or that waits for something; null without one. Ask each time: every catalogue brings new
  // rows.
  Row CurrentEvent() const { return _currentEventId ? Dao::Instance().FindByPrimaryKey(_currentEventId) : nullptr; }
  int CurrentEventId() override {
    const Row event = CurrentEvent();
    return event ? event->Id : 0;
  }
  Data* CurrentEventData() const {
    const Row event = CurrentEvent();
    return event ? &event->Data.template As<Data>() : nullptr;
  }
  // What the player has reached in it. Null before the device knows that he takes part.
  auto CurrentMeta() const {
    const Row event = CurrentEvent();
    return event ? MetaTable::Instance().GetMetaEntity(event->Id) : nullptr;
  }
  // In seconds; 0 without an event, and negative after its end.
  int64_t RemainingTime() const {
    const Row event = CurrentEvent();
    return event ? event->FinishTime - TimeService::Instance().CurrentTimeInSeconds() : 0;
  }

  bool IsEligible() override { return bool(CurrentEvent()); }
  IEventDao* GetEventDao() override { return &Dao::Instance(); }
  bool IsEventShownAndLaterThan(int64_t time) override {
    const Row event = CurrentEvent();
    return event && event->SeenState != IndicatorState::NotShown && event->StartTime >= time;
  }
  void SetEventIndicatorState(IndicatorState state) override {
    if (CurrentEvent()) Dao::Instance().SetEventIndicatorState(_currentEventId, state);
  }
  void TryChangeCurrentEventIndicatorStateToShown() override {
    const Row event = CurrentEvent();
    if (!event || event->SeenState != IndicatorState::NotShown) return;
    SetEventIndicatorState(IndicatorState::Shown);
    OnCurrentEventShown();
  }

 protected:
  // Null for none. Whoever has more to take up with an event overrides it.
  virtual void SetCurrentEvent(const Row& event) { _currentEventId = event && IsUsable(*event) ? event->Id : 0; }
  // Of those that go on now, the one that ends last; null without one.
  static Row ActiveEvent() { return Dao::Instance().GetActiveEntry(); }
  // The same, unless the player has joined it before.
  static Row NewEvent() {
    const Row event = ActiveEvent();
    return event && !MetaTable::Instance().GetMetaEntity(event->Id) ? event : nullptr;
  }
  // The newest one that he has joined; null without one. A record whose event is gone is forgotten, with this warning.
  static Row JoinedEvent(LogTag tag, std::string_view warning) {
    const auto meta = MetaTable::Instance().GetLatestJoinedEntry();
    const Row event = meta ? Dao::Instance().FindByPrimaryKey(meta->Id) : nullptr;
    if (meta && !event) {
      LogManager::LogWarning(tag, "{} Event id: {}", warning, meta->Id);
      MetaTable::Instance().RemoveEntry(meta->Id);
    }
    return event;
  }
  // Takes the one that the player has joined, until it is over for him; else a new one. False where the current one
  // keeps its place. `tag` and `warning` as for JoinedEvent.
  bool TryChooseEvent(LogTag tag, std::string_view warning) {
    if (!IsFree()) return false;
    if (const Row joined = JoinedEvent(tag, warning)) SetCurrentEvent(joined);
    if (IsFree()) SetCurrentEvent(NewEvent());
    return true;
  }
  // Whether another event may take the place of the current one. One that the player has joined on another device is
  // his before he has seen it here.
  bool IsFree() { return !CurrentMeta() || IsOverForPlayer(); }
  // He has joined the current one: there is nothing more for him to do or to get in it.
  virtual bool IsOverForPlayer() { return false; }
  // Whether the server's record of that event can be taken: it is the current one, or, when the server corrects the
  // player's whole part in an event, any of the catalogue.
  bool CanTakeRecordOf(int64_t eventId, bool isFullSync) const {
    if (isFullSync) return eventId == int(eventId) && Dao::Instance().FindByPrimaryKey(int(eventId));
    const Row event = CurrentEvent();
    return event && event->Id == eventId;
  }

  // The table holds what the server has sent: time to look which event is the current one. `isCurrentEventChanged` says
  // that the server has changed the present one, so that what is known of the player's progress may be wrong.
  virtual void OnCatalogueStored(bool isCurrentEventChanged) = 0;
  // The player has seen it for the first time: time to join it.
  virtual void OnCurrentEventShown() {}

 private:
  bool IsUsable(const BaseEventEntity& event) {
    if (event.Data.As<Data>().IsUsable()) return true;
    LogUnusableEvent(this->GetEventType(), event);
    return false;
  }
  // Also those of events that come next, or that still have to pay.
  void UpdateRewards() {
    for (const Row& event : Dao::Instance().GetAllEntries()) event->Data.template As<Data>().UpdateRewards();
    if (CurrentEvent()) this->OnCurrentEventChanged();
  }
  void OnEventListReceived(const std::vector<CatalogueEvent>& events) final {
    typename Dao::Rows rows;
    for (const CatalogueEvent& event : events) {
      if (!IsUsable(event)) continue;
      const auto row = rows.emplace_back(std::make_shared<typename Dao::Entity>());
      static_cast<BaseEventEntity&>(*row) = event;
      if constexpr (requires { row->DlcKey; }) row->DlcKey = event.DlcKey;
    }
    const Row current = CurrentEvent();
    const bool isCurrentEventChanged = current && std::ranges::any_of(rows, [&](const Row& row) {
      return row->Id == current->Id && !row->Equals(*current);
    });
    Dao::Instance().InsertOrUpdateEntitiesWithoutSeenState(rows);
    ForgetPastEvents();
    OnCatalogueStored(isCurrentEventChanged);
  }
  // What ended months ago goes, with all that the player has reached in it. His last one may still have to pay him.
  void ForgetPastEvents() {
    constexpr int64_t keptSeconds = 90 * 24 * 3600;
    const int64_t latestEnd = TimeService::Instance().CurrentTimeInSeconds() - keptSeconds;
    int joined = 0;
    if constexpr (!std::is_void_v<MetaTable>)
      if (const auto meta = MetaTable::Instance().GetLatestJoinedEntry()) joined = meta->Id;
    for (const Row& event : Dao::Instance().GetAllEntries()) {
      if (event->FinishTime > latestEnd || event->Id == joined || event->Id == _currentEventId) continue;
      if constexpr (!std::is_void_v<MetaTable>) MetaTable::Instance().RemoveEntry(event->Id);
      Dao::Instance().DeleteEntity(event);
    }
  }

  int _currentEventId = 0;
  Subscription _conditionsChanged;
};
}  // namespace game
