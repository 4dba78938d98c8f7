/*
 * Sends the stored events to the track service in batches, from one routine that looks each frame
 * whether a batch is due and runs a flush to its end before it looks again. The subscriptions and
 * FlushNow send nothing themselves: they move the collecting window or set _isAskedFor, and the
 * routine acts on that. A batch leaves the store after delivery, or after too many refusals; other
 * failures only delay the next attempt.
 */
#include "publisher/TrackFlusher.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/device/Device.h"
#include "foundation/texts/TextParts.h"
#include "publisher/AppLoadIds.h"
#include "publisher/HelvixIdentityCalls.h"
#include "publisher/PublisherLog.h"

namespace game {
static double Now() {
  return Clock::Instance().RealTime();
}

// Only references are kept, so all six arguments must outlive the flusher.
TrackFlusher::TrackFlusher(EventStore& store, PublisherClient& client, const PublisherSettings& settings,
                           const HelvixIdentityStore& identities, HelvixIdentityCalls& calls, const AppLoadIds& loads)
    : _store(store), _client(client), _settings(settings), _identities(identities), _calls(calls), _loads(loads) {}

// Call it once: a second call would start a second loop beside the first.
void TrackFlusher::Start() {
  // The first event after a quiet time waits for others.
  _added = _store.Added.Subscribe({this, [this] {
    // With an interval of 30 seconds, an event 40 seconds after the last window began opens a new
    // window, while one after 10 seconds joins the running one. The initial value of minus
    // infinity lets the very first event open a window.
    if (Now() - _windowStart > double(_settings.MaxFlushingInterval)) _windowStart = Now();
  }});
  // Pausing and resuming both ask for a flush; of the focus, only its loss does.
  _paused = Engine::Instance().Paused.Subscribe({this, [this](bool) { FlushNow(); }});
  _focusChanged = Device::Instance().FocusChanged.Subscribe({this, [this](bool isFocused) {
    if (!isFocused) FlushNow();
  }});
  Routines::Instance().Start(FlushWhenDue());
}

bool TrackFlusher::IsDue() const {
  // This holds for an asked-for flush too. _isAskedFor stays set meanwhile, so that flush follows
  // as soon as these conditions allow it.
  if (_settings.EnableSdk != true || _store.Count() == 0 || !_identities.IsReady() || _calls.IsChanging()) return false;
  const bool areEnough = int64_t(_store.Count()) >= _settings.MaxBatchSize ||
                         Now() - _windowStart >= double(_settings.MaxFlushingInterval);
  // A request passes over batch size, window and _nextTry. Without one, even a full batch waits
  // until _nextTry after a failure.
  return _isAskedFor || (areEnough && Now() >= _nextTry);
}

Routine TrackFlusher::FlushWhenDue() {
  while (true) {
    while (!IsDue()) co_await NextFrame();
    // Asking the device for its network takes too long to be done in each frame.
    if (Device::Instance().Network() == Reachability::None)
      co_await RealSeconds(1);
    else
      co_await Flush();
  }
}

Routine TrackFlusher::Flush() {
  _windowStart = Now();
  // A rate of 0.25 is compared as 250 with a number drawn by Int(0, 1000). Rates close to 1 or 0
  // are decided without drawing, and DebugMode lets everything through.
  const EventStore::Batch batch = _store.NextBatch(size_t(_settings.MaxBatchSize), [this](const TrackEvent& event) {
    const double rate = _settings.SamplingRateOf(event);
    constexpr int steps = 1000;
    return _settings.DebugMode || rate >= 0.9999 ||
           (rate > 0.0001 && Random::Instance().Int(0, steps) <= int(std::nearbyint(rate * steps)));
  });
  if (batch.Events.empty()) co_return;
  const StepwiseResult<PublisherClient::Answer> answer;
  co_await _client.Send("POST", "track/events", Serialize(batch), double(_settings.ServiceTimeout), answer);
  const int status = answer.Result().Status;
  if (OutcomeOf(status) != Outcome::Delivered) co_return OnFailure(batch, status);
  // Removed only after the answer, so a failed request loses no events.
  _store.Remove(batch);
  _failures = 0;
  _refusals.erase(batch.Id);
  // An asked-for flush goes on until the store is empty: with batches of 50 and nothing sampled
  // out, 120 events leave as 50, 50 and 20.
  _isAskedFor &= _store.Count() > 0;
}

TrackFlusher::Outcome TrackFlusher::OutcomeOf(int status) {
  // Nobody has taken the events where the service has moved.
  constexpr int redirects[] = {301, 302, 303, 307, 308};
  if (std::ranges::find(redirects, status) != std::end(redirects)) return Outcome::Failed;
  // These are tried again without a limit, as they say nothing against the batch itself. Another
  // status from 400 on, such as 400, counts as refused.
  if (status == 0 || status == 401 || status == 403 || status >= 500) return Outcome::Failed;
  return status >= 400 ? Outcome::Refused : Outcome::Delivered;
}

void TrackFlusher::OnFailure(const EventStore::Batch& batch, int status) {
  // Otherwise IsDue would pass over _nextTry and the loop would try again at once.
  _isAskedFor = false;
  constexpr double longestWait = 600;
  constexpr int mostDoublings = 10, tokenIsRefused = 401;
  // An interval of 30 seconds gives waits of 30, 60, 120, 240 and 480 seconds, then 600. Limiting
  // the doublings to 10 keeps the shift from overflowing.
  _nextTry = Now() +
             std::min(double(_settings.MaxFlushingInterval) * (1 << std::min(_failures++, mostDoublings)), longestWait);
  if (status == tokenIsRefused) _calls.RenewToken();
  _store.PutLast(batch);
  if (OutcomeOf(status) == Outcome::Failed) {
    // A failure breaks the row: after two refusals and a 503, the next refusal counts as the
    // first.
    _refusals.erase(batch.Id);
    return;
  }
  // With MaxFlushingRetries at 3, two refusals return here and the third drops the batch.
  if (++_refusals[batch.Id] < _settings.MaxFlushingRetries) return;
  PublisherLog::Write(PublisherLogLevel::Warning,
                      fmt::format("Dropping {} events as they couldn't be flushed after {} retries.",
                                  batch.Events.size(), int64_t(_settings.MaxFlushingRetries)));
  _store.Remove(batch);
  _refusals.erase(batch.Id);
}

// An event that only has a name, perhaps "shop.opened". Its data stay apart, since nobody knows their keys.
static Payload DescribeCustom(const TrackEvent& event) {
  // "shop.opened" gives the namespace "shop" and the name "opened". Names with one part or more
  // than two, such as "a.b.c", stay whole and get no namespace.
  const auto parts = Split(event.Name, ".");
  const bool hasSpace = parts.size() == 2;
  return Payload()
      .Add("eventNamespace", hasSpace ? std::optional(parts[0]) : std::nullopt)
      .Add("eventName", hasSpace ? parts[1] : event.Name)
      .Add("eventData", Payload::FromText(event.Data));
}

// What is the same for the whole request is not said again in its records.
std::string TrackFlusher::Serialize(const EventStore::Batch& batch) const {
  const int64_t load = _loads.CurrentId();
  const auto player = _identities.PlayerId();
  std::vector<Payload> records;
  for (const auto& event : batch.Events) {
    Payload record;
    record.Add("clientDeviceTs", event->Time);
    if (event->IsStructured)
      record.Add("hxtrackEvent", event->Name);
    else
      record.Append(DescribeCustom(*event));
    if (event->AppLoadId && event->AppLoadId != load) record.Add("appLoadId", *event->AppLoadId);
    if (event->PlayerId && event->PlayerId != player) record.Add("playerId", *event->PlayerId);
    // Structured data go straight into the record, beside its other keys; those of a custom event
    // are nested under "eventData".
    if (event->IsStructured) record.Append(Payload::FromText(event->Data));
    records.push_back(std::move(record));
  }
  return Payload()
      .Add("clientId", _client.ClientId())
      .Add("playerId", player)
      .Add("appLoadId", load)
      .Add("batches", std::vector{Payload().Add("batchUuid", batch.Id).Add("records", records)})
      .Text();
}
}  // namespace game
