#include "social/chat/gifts/TeamGiftService.h"

#include <Socket/claimCollectionGiftResponse.pb.h>
#include <Socket/claimGiftResponse.pb.h>

#include "collection/sets/Celebrations.h"
#include "database/DatabaseHelperService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "player/UserService.h"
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

// A line that ends brings no answers any more.
TeamGiftService::TeamGiftService() {
  _disconnected = SocketService::Instance().OnTeamDisconnect.Subscribe({this, [this] {
    while (!_wishes.empty()) EndWish(_wishes.begin()->first, true);
  }});
}
void TeamGiftService::EndWish(int number, bool mayBeGranted) {
  if (const auto wish = _wishes.extract(number)) wish.mapped().OnEnded(mayBeGranted);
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
  const int wish = ++_lastWish;
  // Without a line the server hears nothing of the wish, and another phone may take the gift.
  if (SocketService::Instance().IsConnected()) {
    claim.Ask();
    DatabaseHelperService::SecureUserDatabase();  // the chat's line does not wait for the disk
    _wishes.emplace(wish, claim);
  }
  const auto finish = [this, gift, claim, wish, reward = gift->Reward(), onAnswer](const auto* answer) {
    constexpr int success = 0, alreadyClaimed = 1;
    if (!answer) {
      EndWish(wish, true);
      return onAnswer(Outcome::NoAnswer);
    }
    const int status = answer->status();
    // The answer to an earlier wish may have got lost after the server had marked the gift as taken.
    const bool isMine = status == success || (status == alreadyClaimed && !claim.IsFirstTry());
    EndWish(wish, isMine);
    if (status == success) claim.Note();  // the chat's history may have deleted the note
    const bool isGranted = isMine && Grant(claim, reward);
    if (isGranted && gift->From == TeamGiftData::Source::RivetPass)
      OnPassGiftClaimed({SocialService::Instance().TeamId(), gift->Sender.UserId, reward});
    if (status == success || status == alreadyClaimed) gift->Claimants.push_back(UserService::Instance().UserId());
    UpdateMark();
    onAnswer(isGranted ? Outcome::Claimed : Outcome::Gone);
    Celebrations::ShowPacksOf(ClaimReasonType);  // if no row has shown them
  };
  auto& socket = GameSocketService::Instance();
  if (gift->From == TeamGiftData::Source::RivetPass)
    socket.ClaimRivetPassGift(gift->Sender.UserId, {this, finish});
  else
    socket.ClaimCollectionGift(gift->Sender.UserId, gift->Timestamp, {this, finish});
}
}  // namespace game
