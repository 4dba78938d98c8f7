#include "events/GameEventCallbackService.h"

#include <eventVersionDatum.pb.h>

#include <algorithm>

#include "backend/HomeCommands.h"
#include "engine/core/TypeName.h"
#include "events/EventType.h"
#include "events/IEventService.h"
#include "protocol/Messages.h"

namespace game {
// The order in which the server is told of events. Types that are not set up are skipped.
static constexpr int VersionOrder[] = {EventType::DuckRace,     EventType::Marathon,    EventType::HelmetRush,
                                       EventType::TeamChest,    EventType::JetpackRide, EventType::SpaceTrip,
                                       EventType::RiriDuda,     EventType::TeamBattle,  EventType::MissionCenter,
                                       EventType::TreasureCave, EventType::Merge,       EventType::ItemHunt};

static const Listed<FocusInCommands> FocusIn{{FocusInCommands::Place::Events, [](CommandList& commands) {
  GameEventCallbackService::Instance().AddFocusInCommands(commands);
}}};

void GameEventCallbackService::Register(IEventService& event) {
  _events.push_back(&event);
}
void GameEventCallbackService::Deregister(IEventService& event) {
  std::erase(_events, &event);
}

IEventService* GameEventCallbackService::FindEvent(int eventType) const {
  const auto found = std::ranges::find(_events, eventType, &IEventService::GetEventType);
  return found == _events.end() ? nullptr : *found;
}
void GameEventCallbackService::SetEventTutorialAsShown(int eventType) {
  if (auto* event = FindEvent(eventType)) event->SetTutorialAsShown();
}
void GameEventCallbackService::AddFocusInCommands(CommandList& commands) {
  for (auto* event : _events) Guarded(TypeName(typeid(*event)), [&] { event->AddFocusInCommands(commands); });
}

std::vector<pb::EventVersionDatum> GameEventCallbackService::GetLatestVersionData() const {
  std::vector<pb::EventVersionDatum> versions;
  for (const int type : VersionOrder) {
    auto* event = FindEvent(type);
    const auto row = event && event->GetEventDao() ? event->GetEventDao()->GetActiveBaseEntry() : nullptr;
    if (!row) continue;
    auto& version = versions.emplace_back();
    version.set_id(row->Id);
    version.set_version(row->Version);
    version.set_type(type);
  }
  return versions;
}
}  // namespace game
