#include "social/support/SupportGiftService.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/CollectionCardReceivedDialog.h"
#include "database/StoredMessage.h"
#include "database/UserProperty.h"
#include "engine/texts/Texts.h"
#include "foundation/data/ServerJson.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "modes/merge/MergeEventService.h"
#include "player/InboxService.h"
#include "player/InventoryTypeUtil.h"
#include "player/LifeService.h"
#include "player/RewardUtils.h"
#include "social/profile/ProfileItemData.h"
#include "social/profile/ProfileService.h"
#include "social/support/SupportGiftCommands.h"
#include "social/support/SupportGiftDialog.h"

namespace game {
namespace {
// The gift for which the server was asked, until the player has it.
constexpr UserProperty<std::string> Accepted{"accepted_support_gift"};
constexpr auto Claim = "SupportGiftClaim";

// Without the cards of another season, which are worth nothing any more.
std::vector<ReceivedCard> GetCards(const pb::SupportGiftsMeta& gift) {
  std::vector<ReceivedCard> cards;
  if (gift.cardscollectionid() != 0 && gift.cardscollectionid() == CollectionService::Instance().CurrentCollectionId())
    for (const auto& card : gift.cards())
      cards.insert(cards.end(), size_t(std::clamp(card.quantity(), 0, 100)), {.CardId = card.itemid()});
  return cards;
}
// A gift with cards waits until the season's cards are loaded, and the server has said what the album holds.
bool CanBeGranted(const pb::SupportGiftsMeta& gift) {
  const auto& season = CollectionService::Instance();
  return GetCards(gift).empty() ||
         (CollectionCardService::IsInitialized() && season.CurrentPrestige() >= 0 && !season.IsSettling());
}
void SendData(const char* reason, const std::vector<RewardData>& rewards) {
  GameAnalytics::Send({.Name = "SupportGift",
                       .Level = {},
                       .Text1 = reason,
                       .Data = JsonBaseWithLevelInfoData().Add("rewards", RewardsForAnalytics(rewards))});
}
void ShowRewards(const std::vector<RewardData>& rewards, const CollectionTradeService::Claimed& cards) {
  const Callback<> showCards{&CollectionService::Instance(), [cards] { CollectionCardReceivedDialog::Open(cards); }};
  if (rewards.empty()) return showCards();
  GenericRewardFlowController::Start(
      "Dialogs/Support/SupportGiftClaimDialog",
      {.Rewards = rewards, .Claim = Claim, .OnClaimed = showCards, .ShouldAddDelayedRewards = true});
}
}  // namespace

static const Listed<FocusInCommands> Gift{{FocusInCommands::Place::Support, [](CommandList& commands) {
  SupportGiftService::Instance().AddQuestion(commands);
}}};

std::vector<RewardData> SupportGiftService::GetRewards(const pb::SupportGiftsMeta& gift) {
  using enum InventoryType;
  std::vector<RewardData> rewards{{Life, std::min(gift.life(), LifeService::MaxLifeAmount())},
                                  {Coin, gift.coin()},
                                  {TimeBooster, gift.timeprelevelbooster()},
                                  {LightningBooster, gift.lightningprelevelbooster()},
                                  {MagnetBooster, gift.magnetbooster()},
                                  {UndoBooster, gift.undobooster()},
                                  {ShuffleBooster, gift.shufflebooster()},
                                  {FreezeBooster, gift.freezebooster()},
                                  {UnlimitedTimeBooster, gift.unlimitedtimeprelevelbooster()},
                                  {UnlimitedLightningBooster, gift.unlimitedlightningprelevelbooster()},
                                  {UnlimitedLife, gift.unlimitedlife()}};
  using enum CollectionState;
  const auto& season = CollectionService::Instance();
  const CollectionState state = season.State();
  // Packs are owed until the album is known and loaded.
  const bool takesPacks = state == Playing || state == WaitingForJoin || state == WaitingForDLC;
  if (gift.packscollectionid() == season.CurrentCollectionId() && takesPacks)
    for (const auto& pack : gift.packs())
      if (InventoryTypeUtil::IsPackOrWildcard(InventoryType(pack.itemid())))
        rewards.push_back({InventoryType(pack.itemid()), pack.quantity()});
  if (gift.energymergeid() != 0 && gift.energymergeid() == MergeEventService::Instance().CurrentEventId())
    rewards.push_back({MergeEnergy, gift.energy()});
  std::erase_if(rewards, [](const RewardData& reward) { return reward.IsNothing(); });
  return rewards;
}
std::string SupportGiftService::GetLocalizedDescription(const pb::SupportGiftsMeta& gift) {
  const auto& languages = Texts::Instance();
  const std::string language = languages.ToLower(NamesOf(languages.Current()).Name);
  const std::string text = ServerJson::Parse(gift.infotextjson())[language].Text();
  return text.empty() ? FastLocalize::Get("enjoy_support_reward") : text;
}

void SupportGiftService::GetSupportGift() {
  CommandList question;
  AddQuestion(question);
  if (!question.empty()) GameBackendService::Instance().Send(std::move(question));
}
void SupportGiftService::AddQuestion(CommandList& commands) {
  if (_isClaiming) return;
  commands.push_back(std::make_shared<GetSupportGiftCommand>(
      Callback<const pb::SupportGiftsMeta&>{this,
                                            [this](const pb::SupportGiftsMeta& gift) { OnSupportGiftReceived(gift); }},
      Callback<>{this, [this] {
    if (!_isClaiming) GrantAccepted();
  }}));
}
void SupportGiftService::OnSupportGiftReceived(const pb::SupportGiftsMeta& gift) {
  if (_isClaiming) return;
  // Only one gift is kept until it can be granted. The next one waits at the server.
  if (const auto kept = FromStoredText<pb::SupportGiftsMeta>(Accepted()); kept && !CanBeGranted(*kept)) return;
  if (Accepted() != ToStoredText(gift)) GrantAccepted();
  const auto rewards = GetRewards(gift);
  const bool isEmpty = rewards.empty() && GetCards(gift).empty() && gift.avatarid() <= 0 && gift.badgeid() <= 0;
  if (isEmpty || !CanBeGranted(gift)) return;
  DialogFlowTask::Register(MainSceneFlowTaskOrder::SupportGiftClaim, [gift] { SupportGiftDialog::Open(gift); });
  SendData("pending", rewards);
}

bool SupportGiftService::ClaimSupportGift(const pb::SupportGiftsMeta& gift, const Callback<bool>& onEnded) {
  using Result = ConsumeSupportGiftCommand::Result;
  const std::string asked = ToStoredText(gift), before = Accepted();
  const bool isAskedAgain = before == asked;
  if (!isAskedAgain && !UserPropertiesDao::Instance().Write([&] { Accepted.Set(asked); })) {
    Accepted.Set(before);
    return false;
  }
  _isClaiming = true;
  const auto ended = [this, isAskedAgain, onEnded](Result result) {
    _isClaiming = false;
    // If the server was never asked, another device may still get the gift.
    if (result == Result::Refused || (result == Result::NotAsked && !isAskedAgain)) Accepted.Set("");
    onEnded(result == Result::Granted);
    if (result == Result::Granted) GrantAccepted();
  };
  GameBackendService::Instance().Send(std::make_shared<ConsumeSupportGiftCommand>(gift, Callback<Result>{this, ended}));
  return true;
}
// May exceed the usual limit of boosters, because the server has given the gift away already.
void SupportGiftService::GrantAccepted() {
  const auto gift = FromStoredText<pb::SupportGiftsMeta>(Accepted());
  if (!gift || !CanBeGranted(*gift)) return;
  const auto rewards = GetRewards(*gift);
  CollectionTradeService::Claimed cards;
  const auto take = [&] {
    Accepted.Set("");
    InboxService::Instance().AddSpareLives(rewards, InboxSourceType::GiftBox);
    if (const auto given = GetCards(*gift); !given.empty()) cards = CollectionTradeService::ClaimReceivedCards(given);
    if (gift->avatarid() > 0) AvatarDataService::Instance().TryUnlockItem(gift->avatarid());
    if (gift->badgeid() > 0) ProfileService::Instance().TryUnlockBadge(gift->badgeid());
  };
  ClaimService::Instance().ClaimRewards(rewards, take,
                                        {.Reason = ClaimReason{Claim}, .Forced = true, .IsGivenOnce = true});
  SendData("claimed", rewards);
  if (ScopeManager::Instance().IsScopeActive(ServiceScopeType::MainSceneScope)) ShowRewards(rewards, cards);
}
}  // namespace game
