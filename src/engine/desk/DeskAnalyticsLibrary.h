#pragma once
#include <mutex>
#include <vector>

#include "engine/desk/Outbox.h"
#include "engine/device/AnalyticsLibrary.h"

namespace engine {
// Remembers the events, and sends them if it has an address.
class DeskAnalyticsLibrary final : public AnalyticsLibrary {
 public:
  static DeskAnalyticsLibrary& Instance() { return dynamic_cast<DeskAnalyticsLibrary&>(AnalyticsLibrary::Instance()); }

  void SendEvent(Event event) override;
  // In the order in which they were sent.
  std::vector<Event> Events() const;

  void StartSession(std::string address, std::string key) override;
  void StopSession() override {}

  void SetUserId(std::optional<int64_t> /*id*/) override {}
  void SendDeviceInfo(std::string /*json*/) override {}
  void ClearData() override;

  std::string DeviceId() const override;
  std::string AnalyticsUserId() const override;
  void RequestAdvertisingId() override;
  // By default a desktop has none.
  void SetAdvertisingId(std::string id) { _advertisingId = std::move(id); }

 private:
  mutable std::mutex _mutex;
  std::vector<Event> _events;
  std::string _advertisingId;
  Outbox _outbox;
};
}  // namespace engine
