#pragma once
#include <cstdint>

#include "foundation/containers/OrderedEvent.h"
#include "foundation/scopes/Service.h"

namespace card::protobuf::messages {
class LoginResponseMessage;
class PingResponseMessage;
class SyncFullResponseMessage;
}  // namespace card::protobuf::messages

namespace game {
namespace pb = card::protobuf::messages;

// The order in which features hear the answer to a ping.
namespace PingOrder {
enum {
  // PingArrived: these count even if a clock was moved.
  Analytics,
  Bans,

  // Pinged
  Updates,
  DailyBonus,
  TermsOfService,

  // PingStored
  Sharing,
  RemoteConfiguration,
  Age,
  Ads,
};
}  // namespace PingOrder

// The order in which features hear of a login.
namespace LoginOrder {
enum {
  AbTests,
  Profile,
  Analytics,
  Legal,
  Support,
  Sharing,
  Ads,

  WebStore,
  Scenes,
};
}  // namespace LoginOrder

// The order in which features hear of a full sync.
namespace SyncOrder {
enum {
  DailyBonus,
  GameLogic,  // IGameLogicListener::OnFullSync
  Attribution,
  Profile,
  Chat,
  Scenes,
};
}  // namespace SyncOrder

// Through these events features hear what the game server has said. When PingStored, LoggedIn or Synced is raised, what
// the answer says of the player is stored already. Features subscribe when they are initialized:
//   _pinged = ServerNews::Instance().Pinged.Subscribe({this, [this](auto& answer) { ... }}, PingOrder::DailyBonus);
class ServerNews final : public Service<ServerNews, ServiceScopeType::ApplicationScope> {
 public:
  ServerNews();

  // Raised for every answer to a ping, before its orders are carried out.
  OrderedEvent<const pb::PingResponseMessage&> PingArrived;
  // Not raised if a clock was moved.
  OrderedEvent<const pb::PingResponseMessage&> Pinged;
  // Raised for every answer, after the player's location is stored.
  OrderedEvent<const pb::PingResponseMessage&> PingStored;
  Event<> PingFailed;
  // A clock was moved, and the home screen is about to open anew with the server's state of the player.
  Event<> TimeHackSettled;

  // Raised when the data of the player who has logged in is open.
  struct Login {
    const pb::LoginResponseMessage& Answer;
    int64_t UserBefore;  // 0: a newcomer, whose progress becomes this player's unless HasPlayedHere
    bool HasPlayedHere;
  };
  OrderedEvent<const Login&> LoggedIn;

  // The server does not know the player any more, and a newcomer has taken his place. True if the player had an
  // account, with which he can sign in again.
  Event<bool> PlayerRefused;
  // Raised if the game is not offered in the player's country.
  Event<> CountryRestricted;

  struct FullSync {
    const pb::SyncFullResponseMessage& Answer;
    Callback<> OnScopeCreated;  // to be called when the new home screen is about to be built
  };
  OrderedEvent<const FullSync&> Synced;

 private:
  Subscription _gameLogic;
};
}  // namespace game
