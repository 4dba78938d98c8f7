#pragma once
#include "publisher/HxisClient.h"

namespace game {
// Decides for whom the publisher's kit works. The newest call counts: an earlier one that is still on its way ends
// there.
class HelvixIdentityCalls : public RoutineOwner {
 public:
  HelvixIdentityCalls(HelvixIdentityStore& store, PublisherClient& client) : _store(store), _service(client) {}

  void SetAsAnonymous() { Begin(SetAnonymous()); }
  void SetWithNetworkUserId(int networkId, std::string userId) { Begin(SetNetworkUser(networkId, std::move(userId))); }
  // An account that the game has opened elsewhere, perhaps for a player whom the publisher knows by another number.
  void SetWithToken(std::string token, int64_t hxid = 0) { Begin(SetToken(std::move(token), hxid)); }
  void Reset();
  // Until then the player is somebody else.
  bool IsChanging() const { return _call.IsRunning(); }

  // The service has refused the token, or it runs out: the account gets another one.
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
