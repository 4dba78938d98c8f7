#pragma once
#include <memory>
#include <optional>
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
class HelvixIdentityCalls;
struct TrackEvent;
enum class PublisherLogLevel;

// The publisher's kit. It starts once in a process, and then works until its end. Without an address in
// Settings/Publisher.json it does nothing.
class HelvixPublishing final : public Service<HelvixPublishing, ServiceScopeType::GeneralApplicationScope> {
 public:
  static constexpr auto PackageName = "com.helvix.publishing", Version = "1.2.0";

  HelvixPublishing();
  ~HelvixPublishing() override;
  void Destroy() override;

  void Start(bool isDebugMode, PublisherLogLevel logLevel);
  bool IsStarted() const { return _isStarted; }
  // Can be called at any time: events wait on the disk until the kit has started.
  void LogEvent(TrackEvent event);
  // Adds this to all later events, or removes it if there is no value.
  void SetMetadata(const std::string& key, const std::optional<std::string>& value);
  // Drops the events that wait.
  void ForgetEvents();
  // Null without an address.
  HelvixIdentityCalls* Identities();

 private:
  struct Parts;
  Routine FollowRemoteConfig();
  Routine KeepTokenValid();

  std::unique_ptr<Parts> _parts;
  bool _isStarted = false;
};
}  // namespace game
