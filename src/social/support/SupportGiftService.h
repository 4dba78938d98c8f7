#pragma once
#include "foundation/scopes/Service.h"
#include "player/RewardData.h"
#include "system/FocusService.h"

namespace card::protobuf::messages {
class SupportGiftsMeta;
}

namespace game {
namespace pb = card::protobuf::messages;

// Gifts of our helpers, with a few words. The server keeps one until the player takes it, and gives it once. So the game
// stores what it has asked for: where the answer gets lost, the next question tells that the gift is his.
class SupportGiftService final : public Service<SupportGiftService, ServiceScopeType::UserDataScope> {
 public:
  void Initialize();
  // At home, and whenever the player comes back.
  void GetSupportGift();
  // `onEnded` hears whether the gift is the player's now.
  void ClaimSupportGift(const pb::SupportGiftsMeta& gift, const Callback<bool>& onEnded);

  static std::vector<RewardData> GetRewards(const pb::SupportGiftsMeta& gift);
  // In the player's language.
  static std::string GetLocalizedDescription(const pb::SupportGiftsMeta& gift);

 private:
  void OnSupportGiftReceived(const pb::SupportGiftsMeta& gift);
  void GrantAccepted();

  bool _isClaiming = false;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
