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

// Who hears the answer to a ping before whom. Each feature has a line of its own.
namespace PingOrder {
enum {
  // PingArrived: these count even where a clock was moved.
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

// Who hears of a login before whom.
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

// Who hears of a full sync before whom.
namespace SyncOrder {
enum {
  DailyBonus,
  GameLogic,  // IGameLogicListener::OnFullSync
  Attribution,
  Profile,
  Scenes,
};
}  // namespace SyncOrder

// What the game server has said reaches features through these events. When one runs, everything that belongs to the
// player's own data is stored already. Features subscribe when they are initialized:
//   _pinged = ServerNews::Instance().Pinged.Subscribe({this, [this](auto& answer) { ... }}, PingOrder::DailyBonus);
class ServerNews final : public Service<ServerNews, ServiceScopeType::ApplicationScope> {
 public:
  ServerNews();

  // Any answer to a ping, before its orders are carried out.
  OrderedEvent<const pb::PingResponseMessage&> PingArrived;
  // Not told where somebody has moved a clock.
  OrderedEvent<const pb::PingResponseMessage&> Pinged;
  // Any answer again, when the player's location is known.
  OrderedEvent<const pb::PingResponseMessage&> PingStored;
  Event<> PingFailed;
  // A moved clock has cost the lives, and the home screen opens anew with what the server knows.
  Event<> TimeHackSettled;

  // The data of the player who has logged in is open.
  struct Login {
    const pb::LoginResponseMessage& Answer;
    int64_t UserBefore;  // 0: a newcomer, whose progress goes on as this player's unless he has played here before
    bool HasPlayedHere;
  };
  OrderedEvent<const Login&> LoggedIn;

  // The server does not know the player any more: a newcomer has taken his place. True where he had an account, with
  // which he can sign in again.
  Event<bool> PlayerRefused;
  // The game is not offered where the player is.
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
