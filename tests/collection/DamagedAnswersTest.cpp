#include <gtest/gtest.h>

#include <random>

#include "player/ClaimService.h"
#include "tests/collection/CollectionWorld.h"
#include "tests/support/LongRuns.h"

namespace game {
namespace {
// Replaces some of the digits by other numbers, and now and then any character by another.
std::string Damaged(std::string text, std::mt19937& random) {
  for (auto times = 1 + random() % 6; times > 0; --times) {
    const size_t digit = text.find_first_of("0123456789", random() % text.size());
    if (digit != text.npos && random() % 8 != 0)
      text.replace(digit, 1, random() % 4 == 0 ? "-" : std::to_string(random() % 100'000));
    else
      text[random() % text.size()] = char(' ' + random() % 95);
  }
  return text;
}

// Does whatever a season lets a player do.
void PlayOn() {
  using enum InventoryType;
  Season().SawStartDialog();
  for (const InventoryType pack : {Pack2, Pack6, PackGold, WildCard})
    ClaimService::Instance().ClaimReward({pack, 1}, [] {}, {.Reason = ClaimReason{"Test"}});
  for (const auto chest : {DuckChestType::Green, DuckChestType::Blue, DuckChestType::Gold})
    DuckChestService::Instance().TryOpen(chest);
  for (SetId set(1); set.IsSound(); ++set.Number) Season().OnSetCompletedAnimationStarted(set);
  Season().ClaimPrestigeCompletionRewards();
}

TEST(Collection, LivesOnWhateverTheServerSays) {
  for (unsigned seed = 0; seed < InLongRuns(600u, 20u); ++seed) {
    std::mt19937 random(seed);
    const CollectionAlbum album{
        .Cards = CollectionWorld::Sets(14, {}, 1 + int(random() % 40)), .Ducks = 900, .HasSeenStartDialog = true};
    CollectionWorld world(album);
    world.IgnoreErrors();
    const int coins = InventoryService::Instance().Coins();
    CollectionWorld::Arrive(CollectionWorld::Id, Damaged(CollectionWorld::Data(), random));
    PlayOn();
    pb::CollectionInfoMeta info = CollectionWorld::InfoOf(album);
    info.set_cards(Damaged(info.cards(), random));
    if (pb::CollectionInfoMeta other; other.ParseFromString(Damaged(info.SerializeAsString(), random))) info = other;
    Season().OnAnswer(CollectionResponseStatus::NeedSync, &info, 7);
    PlayOn();

    EXPECT_GE(InventoryService::Instance().Coins(), coins) << "with seed " << seed;
    EXPECT_GE(Season().GetZombieDuckAmount(), 0) << "with seed " << seed;
    for (const auto& [id, amount] : Cards().GetAllOwnedCards())
      EXPECT_TRUE(amount > 0 && SetId::OfCard(id).IsSound()) << id << " with seed " << seed;
    // The next season does not suffer from it.
    world.Pass(20000);
    Season().FinishCurrentCollection();
    CollectionWorld::Arrive(CollectionWorld::Id + 1);
    CollectionWorld::Answer(CollectionResponseStatus::Joined, {}, 1, CollectionWorld::Id + 1);
    EXPECT_EQ(int(Season().State()), int(CollectionState::WaitingForStart)) << "with seed " << seed;
  }
}
}  // namespace
}  // namespace game
