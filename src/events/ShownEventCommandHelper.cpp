#include "events/ShownEventCommandHelper.h"

#include <algorithm>

#include "backend/GameBackendService.h"
#include "backend/commands/ShownEventCommands.h"
#include "events/EventType.h"
#include "events/GameEventCallbackService.h"
#include "events/IEventService.h"

namespace game {
// The types for which the server remembers the event that was seen last. Types that are not set up are skipped.
static constexpr int ShownTypes[] = {
    EventType::DuckRace, EventType::HelmetRush, EventType::TeamChest,    EventType::JetpackRide, EventType::SpaceTrip,
    EventType::RiriDuda, EventType::TeamBattle, EventType::TreasureCave, EventType::Merge,       EventType::ItemHunt};

static void SetEventsShownStates(const GetLastShownEventsCommand::ShownEvents& shown) {
  for (const pb::LastShownEventMetaData& last : shown) {
    if (std::ranges::find(ShownTypes, last.type()) == std::end(ShownTypes)) continue;
    auto* event = GameEventCallbackService::Instance().FindEvent(last.type());
    const int current = event ? event->CurrentEventId() : 0;
    if (current == 0) continue;
    if (last.id() < current)
      event->SetEventIndicatorState(IndicatorState::NotShown);
    else
      event->TryChangeCurrentEventIndicatorStateToShown();
  }
}

void ShownEventCommandHelper::SendGetLastShownEventsCommand(Callback<> onSuccess, Callback<> onFail) {
  const auto take = [onSuccess](const auto& events) {
    SetEventsShownStates(events);
    onSuccess();
  };
  GameBackendService::Instance().Send(std::make_shared<GetLastShownEventsCommand>(
      GetLastShownEventsCommand::Success(&GameEventCallbackService::Instance(), take), std::move(onFail)));
}
void ShownEventCommandHelper::SendSetLastShownEvent(int eventType, int64_t eventId, Callback<> onSuccess,
                                                    Callback<> onNeedSync, Callback<> onFail) {
  GameBackendService::Instance().Send(std::make_shared<SetLastShownEventCommand>(
      eventType, eventId, std::move(onSuccess), std::move(onNeedSync), std::move(onFail)));
}
}  // namespace game
