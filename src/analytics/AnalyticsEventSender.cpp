/*
 * Puts events into a queue that at most one worker at a time is asked to empty. Adding an event or
 * starting asks for a worker if there is none; stopping empties the queue on the calling thread.
 * Two locks share the work: one guards the queue for moments, the other is held for a whole
 * delivery and keeps the order.
 */
#include "analytics/AnalyticsEventSender.h"

#include <deque>
#include <mutex>

#include "engine/files/Workers.h"
#include "foundation/logging/LogManager.h"

namespace game {
struct AnalyticsEventSender::Queue {
  AnalyticsLibrary* Library = AnalyticsLibrary::Find();
  std::mutex Delivery;  // held while events are handed to the library, so that none overtakes another

  std::mutex Mutex;  // guards the members below
  std::deque<AnalyticsLibrary::Event> Waiting;
  bool IsActive = false;
  bool HasWorker = false;
};

AnalyticsEventSender::AnalyticsEventSender() : _queue(std::make_shared<Queue>()) {}

void AnalyticsEventSender::SendEventThreaded(AnalyticsLibrary::Event event) {
  {
    const std::lock_guard lock(_queue->Mutex);
    _queue->Waiting.push_back(std::move(event));
  }
  ConsumeOnWorker();
}
void AnalyticsEventSender::ConsumeOnWorker() {
  {
    const std::lock_guard lock(_queue->Mutex);
    // The exchange must stay last: if it ran while inactive or empty, the flag would claim a
    // worker that was never started.
    if (!_queue->IsActive || _queue->Waiting.empty() || std::exchange(_queue->HasWorker, true)) return;
  }
  // Captures the shared queue and not `this`, since the service may be gone when the worker runs.
  Workers::Instance().Run([queue = _queue] { Consume(*queue); });
}

void AnalyticsEventSender::Consume(Queue& queue) {
  // This lock is taken before the queue's own. Taking them the other way round elsewhere could
  // make two threads wait for each other forever.
  const std::lock_guard delivery(queue.Delivery);
  for (;;) {
    AnalyticsLibrary::Event event;
    {
      const std::lock_guard lock(queue.Mutex);
      if (!queue.IsActive || queue.Waiting.empty()) {
        // Cleared under the same lock that found nothing to do, so an event added a moment later
        // finds no worker and asks for a new one.
        queue.HasWorker = false;
        return;
      }
      event = std::move(queue.Waiting.front());
      queue.Waiting.pop_front();
    }
    LogManager::LogInfo(LogTag::Analytics, "Evt send {}", event.Name);
    Guarded("analytics library", [&] { queue.Library->SendEvent(std::move(event)); });
  }
}

void AnalyticsEventSender::Start() {
  {
    const std::lock_guard lock(_queue->Mutex);
    _queue->IsActive = true;
  }
  ConsumeOnWorker();
}
void AnalyticsEventSender::Stop() {
  // Waits for a delivery under way, then hands over the rest. It must run before the flag is
  // cleared, because Consume returns at once when inactive.
  Consume(*_queue);
  const std::lock_guard lock(_queue->Mutex);
  _queue->IsActive = false;
}
}  // namespace game
