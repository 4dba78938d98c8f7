/*
 * Turns packs into cards: each pack gets a Draw, which picks different cards by slot, by set or by
 * what is missing, and the result is added to the player's cards and reported. Open does this for
 * all packs within one change of the season's data. For some packs the last card goes through
 * DrawPityCard, which keeps a counter of packs without a new card and may replace the normal draw
 * by BestMissing.
 */
#include "collection/packs/CollectionPackOpeningService.h"

#include <algorithm>

#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionAnalytics.h"
#include "collection/season/CollectionService.h"
#include "engine/core/Random.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
// Draws the cards of one pack, all of them different.
class Draw {
 public:
  const std::vector<int>& Cards() const { return _cards; }
  bool HasNewCard() const {
    // `_owned` is a copy made when the Draw was created, so cards of this pack count as new until
    // the next pack. The Draw must therefore exist before AddCards is called.
    return std::ranges::any_of(_cards, [&](int card) { return !_owned.contains(card); });
  }

  void OfSlot(const CollectionFeatureData::Slot& slot) {
    int total = 0;
    for (const auto& entry : slot) total += entry.Weight;
    // The upper bound is excluded. With weights 70 and 30 the number is 0 to 99: 0 to 69 takes the
    // first entry, and 75 leaves 5 after it and takes the second.
    int left = Random::Instance().Int(0, total);
    for (const auto& entry : slot)
      if ((left -= entry.Weight) < 0)
        return Take([&](const Card& card) { return card.Kind() == std::pair(entry.Rarity, entry.Ducks); });
    // Reached only if no entry took the number, as in a slot without entries; then any card will
    // do.
    Take([](const Card&) { return true; });
  }
  void OfSet(SetId set) {
    Take([&](const Card& card) { return card.Set() == set; });
  }
  // Draws a missing card of the most valuable kind, from the set that is nearest to be complete. With a full album it
  // draws a second copy of the most valuable kind.
  void BestMissing() {
    const auto value = [](const Card& card) { return card.Kind(); };
    const auto& service = CollectionCardService::Instance();
    std::optional<std::pair<CardRarity, int>> best;
    for (const Card& card : CollectionCardService::AllCards())
      if (IsMissing(card) && (!best || value(card) > *best)) best = value(card);
    // Nothing is missing that this pack hasn't drawn already.
    if (!best) return Take([](const Card& card) { return card.Kind() == std::pair(CardRarity::Golden, 5); });
    int fewest = SetId::Cards;
    std::map<SetId, int> missingIn;
    for (const Card& card : CollectionCardService::AllCards())
      if (IsMissing(card) && value(card) == *best) {
        const int missing = service.GetNumberOfCardsNeededForSetCompletion(card.Set());
        // If missing cards of the best kind lie in sets that need 2 and 5 more cards, only those
        // of the first set stay in the draw. Sets that need equally few share it.
        fewest = std::min(missingIn[card.Set()] = missing, fewest);
      }
    Take([&](const Card& card) {
      const auto set = missingIn.find(card.Set());
      return IsMissing(card) && value(card) == *best && set != missingIn.end() && set->second == fewest;
    });
  }

 private:
  bool IsDrawn(const Card& card) const { return std::ranges::count(_cards, card.Id) > 0; }
  bool IsMissing(const Card& card) const { return !_owned.contains(card.Id) && !IsDrawn(card); }
  // Draws a wanted card that this pack does not have yet, or any other if there is none.
  template <class F>
  void Take(const F& isWanted) {
    std::vector<int> wanted, others;
    for (const Card& card : CollectionCardService::AllCards())
      if (!IsDrawn(card)) (isWanted(card) ? wanted : others).push_back(card.Id);
    // The wish gives way to the rule that a pack has no card twice. At least one card must still
    // be undrawn.
    const auto& cards = wanted.empty() ? others : wanted;
    _cards.push_back(cards[size_t(Random::Instance().Int(0, int(cards.size())))]);
  }

  const std::map<int, int> _owned = CollectionCardService::GetAllOwnedCards();
  std::vector<int> _cards;
};

// How the last card was drawn in a pack for which IsPackTypeWithPity is true.
struct Pity {
  bool IsTriggered = false, IsCertain = false;
};
Pity DrawPityCard(Draw& draw, const CollectionFeatureData::Slot& slot, CollectionMetaEntity& meta) {
  // Judges the pack by the cards drawn so far, before its last one. The raised counter already
  // counts for this pack: at 3 with nothing new, the chance is looked up for 4.
  meta.PityPackCounter = draw.HasNewCard() ? 0 : meta.PityPackCounter + 1;
  const int ratio = CollectionService::Instance().CurrentCollectionData()->BoostRatio(meta.PityPackCounter);
  // The number is 1 to 100, so a ratio of 30 triggers in 30 of 100 cases and a ratio of 100 in
  // all.
  const bool isTriggered = ratio > 0 && Random::Instance().Int(1, 101) <= ratio;
  isTriggered ? draw.BestMissing() : draw.OfSlot(slot);
  // Also resets when the normal draw happened to bring a new card. A triggered draw resets even if
  // the album is full and it brought only a second copy.
  if (isTriggered || draw.HasNewCard()) meta.PityPackCounter = 0;
  LogManager::LogInfo(LogTag::Collection, "{} {}",
                      meta.PityPackCounter ? "Pity counter increased to" : "Pity counter reset to",
                      meta.PityPackCounter);
  return {isTriggered, ratio == 100};
}
}  // namespace

void CollectionPackOpeningService::Open(std::span<const InventoryType> packs, const std::optional<ClaimReason>& reason,
                                        CardPacks::Results& results) {
  auto& season = CollectionService::Instance();
  if (!season.CanOpenPack()) return;
  // The check above comes first, so a refusal leaves `results` untouched. OpenPack may call Change
  // again inside this one.
  season.Change([&](auto&) {
    for (const InventoryType pack : packs) results.push_back(OpenPack(pack, reason));
  });
}
CollectionPackOpeningResult CollectionPackOpeningService::OpenPack(InventoryType pack,
                                                                   const std::optional<ClaimReason>& reason) {
  const bool isWildCard = pack == InventoryType::WildCard;
  Draw draw;
  Pity pity;
  if (isWildCard) {
    draw.BestMissing();
  } else {
    auto& season = CollectionService::Instance();
    auto slots = season.CurrentCollectionData()->SlotsOf(pack, season.CurrentPrestige());
    // A copy, because pop_back destroys the original. The slots must not be empty. The last one is
    // kept apart, since its draw depends on the pack and, for pity, on the cards before it.
    const auto last = slots.back();
    slots.pop_back();
    for (const auto& slot : slots) draw.OfSlot(slot);
    if (pack == InventoryType::TutorialPack)
      draw.OfSet(SetId(1));
    else if (IsPackTypeWithPity(pack))
      season.Change([&](CollectionMetaEntity& meta) { pity = DrawPityCard(draw, last, meta); });
    else
      draw.OfSlot(last);
  }
  // Added once the whole pack is drawn, so the Draw of the next pack starts from the new
  // collection.
  const auto added = CollectionCardService::Instance().AddCards(draw.Cards());

  if (isWildCard)
    GameAnalytics::SendCollectionWildCardOpen(added, reason);
  else
    GameAnalytics::SendCollectionPackOpen(pack, added, pity.IsTriggered, reason);
  for (const auto& set : added.CompletedSets)
    GameAnalytics::SendCollectionSetComplete(SetId(set.Id), isWildCard, draw.Cards());
  // Reported only if the ratio had reached 100, not when a smaller chance happened to trigger.
  if (pity.IsCertain) GameAnalytics::SendCollectionThreshold();
  return {.Pack = pack, .Cards = added.Cards, .CompletedSets = added.CompletedSets, .IsAlbumFull = added.IsAlbumFull};
}
}  // namespace game
