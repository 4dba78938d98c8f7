#pragma once
#include <map>
#include <memory>
#include <string>

#include "foundation/scopes/Service.h"
#include "player/ServerClaim.h"

namespace game {
struct TeamGiftData;

// The gifts in the team's chat. The server remembers who has claimed which, and its answer may get lost. So this
// service outlives the home screen, and remembers what was asked for.
class TeamGiftService final : public Service<TeamGiftService, ServiceScopeType::ApplicationScope> {
 public:
  TeamGiftService();
  // Called for each new row; the service forgets the gift together with its row. If the player has claimed the gift
  // before, and the server's answer got lost, it is granted now.
  void RegisterGiftRequestEntryData(const std::shared_ptr<TeamGiftData>& gift);
  int GetAvailableToClaimGiftCount() const;

  enum class Outcome {
    Claimed,  // and granted
    Gone,     // the player has had it, or it is not for him
    NoAnswer  // the player may try again, and gets it only once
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
  std::map<int, ServerClaim> _wishes;                         // that wait for an answer
  int _lastWish = 0;
  Subscription _disconnected;
};
}  // namespace game
