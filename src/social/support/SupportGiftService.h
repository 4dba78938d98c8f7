#pragma once
#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"
#include "player/RewardData.h"

namespace card::protobuf::messages {
class SupportGiftsMeta;
}

namespace game {
namespace pb = card::protobuf::messages;

// Gifts of our helpers, with a few words. The server keeps a gift until the player accepts it, and grants it only once.
// So the game stores which gift it has asked for: if the answer gets lost, GetSupportGift finds out that it was
// granted.
class SupportGiftService final : public Service<SupportGiftService, ServiceScopeType::UserDataScope> {
 public:
  // Asks the server for a gift when the home screen opens. When the player returns to the game, the question travels with
  // those of other features.
  void GetSupportGift();
  void AddQuestion(CommandList& commands);
  // `onEnded` hears whether the gift is the player's now. Returns false, and asks nobody, if the disk refuses to note
  // what the player accepts: the gift waits at the server.
  bool ClaimSupportGift(const pb::SupportGiftsMeta& gift, const Callback<bool>& onEnded);

  static std::vector<RewardData> GetRewards(const pb::SupportGiftsMeta& gift);
  // In the player's language.
  static std::string GetLocalizedDescription(const pb::SupportGiftsMeta& gift);

 private:
  void OnSupportGiftReceived(const pb::SupportGiftsMeta& gift);
  void GrantAccepted();

  bool _isClaiming = false;
};
}  // namespace game
