#pragma once
#include <map>
#include <memory>
#include <string>

#include "foundation/scopes/Service.h"
#include "player/ServerClaim.h"

namespace game {
struct TeamGiftData;

// The gifts in the team's chat. The server counts who has taken which, and its answer may get lost, so this outlives
// the home screen and remembers what was asked for.
class TeamGiftService final : public Service<TeamGiftService, ServiceScopeType::ApplicationScope> {
 public:
  TeamGiftService();
  // For a new row, with which it goes again. Grants what the server says the player has taken, where he never heard so.
  void RegisterGiftRequestEntryData(const std::shared_ptr<TeamGiftData>& gift);
  int GetAvailableToClaimGiftCount() const;

  enum class Outcome {
    Claimed,  // and granted
    Gone,     // he has had it, or it is not for him
    NoAnswer  // he may try again, and gets it once
  };
  void ClaimGift(const std::shared_ptr<TeamGiftData>& gift, Callback<Outcome> onAnswer);

  // The player has got what a member's season pass gives to the team.
  struct PassGift {
    int64_t TeamId, GiverId;
    RewardData Reward;
  };
  Event<const PassGift&> OnPassGiftClaimed;

  static constexpr const char* ClaimReasonType = "TeamGift";

 private:
  void EndWish(int number, bool mayBeGranted);

  std::map<std::string, std::weak_ptr<TeamGiftData>> _gifts;  // by their keys
  std::map<int, ServerClaim> _wishes;                         // that are on their way
  int _lastWish = 0;
  Subscription _disconnected;
};
}  // namespace game
