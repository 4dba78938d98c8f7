#pragma once
#include <cstdint>
#include <string_view>

#include "foundation/Namespace.h"

namespace game {
struct BaseEventEntity;

// What all live events write alike into the log, each under its own tag and name.
struct EventLog {
  // An event of the catalogue is left out because of its data.
  static void UnusableData(int eventType, const BaseEventEntity& event);
  // There is nothing to take part in.
  static void NoActiveEvent(int eventType);
  // This event is played from now on.
  static void CurrentEvent(int eventType, int eventId, bool isJoined);
  // The server has changed the event that is played now.
  static void ChangedEvent(int eventType);
  // Its tile appears on the home screen.
  static void Display(int eventType);

  // What has come from the server: the player's record, in an answer of some kind.
  struct Record {
    std::string_view Occasion;  // "", " on join reply", " in sync" or " in event full sync"
    int64_t EventId;            // 0 without a record
  };
  // The record was not taken: it is missing, or does not fit to what the game knows.
  static void RefusedRecord(int eventType, Record received, int currentEventId, bool isJoined);
  // The record replaces everything, whichever event is played now.
  static void FullSync(int eventType);
};
}  // namespace game
