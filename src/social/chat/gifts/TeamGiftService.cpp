#include "social/chat/gifts/TeamGiftService.h"

#include <Socket/claimCollectionGiftResponse.pb.h>
#include <Socket/claimGiftResponse.pb.h>

#include "collection/sets/Celebrations.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "player/UserService.h"
#include "shop/pass/RivetPassAnalytics.h"
#include "social/chat/gifts/TeamGift.h"
#include "social/chat/socket/GameSocketService.h"
#include "social/chat/socket/SocketService.h"
#include "social/teams/SocialService.h"

namespace game {
static void UpdateMark() {
  if (auto* home = MainSceneUI::Find()) home->BottomPanel().UpdateMarks();
}
static bool Grant(const ServerClaim& claim, const RewardData& reward) {
  return claim.TryGrant({&reward, 1}, [] {}, {.Reason = ClaimReason{TeamGiftService::ClaimReasonType}});
}

void TeamGiftService::RegisterGiftRequestEntryData(const std::shared_ptr<TeamGiftData>& gift) {
  auto& known = _gifts[gift->EntryKey()];
  if (const auto older = std::exchange(known, gift).lock()) older->DestroyData();
  if (gift->IsClaimed() && Grant(gift->Claim(), gift->Reward())) Celebrations::ShowPacksOf(ClaimReasonType);
  UpdateMark();
}
int TeamGiftService::GetAvailableToClaimGiftCount() const {
  return int(std::ranges::count_if(_gifts, [](const auto& known) {
    const auto gift = known.second.lock();
    return gift && gift->CanClaim();
  }));
}

void TeamGiftService::ClaimGift(const std::shared_ptr<TeamGiftData>& gift, Callback<Outcome> onAnswer) {
  const ServerClaim claim = gift->Claim();
  // An answer to an earlier wish may have got lost after the server had marked the gift as taken.
  const bool isAskedAgain = claim.IsNoted();
  // Without a line the server hears nothing of the wish, and another phone may take the gift.
  if (SocketService::Instance().IsConnected()) claim.Note();
  const auto finish = [gift, claim, isAskedAgain, reward = gift->Reward(), onAnswer](const auto* answer) {
    constexpr int success = 0, alreadyClaimed = 1;
    if (!answer) return onAnswer(Outcome::NoAnswer);
    const int status = answer->status();
    const bool isMine = status == success || (status == alreadyClaimed && isAskedAgain);
    if (!isMine) claim.Forget();
    const bool isGranted = isMine && Grant(claim, reward);
    if (isGranted && gift->From == TeamGiftData::Source::RivetPass)
      GameAnalytics::SendRivetPassGiftClaimData(GetRivetPassInfo(), SocialService::Instance().TeamId(),
                                                gift->Sender.UserId, {&reward, 1});
    if (status == success || status == alreadyClaimed) gift->Claimants.push_back(UserService::Instance().UserId());
    UpdateMark();
    onAnswer(isGranted ? Outcome::Claimed : Outcome::Gone);
    Celebrations::ShowPacksOf(ClaimReasonType);  // where no row has
  };
  auto& socket = GameSocketService::Instance();
  if (gift->From == TeamGiftData::Source::RivetPass)
    socket.ClaimRivetPassGift(gift->Sender.UserId, {this, finish});
  else
    socket.ClaimCollectionGift(gift->Sender.UserId, gift->Timestamp, {this, finish});
}
}  // namespace game
