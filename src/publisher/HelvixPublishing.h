#pragma once
#include <memory>
#include <optional>
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
class HelvixIdentityCalls;
class OsmirClient;
class Payload;
struct PublisherSettings;
struct TrackEvent;
enum class PublisherLogLevel;

// The publisher's kit. It starts once in a process, and then works until its end. Without an address in
// Settings/Publisher.json it does nothing.
class HelvixPublishing final : public Service<HelvixPublishing, ServiceScopeType::GeneralApplicationScope> {
 public:
  static constexpr auto PackageName = "com.helvix.publishing";

  HelvixPublishing();
  ~HelvixPublishing() override;
  void Destroy() override;

  void Start(bool isDebugMode, PublisherLogLevel logLevel);
  // Called in place of Start if the publisher shall hear nothing in this run: all events are dropped.
  void Stop();
  bool IsStarted() const { return _isStarted == true; }
  // Can be called at any time: events wait on the disk until the kit has started.
  void LogEvent(TrackEvent event);
  // For events that TrackEvents.h does not know. The publisher takes none yet, so they are only noted in the log.
  void LogEvent(const std::string& name, const Payload& data);
  // Adds this to all later events, or removes it if there is no value.
  void SetMetadata(const std::string& key, const std::optional<std::string>& value);
  // Drops the events that wait.
  void ForgetEvents();

  // Each is null if the settings name no address. Once the kit is stopped, there are no identities either.
  HelvixIdentityCalls* Identities();
  OsmirClient* Experiments();
  PublisherSettings* Config();

 private:
  struct Parts;
  Routine FollowRemoteConfig();
  Routine KeepTokenValid();

  std::unique_ptr<Parts> _parts;
  std::optional<bool> _isStarted;  // false: stopped
};
}  // namespace game
