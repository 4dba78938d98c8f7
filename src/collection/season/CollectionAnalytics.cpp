/*
 * Builds the analytics events of the card collection and hands them to GameAnalytics::Send. Each
 * public function puts together a nested Payload from the helpers at the top and passes it to
 * SendCollection, which adds the season's id, key name, stage and variant data. The numbers are
 * read from the services during the call and nothing is kept here, so an event shows what the
 * album holds at that moment. A caller that wants a change to appear in the event has to make that
 * change first.
 */
#include "collection/season/CollectionAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "collection/ducks/DuckChestService.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/CollectionTradeService.h"
#include "social/profile/ProfileService.h"

namespace game {
namespace {
CollectionService& Season() {
  return CollectionService::Instance();
}
// Can be null for an id without a card datum, so the callers check the result before they read
// rarity or ducks.
const Card* Find(int cardId) {
  return CollectionCardService::GetCardDatumById(cardId);
}

// Counts only cards that Find knows. With three copies of a common card and one golden card, the
// total is 4, the unique count 2 and the golden count 1, since golden cards are counted once
// however many copies there are.
Payload CollectionInfo() {
  const auto* data = Season().CurrentCollectionData();
  const int stage = Season().CurrentPrestige();
  int total = 0, unique = 0, golden = 0;
  for (const auto& [id, amount] : CollectionCardService::GetAllOwnedCards())
    if (const Card* const card = Find(id)) {
      total += amount;
      ++unique;
      golden += card->Rarity == CardRarity::Golden;
    }
  // The prize is sent as the raw text from the season's data. It is empty without a season or with
  // a negative stage, so StageAt is not asked for a stage below 0.
  return Payload()
      .Add("grand_prize", data && stage >= 0 ? data->StageAt(stage).RawStepRewardData : "")
      .Add("stage_total_collected_card_count", total)
      .Add("stage_progress", unique)
      .Add("total_duck_count", DuckChestService::Instance().GetTotalDuckCount())
      .Add("total_unique_gold_card_count", golden);
}
// The three lists run in parallel: the same position in each belongs to the same card. That is why
// a card that Find does not know keeps its place with 0 ducks, while CollectionInfo leaves it out.
Payload CardInventory() {
  std::vector<int> ids, amounts, ducks;
  for (const auto& [id, amount] : CollectionCardService::GetAllOwnedCards()) {
    const Card* const card = Find(id);
    ids.push_back(id);
    amounts.push_back(amount);
    // The first copy stays in the album, so only the others are worth ducks: 4 copies at a value
    // of 5 give (4 - 1) * 5 = 15, and a single copy gives 0.
    ducks.push_back(card ? (amount - 1) * card->DuckValue() : 0);
  }
  return Payload().Add("card_ids", ids).Add("inventory_amounts", amounts).Add("total_duck_counts", ducks);
}
// Common way out for the events here. `value` stays empty for events that have no number of their
// own, and `data` is moved into the event.
void SendCollection(const char* name, std::optional<int> value, Payload data) {
  const auto* season = Season().CurrentCollectionData();
  // Without a season the event is still sent; its data then passes through a default
  // FeatureVariantData.
  GameAnalytics::Send(
      {.Name = name,
       .Value = value,
       .Text1 = Season().CurrentCollectionId(),
       .Text2 = Season().GetCollectionKeyName(),
       .Text3 = Season().CurrentPrestige(),
       .Data = (season ? season->Variant() : FeatureVariantData()).AddFeatureDataToJson(std::move(data))});
}
// Base of most events. Those for packs and wild cards put the same two parts together themselves,
// because they add the card inventory between them.
Payload WithInfo() {
  return JsonBaseWithLevelInfoData().Add("collection_info", CollectionInfo());
}

// Both keys are added even without a reason, so the events keep the same shape: the type is then
// an empty optional and the rank or step is 0.
Payload ClaimedFrom(const std::optional<ClaimReason>& reason) {
  return Payload()
      .Add("claimed_from", reason ? std::optional(reason->ClaimReasonType) : std::nullopt)
      .Add("claimed_rank_or_step", reason ? reason->ClaimedRankOrStep : 0);
}
}  // namespace

void GameAnalytics::SendCollectionStart() {
  SendCollection("CollectionStart", {}, WithInfo());
}
void GameAnalytics::SendCollectionTabClick(CollectionPageStatus status) {
  SendCollection("CollectionTabClick", int(status), WithInfo());
}
void GameAnalytics::SendCollectionResult(int result, int newBadgeId) {
  std::vector<int> badges = ProfileService::Instance().GetUnlockedBadges();
  // The profile does not list this badge yet, so it is added to the local copy of the list. An id
  // of 0 or less means that there is no new badge.
  if (newBadgeId > 0) badges.push_back(newBadgeId);
  SendCollection("CollectionResult", result, WithInfo().Add("badge_info", badges));
}
void GameAnalytics::SendCollectionThreshold() {
  const auto* season = Season().CurrentCollectionData();
  SendCollection("CollectionThreshold", {},
                 WithInfo().Add("process_info", Payload().Add("pity_pack_count_for_threshold",
                                                              season ? season->LastPityPackCount() : 0)));
}
// `completed` is worked out from the cards owned during the call, so it contains `set` itself only
// if its last cards are already in the album.
void GameAnalytics::SendCollectionSetComplete(SetId set, bool isWild, std::span<const int> lastCards) {
  std::vector<int> completed, last;
  // Set numbers start at 1, and the loop stops at the first number that IsSound rejects.
  for (SetId each(1); each.IsSound(); ++each.Number)
    if (CollectionCardService::Instance().CheckAllCardsInSetOwned(each)) completed.push_back(each.Number);
  // A pack can finish a set and bring cards of others too; only the cards of the finished set are
  // reported here.
  for (const int card : lastCards)
    if (SetId::OfCard(card) == set) last.push_back(card);
  // Kept in a local since its address is passed on below as a list of one reward.
  const RewardData reward = Season().GetSetRewardData(set);
  SendCollection("CollectionSetComplete", {},
                 WithInfo().Add("set_claim_info", Payload()
                                                      .Add("set_reward", RewardsForAnalytics({&reward, 1}))
                                                      .Add("completed_set_id", set.Number)
                                                      .Add("list_of_completed_set_ids", completed)
                                                      .Add("is_completed_with_wild_card", isWild)
                                                      .Add("last_card_ids_list", last)));
}

void GameAnalytics::SendCollectionPackOpen(InventoryType pack, const CollectionCardService::AddCardResult& cards,
                                           bool didPityTrigger, const std::optional<ClaimReason>& reason) {
  std::vector<int> all, ids[2][2];  // by whether they are new, and golden
  // Sorts each card into one of four groups. A new golden card 7 and a common copy 9 give `all` =
  // 7, 9, with 7 in ids[1][1] and 9 in ids[0][0]. A card that Find does not know counts as common.
  for (const auto& [id, isNew] : cards.Cards) {
    const Card* const card = Find(id);
    all.push_back(id);
    ids[isNew][card && card->Rarity == CardRarity::Golden].push_back(id);
  }
  Payload content;
  content.Add("card_ids", all);
  for (const bool isNew : {false, true})
    for (const bool isGolden : {false, true}) {
      // All four groups are written, empty ones too, under names such as "new_gold_card_ids" and
      // "copy_common_card_counts". A card drawn twice into one group is listed twice, each time
      // with a count of 1, so ids and counts have equal length.
      const auto& group = ids[isNew][isGolden];
      const std::string name = fmt::format("{}_{}_card_", isNew ? "new" : "copy", isGolden ? "gold" : "common");
      content.Add(name + "ids", group).Add(name + "counts", std::vector<int>(group.size(), 1));
    }
  content.Add("reason_for_new_card", didPityTrigger ? "BOOST" : "RANDOM").Add("collected_duck_count", cards.DucksAdded);
  // Read once, so that the reported count and the boost ratio looked up with it belong together.
  const int pity = Season().PityPackCounter();
  SendCollection(
      "CollectionPackOpen", int(pack),
      JsonBaseWithLevelInfoData()
          .Add("card_inventory", CardInventory())
          .Add("collection_info", CollectionInfo())
          .Add("pack_content", content)
          .Add("pack_and_process_info", ClaimedFrom(reason)
                                            .Add("pity_pack_count", pity)
                                            .Add("boost_ratio", Season().CurrentCollectionData()->BoostRatio(pity))));
}
void GameAnalytics::SendCollectionWildCardOpen(const CollectionCardService::AddCardResult& result,
                                               const std::optional<ClaimReason>& reason) {
  // A wild card turns into one card, so only the first entry is read. The result must hold at
  // least one.
  const auto& [id, isNew] = result.Cards.front();
  const Card* const card = Find(id);
  SendCollection("CollectionWildCard", {},
                 JsonBaseWithLevelInfoData()
                     .Add("card_inventory", CardInventory())
                     .Add("collection_info", CollectionInfo())
                     .Add("wild_card_info", ClaimedFrom(reason)
                                                .Add("transformed_card_id", id)
                                                .Add("transformed_is_new_card", isNew)
                                                .Add("transformed_duck_count", card ? card->Ducks : 0)));
}

void GameAnalytics::SendCollectionDuckChestOpen(const DuckChestOpening& chest) {
  std::vector<int> rewards, ids, amounts, ducks;
  int common = 0, golden = 0;
  for (const RewardData& reward : chest.Rewards) rewards.push_back(int(reward.RewardType));
  // Lists what was spent, so unlike in CardInventory each copy counts: 2 copies at a value of 5
  // give 10 ducks.
  for (const auto& [id, amount] : chest.UsedCards) {
    const Card* const card = Find(id);
    ids.push_back(id);
    amounts.push_back(amount);
    ducks.push_back(card ? card->DuckValue() * amount : 0);
    // The conditional picks the counter that grows by `amount`. A card that Find does not know is
    // in the lists but in neither counter.
    if (card) (card->Rarity == CardRarity::Golden ? golden : common) += amount;
  }
  SendCollection("CollectionDuckChestOpen", chest.ChestId,
                 WithInfo().Add("duck_chest_info", Payload()
                                                       .Add("opened_chest_rewards", rewards)
                                                       .Add("used_duck_amount", chest.DuckCost)
                                                       .Add("used_duplicate_card_ids", ids)
                                                       .Add("used_duplicate_inventory_amounts", amounts)
                                                       .Add("used_duplicate_total_duck_counts", ducks)
                                                       .Add("excess_duck_generated", chest.ZombieDuckGenerated)
                                                       .Add("used_duplicate_common_card_amount", common)
                                                       .Add("used_duplicate_gold_card_amount", golden)));
}

void GameAnalytics::SendCollectionCardSend(int sentFrom, int cardId, int64_t receiver, int64_t teamId) {
  const Card* const card = Find(cardId);
  // Serves both as the reported limit and for the number of cards sent: a limit of 5 with 3
  // remaining means 2 sent. Whether this card is included depends on whether the remaining limit
  // was lowered before the call.
  const int limit = Season().DailyCardSendLimit();
  SendCollection("CollectionCardSend", sentFrom,
                 WithInfo()
                     .Add("trade_contents_info", Payload()
                                                     .Add("send_card_id", cardId)
                                                     .Add("send_duck_count", card ? card->Ducks : 0)
                                                     .Add("target_user_id", receiver)
                                                     .Add("team_id", teamId))
                     .Add("daily_card_send_limit", limit)
                     .Add("send_card_count", limit - CollectionTradeService::GetRemainingTradeLimit())
                     .Add("card_inventory", CardInventory()));
}
void GameAnalytics::SendCollectionCardRequest(int requestedFrom, int cardId, int64_t teamId) {
  const Card* const card = Find(cardId);
  SendCollection("CollectionCardRequest", requestedFrom,
                 WithInfo()
                     .Add("request_card_info", Payload()
                                                   .Add("request_card_id", cardId)
                                                   .Add("request_card_duck_count", card ? card->Ducks : 0)
                                                   .Add("team_id", teamId))
                     .Add("card_inventory", CardInventory()));
}
// The card's own value is reported in either case, but collected ducks only for a copy: a new card
// brings 0, a copy brings the card's Ducks.
void GameAnalytics::SendCollectionCardReceive(int cardId, int64_t sender, bool isNewCard) {
  const Card* const card = Find(cardId);
  SendCollection("CollectionCardReceive", {},
                 WithInfo()
                     .Add("receive_card_info", Payload()
                                                   .Add("receive_card_id", cardId)
                                                   .Add("receive_card_duck_count", card ? card->DuckValue() : 0)
                                                   .Add("receive_card_status", int(isNewCard))
                                                   .Add("collected_duck_count", isNewCard || !card ? 0 : card->Ducks)
                                                   .Add("from_user_id", sender))
                     .Add("card_inventory", CardInventory()));
}
}  // namespace game
