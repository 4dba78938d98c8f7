#pragma once
#include <algorithm>

#include "events/EventLog.h"
#include "events/GameEventCallbackService.h"
#include "events/IEventService.h"
#include "events/rewards/RewardConditions.h"
#include "player/ControllerInjectorBase.h"

namespace game {
// Base of all live events. They are services that last as long as the game runs; docs/events.md shows a whole one. An
// event that overrides Initialize or Destroy also calls the base's.
template <class T>
class EventServiceBase : public ControllerInjectorBase<T, ServiceScopeType::ApplicationScope, ListenerPlace::Events>,
                         public IEventService {
 public:
  void Initialize() override {
    ControllerInjectorBase<T, ServiceScopeType::ApplicationScope, ListenerPlace::Events>::Initialize();
    GameEventCallbackService::Instance().Register(*this);
  }
  // Call when the event's state may have changed, as when its time has run out. What an event does then (join, ask the
  // server, tell whoever shows it) is done by the first GetState that finds the change.
  void Refresh() { static_cast<T&>(*this).GetState(); }
};

// Base of events that the server starts and ends. `Dao` is the table of their rows, `MetaTable` that of what the player
// has reached in them, and `Data` what their JSON says:
//   struct MarathonEventData {
//     explicit MarathonEventData(const std::string& json);  // never throws
//     bool IsUsable() const;                                // all that the event relies on is there
// An event that is not usable never becomes the current one, so that nobody has to check its data again. If rewards
// depend on what the player can see now (RewardConditions.h), `Data` has UpdateRewards(), which picks them anew.
template <class T, class Dao, class Data, class MetaTable = void>
class CatalogueEventServiceBase : public EventServiceBase<T> {
 public:
  using Row = typename Dao::Row;

  CatalogueEventServiceBase() {
    if constexpr (requires(Data& data) { data.UpdateRewards(); })
      _conditionsChanged = RewardConditions::Instance().Changed.Subscribe({this, [this] { UpdateRewards(); }});
  }

  // The event that is played now, or that still owes the player something; null without one. Ask each time, because
  // every catalogue brings new rows.
  Row CurrentEvent() const { return _currentEventId ? Dao::Instance().FindByPrimaryKey(_currentEventId) : nullptr; }
  int CurrentEventId() override {
    const Row event = CurrentEvent();
    return event ? event->Id : 0;
  }
  Data* CurrentEventData() const {
    const Row event = CurrentEvent();
    return event ? &event->Data.template As<Data>() : nullptr;
  }
  // What the player has reached in the current event; null until this device knows that he takes part.
  auto CurrentMeta() const {
    const Row event = CurrentEvent();
    return event ? MetaTable::Instance().GetMetaEntity(event->Id) : nullptr;
  }
  // Seconds until the current event ends: 0 without an event, negative after its end.
  int64_t RemainingTime() const {
    const Row event = CurrentEvent();
    return event ? event->FinishTime - TimeService::Instance().CurrentTimeInSeconds() : 0;
  }

  // A test of the server that governs this event has begun and may have changed its data, or has ended.
  void OnAbTestReceived() { OnCatalogueStored(true); }
  void OnAbTestTerminated() {}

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
  // Null for none. Events override it to do more when the current event changes.
  virtual void SetCurrentEvent(const Row& event) { _currentEventId = event && IsUsable(*event) ? event->Id : 0; }
  // The running event that ends last; null without one.
  static Row ActiveEvent() { return Dao::Instance().GetActiveEntry(); }
  // The running event, or null if the player has already joined it.
  static Row NewEvent() {
    const Row event = ActiveEvent();
    return event && !MetaTable::Instance().GetMetaEntity(event->Id) ? event : nullptr;
  }
  // The newest event that the player has joined; null without one. If the event itself is gone, its record is deleted,
  // and `warning` logged.
  static Row JoinedEvent(LogTag tag, std::string_view warning) {
    const auto meta = MetaTable::Instance().GetLatestJoinedEntry();
    const Row event = meta ? Dao::Instance().FindByPrimaryKey(meta->Id) : nullptr;
    if (meta && !event) {
      LogManager::LogWarning(tag, "{} Event id: {}", warning, meta->Id);
      MetaTable::Instance().RemoveEntry(meta->Id);
    }
    return event;
  }
  // Makes the event that the player has joined the current one, or a new event once that is over for him. False if the
  // current event keeps its place. `tag` and `warning` are those of JoinedEvent.
  bool TryChooseEvent(LogTag tag, std::string_view warning) {
    if (!IsFree()) return false;
    const int before = _currentEventId;
    if (const Row joined = JoinedEvent(tag, warning)) SetCurrentEvent(joined);
    if (IsFree()) SetCurrentEvent(NewEvent());
    if (!CurrentEvent())
      EventLog::NoActiveEvent(this->GetEventType());
    else if (_currentEventId != before)
      EventLog::CurrentEvent(this->GetEventType(), _currentEventId, bool(CurrentMeta()));
    return true;
  }
  // Whether another event may take the place of the current one. An event that the player has joined on another device
  // keeps its place even if he has not seen it here.
  bool IsFree() { return !CurrentMeta() || IsOverForPlayer(); }
  // Asked only when the player has joined the current event: whether there is nothing more for him to do or to get in
  // it.
  virtual bool IsOverForPlayer() { return false; }
  // Whether this record fits to the status of the answer that brought it: after Success the player takes part already,
  // after Joined he does not yet. The log says what is wrong.
  template <class Status, class Info>
  bool CanTakeRecord(Status status, const Info* info) {
    const bool isFullSync = status == Status::NeedEventFullSync, isJoined = bool(CurrentMeta());
    const int64_t eventId = info ? info->eventid() : 0;
    const bool isExpected = status == Status::Success ? isJoined : status != Status::Joined || !isJoined;
    if (isFullSync) EventLog::FullSync(this->GetEventType());
    if (isExpected && CanTakeRecordOf(eventId, isFullSync)) return true;
    const char* const occasion = isFullSync                   ? " in event full sync"
                                 : status == Status::NeedSync ? " in sync"
                                 : status == Status::Joined   ? " on join reply"
                                                              : "";
    EventLog::RefusedRecord(this->GetEventType(), {occasion, eventId}, CurrentEventId(), isJoined);
    return false;
  }
  // Whether the server's record of an event can be stored: that of the current event or, if the answer's status is
  // NeedEventFullSync (`isFullSync`), that of any event in the catalogue.
  bool CanTakeRecordOf(int64_t eventId, bool isFullSync) const {
    if (isFullSync) return eventId == int(eventId) && Dao::Instance().FindByPrimaryKey(int(eventId));
    const Row event = CurrentEvent();
    return event && event->Id == eventId;
  }

  // Called when the table holds a new catalogue: time to choose the current event. `isCurrentEventChanged`: the server
  // has changed the event that was current, so what is known of the player's progress may be wrong.
  virtual void OnCatalogueStored(bool isCurrentEventChanged) = 0;
  // Called when the player sees the current event for the first time: time to join it.
  virtual void OnCurrentEventShown() {}

 private:
  bool IsUsable(const BaseEventEntity& event) {
    if (event.Data.As<Data>().IsUsable()) return true;
    EventLog::UnusableData(this->GetEventType(), event);
    return false;
  }
  // Updates all events, because others may come next, or still owe a prize.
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
    if (isCurrentEventChanged) EventLog::ChangedEvent(this->GetEventType());
    Dao::Instance().InsertOrUpdateEntitiesWithoutSeenState(rows);
    ForgetPastEvents();
    OnCatalogueStored(isCurrentEventChanged);
  }
  // Deletes events that ended months ago, and what the player has reached in them. The last one that he joined stays,
  // because it may still owe him a prize.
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
