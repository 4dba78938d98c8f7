#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
// The maker's analytics library.
class AnalyticsLibrary : public Single<AnalyticsLibrary> {
 public:
  virtual ~AnalyticsLibrary() = default;

  using Text = std::optional<std::string>;
  struct Event {
    std::string Name{};
    std::optional<int> Level{}, Value{};
    Text Text1{}, Text2{}, Text3{}, Data{};  // the last is a JSON object
  };
  // May be called from any thread.
  virtual void SendEvent(Event event) = 0;

  virtual void StartSession(std::string address, std::string key) = 0;
  virtual void StopSession() = 0;

  // What the library knows of the player and his device.
  virtual void SetUserId(std::optional<int64_t> id) = 0;
  virtual void SendDeviceInfo(std::string json) = 0;
  // Forgets the events and the player. DeviceId and AnalyticsUserId are new from then on.
  virtual void ClearData() = 0;

  // Random ids, which are made when they are first asked for, and kept. If DeviceId changes, the game believes that it
  // was carried over to another phone.
  virtual std::string DeviceId() const = 0;
  virtual std::string AnalyticsUserId() const = 0;
  // The id by which advertisers recognise a phone comes later, by AdvertisingIdReceived. Some phones have none.
  virtual void RequestAdvertisingId() = 0;
  engine::Event<const std::string&> AdvertisingIdReceived;
};
}  // namespace engine
