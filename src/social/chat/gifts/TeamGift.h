#pragma once
#include <cstdint>
#include <vector>

#include "player/RewardData.h"
#include "player/ServerClaim.h"
#include "social/chat/ChatSender.h"

namespace game {
// A gift of a member for some of the others, because he has the season pass or has completed a collection.
struct TeamGiftData final : ChatSenderData {
  enum class Source { RivetPass, Collection };
  using ChatSenderData::ChatSenderData;

  Source From{};
  int SourceId = 0;       // of the pass or collection
  int Stage = 0;          // of the collection: 0, or 1 and above for the golden one
  int64_t Timestamp = 0;  // in milliseconds, by which the server knows a collection's gift
  RewardData Sent = {};
  bool IsRecipient = false;  // the player may take it
  std::vector<int64_t> Claimants = {};

  // The chat shows only the latest of the gifts with the same key.
  std::string EntryKey() const;
  bool IsClaimed() const;  // by the player
  bool CanClaim() const { return !Sender.IsPlayer && IsRecipient && !IsClaimed(); }
  // What the player would get now: cards only while he plays the collection.
  RewardData Reward() const;
  ServerClaim Claim() const;
};
}  // namespace game
