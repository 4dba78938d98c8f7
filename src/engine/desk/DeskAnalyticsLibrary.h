#pragma once
#include <mutex>
#include <vector>

#include "engine/device/AnalyticsLibrary.h"
#include "engine/device/Outbox.h"

namespace engine {
// Remembers the events, and sends them if it has an address.
class DeskAnalyticsLibrary final : public AnalyticsLibrary {
 public:
  static DeskAnalyticsLibrary& Instance() { return dynamic_cast<DeskAnalyticsLibrary&>(AnalyticsLibrary::Instance()); }

  void SendEvent(Event event) override;
  // In the order in which they were sent.
  std::vector<Event> Events() const;

  void StartSession(std::string address, std::string key) override;
  void StopSession() override { _hasSession = false; }
  bool HasSession() const { return _hasSession; }

  void SetUserId(std::optional<int64_t> id) override { _userId = id; }
  std::optional<int64_t> UserId() const { return _userId; }
  void SendDeviceInfo(std::string json) override { _deviceInfo = std::move(json); }
  const std::string& DeviceInfo() const { return _deviceInfo; }
  void ClearData() override;

  std::string DeviceId() const override;
  std::string AnalyticsUserId() const override;
  void RequestAdvertisingId() override;
  // By default a desktop has none.
  void SetAdvertisingId(std::string id) { _advertisingId = std::move(id); }

 private:
  mutable std::mutex _mutex;
  std::vector<Event> _events;
  bool _hasSession = false;
  std::optional<int64_t> _userId;
  std::string _deviceInfo, _advertisingId;
  Outbox _outbox;
};
}  // namespace engine
