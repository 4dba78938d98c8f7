#pragma once
#include "publisher/HxisClient.h"

namespace game {
// Decides for whom the publisher's kit works. The newest call counts, and stops an earlier one that still runs.
class HelvixIdentityCalls : public RoutineOwner {
 public:
  HelvixIdentityCalls(HelvixIdentityStore& store, PublisherClient& client) : _store(store), _service(client) {}

  void SetAsAnonymous() { Begin(SetAnonymous()); }
  void SetWithNetworkUserId(int networkId, std::string userId) { Begin(SetNetworkUser(networkId, std::move(userId))); }
  // An account that the game has opened elsewhere, perhaps for a player whom the publisher knows by another number.
  void SetWithToken(std::string token, int64_t hxid = 0) { Begin(SetToken(std::move(token), hxid)); }
  void Reset();
  // While this is true, the publisher still takes the player for the one before him.
  bool IsChanging() const { return _call.IsRunning(); }

  // Gets another token for the account, because the service has refused the old one or it expires.
  void RenewToken();

 private:
  void Begin(Routine call);
  Routine SetAnonymous();
  Routine SetNetworkUser(int networkId, std::string userId);
  Routine SetToken(std::string token, int64_t hxid);
  Routine HaveAccount();
  Routine CreateAccount();
  Routine Renew(HelvixIdentity account);

  HelvixIdentityStore& _store;
  HxisClient _service;
  RoutineHandle _call, _creation, _renewal;
};
}  // namespace game
