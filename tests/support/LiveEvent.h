#pragma once
#include <eventMetaData.pb.h>

#include "events/EventType.h"
#include "events/EventsDataService.h"
#include "events/GameEventCallbackService.h"
#include "events/IEventService.h"
#include "player/TimeService.h"

// A live event in any state, as if the server had sent it:
//   HeadlessGame game({.Level = 25});
//   LiveEvent{.Type = game::EventType::TeamChest, .Data = json}.Arrive();            // it is played
//   LiveEvent{.Type = ..., .Data = json, .IsShown = false}.Arrive();                 // nobody has seen it yet
//   LiveEvent{.Type = ..., .Data = json, .SecondsLeft = 30}.Arrive(); game.Run(31);  // it ends
// If the player is below the event's unlock level, its tile is locked.
struct LiveEvent {
  int Type;
  std::string Data = {};
  int Id = 41;
  int SecondsLeft = 7200;
  bool IsShown = true;      // the player has seen it before
  std::string DlcKey = {};  // names the content that is downloaded for the event
  int StartsIn = -60;       // seconds

  void Arrive() const {
    const int64_t now = game::TimeService::Instance().CurrentTimeInSeconds();
    game::EventsDataService::Catalogue catalogue;
    auto& event = *catalogue.Add();
    event.set_id(Id);
    event.set_type(Type);
    event.set_data(Data);
    event.set_dlckey(DlcKey);
    event.set_startdate(int(now + StartsIn));
    event.set_enddate(int(now + SecondsLeft));
    game::EventsDataService::Instance().OnEventDataListReceived(catalogue);
    auto* service = game::GameEventCallbackService::Instance().FindEvent(Type);
    if (!service || !IsShown) return;
    service->TryChangeCurrentEventIndicatorStateToShown();
    service->OnCurrentEventChanged();
  }
};
