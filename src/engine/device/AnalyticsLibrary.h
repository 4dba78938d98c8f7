#pragma once
#include <cstdint>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"
#include "engine/device/Outbox.h"

namespace engine {
// The maker's analytics library. On a desktop it remembers the events, and sends them if it has an address.
class AnalyticsLibrary : public Single<AnalyticsLibrary> {
 public:
  using Text = std::optional<std::string>;
  struct Event {
    std::string Name{};
    std::optional<int> Level{}, Value{};
    Text Text1{}, Text2{}, Text3{}, Data{};  // the last is a JSON object
  };
  // May be called from any thread.
  void SendEvent(Event event);
  // In the order in which they were sent.
  std::vector<Event> Events() const;

  void StartSession(std::string address, std::string key);
  void StopSession() { _hasSession = false; }
  bool HasSession() const { return _hasSession; }

  // What the library knows of the player and his device.
  void SetUserId(std::optional<int64_t> id) { _userId = id; }
  std::optional<int64_t> UserId() const { return _userId; }
  void SendDeviceInfo(std::string json) { _deviceInfo = std::move(json); }
  const std::string& DeviceInfo() const { return _deviceInfo; }
  // Forgets the events and the player. DeviceId and AnalyticsUserId are new from then on.
  void ClearData();

  // Random ids, which are made when they are first asked for, and kept.
  std::string DeviceId() const;
  std::string AnalyticsUserId() const;
  // The id by which advertisers recognise a phone comes later, by AdvertisingIdReceived. By default a desktop has none.
  void RequestAdvertisingId();
  void SetAdvertisingId(std::string id) { _advertisingId = std::move(id); }
  engine::Event<const std::string&> AdvertisingIdReceived;

 private:
  mutable std::mutex _mutex;
  std::vector<Event> _events;
  bool _hasSession = false;
  std::optional<int64_t> _userId;
  std::string _deviceInfo, _advertisingId;
  Outbox _outbox;
};
}  // namespace engine
