#pragma once
#include <memory>

#include "engine/device/AnalyticsLibrary.h"
#include "foundation/scopes/Service.h"

namespace game {
// Brings events to the analytics library, each once and in the order in which they happened. A worker talks to the
// library, which may take its time.
class AnalyticsEventSender final : public Service<AnalyticsEventSender, ServiceScopeType::GeneralApplicationScope> {
 public:
  AnalyticsEventSender();
  // The event waits until the library has a session.
  void SendEventThreaded(AnalyticsLibrary::Event event);
  void Start();
  // The library has all events when this returns. Later ones wait for the next start.
  void Stop();

 private:
  struct Queue;
  static void Consume(Queue& queue);
  void ConsumeOnWorker();

  const std::shared_ptr<Queue> _queue;  // shared with workers, which may outlive the service
};
}  // namespace game
