#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "foundation/Namespace.h"

namespace game {
// The account by which the publisher's services know the player, and the token that opens it for some hours.
struct HelvixIdentity {
  struct Credentials {  // renew the token
    int64_t Id;
    std::string Secret;
    bool operator==(const Credentials&) const = default;
  };
  struct User {  // a player of the game, for whom the publisher has a number of its own
    int NetworkId;
    std::string NetworkUserId;
    int64_t MappedPlayerId;
    bool operator==(const User&) const = default;
  };

  int NetworkId = 0;
  std::string AppId;
  int64_t TokenPlayerId = 0;
  std::string Token;
  int64_t TokenExpiresAt = 0;  // milliseconds since 1970
  bool IsSdkManaged = false;   // the kit has made the account by itself
  std::optional<Credentials> InstallCredentials{};
  std::optional<User> NetworkUser{};

  int64_t PlayerId() const;
  // A token counts as expired some minutes before its end.
  bool IsTokenExpired() const { return ExpiresWithin(5 * 60); }
  bool ExpiresWithin(int64_t seconds) const;
  bool operator==(const HelvixIdentity&) const = default;
};

// Who plays, as far as the publisher is concerned. Accounts of the kit's own are kept for the next start, with their
// secrets sealed.
class HelvixIdentityStore {
 public:
  HelvixIdentityStore();

  const std::optional<HelvixIdentity>& Identity() const { return _identity; }
  // Without one the kit's own account is forgotten as well.
  void SetIdentity(std::optional<HelvixIdentity> identity);
  bool IsReady() const { return _identity && !_identity->IsTokenExpired(); }
  std::optional<int64_t> PlayerId() const { return _identity ? std::optional(_identity->PlayerId()) : std::nullopt; }

  // After this nobody shall wait for an identity, because the kit was stopped.
  void Stop() { _isStopped = true; }
  bool IsStopped() const { return _isStopped; }

  // The account that the kit has made by itself, without a player of the game.
  const std::optional<HelvixIdentity>& SdkManagedIdentity() const { return _sdkManagedIdentity; }
  void SetSdkManagedIdentity(std::optional<HelvixIdentity> identity);

  // Raised with the ids of the player before and the player now.
  Event<std::optional<int64_t>, std::optional<int64_t>> PlayerChanged;

 private:
  std::optional<HelvixIdentity> _identity, _sdkManagedIdentity;
  bool _isStopped = false;
};
}  // namespace game
