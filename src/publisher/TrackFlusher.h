#pragma once
#include <limits>
#include <map>

#include "publisher/EventStore.h"
#include "publisher/PublisherClient.h"

namespace game {
class HelvixIdentityCalls;

// Brings the events to the track service: batch after batch, each until it has arrived.
class TrackFlusher : public RoutineOwner {
 public:
  TrackFlusher(EventStore& store, PublisherClient& client, const PublisherSettings& settings,
               const HelvixIdentityStore& identities, HelvixIdentityCalls& calls, const AppLoadIds& loads);

  void Start();
  // Sends at once, also after a failure, because the game may end soon, has woken, or has a connection again.
  void FlushNow() { _isAskedFor |= _store.Count() > 0; }

  enum class Outcome { Delivered, Refused, Failed };
  // A refused batch is tried a few times only. Without an answer the status is 0.
  static Outcome OutcomeOf(int status);

 private:
  bool IsDue() const;
  Routine FlushWhenDue();
  Routine Flush();
  std::string Serialize(const EventStore::Batch& batch) const;
  void OnFailure(const EventStore::Batch& batch, int status);

  EventStore& _store;
  PublisherClient& _client;
  const PublisherSettings& _settings;
  const HelvixIdentityStore& _identities;
  HelvixIdentityCalls& _calls;
  const AppLoadIds& _loads;

  bool _isAskedFor = false;
  std::map<std::string, int64_t> _refusals;  // refusals in a row, for each batch
  int _failures = 0;                         // failures in a row, of any batch
  static constexpr double Never = -std::numeric_limits<double>::infinity();
  double _windowStart = Never;  // since when events are collected, in real seconds
  double _nextTry = Never;
  Subscription _added, _paused, _focusChanged;
};
}  // namespace game
