#pragma once
#include "foundation/containers/Listed.h"

namespace game {
// A thing of a live event that lies on top of a level's heap and flies to the event's counter when it is tapped. Each
// event lists its own, in its own source file, as Listed<EventItem>; they are made, pooled and counted from there.
struct EventItem {
  // Items take their places on the heap in this order. Blank lines keep changes of two events from conflicting.
  enum class Place {
    Marathon,

    TeamChest,

    TeamBattle,
  };

  Place At;
  int ItemType;
  const char* Template;         // carries a MatchItem; Items/EventMatchItem serves most of them
  int (*Count)();               // how many lie in a level that starts now; 0 unless the event is played
  int (*Gained)();              // how many the player has collected in this level
  void (*Collect)() = nullptr;  // the player has tapped one

  // Null for a type that no event has listed.
  static const EventItem* Find(int itemType) {
    const auto& all = Listed<EventItem>::All();
    const auto found = std::ranges::find(all, itemType, &EventItem::ItemType);
    return found == all.end() ? nullptr : &*found;
  }
};
}  // namespace game
