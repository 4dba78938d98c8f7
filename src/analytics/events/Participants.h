#pragma once
#include "analytics/Payload.h"

namespace game {
// All participants of a challenge, in the form that analytics want. Made from any list of the server's records of them.
class Participants {
 public:
  template <class List>
  Participants(const List& participants) {
    for (const auto& participant : participants)
      _all.push_back(Payload().Add("id", participant.userid()).Add("isBot", participant.isbot()));
  }
  const std::vector<Payload>& All() const { return _all; }

 private:
  std::vector<Payload> _all;
};
}  // namespace game
