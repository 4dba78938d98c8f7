#pragma once
#include <memory>

#include "engine/device/AnalyticsLibrary.h"
#include "foundation/scopes/Service.h"

namespace game {
// Brings events to the analytics library, each once and in the order in which they happened. The library may take its
// time: a worker talks to it.
class AnalyticsEventSender final : public Service<AnalyticsEventSender, ServiceScopeType::GeneralApplicationScope> {
 public:
  AnalyticsEventSender();
  // Waits until the library has a session.
  void SendEventThreaded(AnalyticsLibrary::Event event);
  void Start();
  // The library has all events when this returns. Later ones wait for the next start.
  void Stop();

 private:
  struct Queue;
  static void Consume(Queue& queue);
  void ConsumeOnWorker();

  const std::shared_ptr<Queue> _queue;  // a worker may still look into it when the service is gone
};
}  // namespace game
