#include "player/CardPacks.h"

#include <gmock/gmock.h>

#include "tests/support/ServiceWorld.h"

namespace game {
using enum InventoryType;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// Each pack brings one card, numbered in the order in which they are opened, until there is no room for more.
void BeginSeason(ServiceWorld& world, int room) {
  CardPacks::Instance().SetOpener(
      {&world.Root(), [opened = 0, room](auto packs, auto&, CardPacks::Results& results) mutable {
    for (const InventoryType pack : packs)
      if (opened < room) results.push_back({.Pack = pack, .Cards = {{++opened}}});
  }});
}
void Claim(const char* reason, std::vector<RewardData> rewards) {
  ClaimService::Instance().ClaimRewards(rewards, [] {}, {.Reason = ClaimReason{reason}});
}
// The packs of that claim, and for each the card that came out.
std::vector<std::pair<InventoryType, int>> Shown(const char* claim) {
  std::vector<std::pair<InventoryType, int>> shown;
  for (const auto& result : CardPacks::Instance().TakeOpened(claim))
    shown.emplace_back(result.Pack, result.Cards[0].Id);
  return shown;
}

TEST(CardPacks, WhatCameOutWaitsForTheFlowOfItsClaim) {
  ServiceWorld world;
  BeginSeason(world, 100);
  // The card numbers give the order of opening: WildCard 1, both Pack2 2 and 3, Pack4 4, and then
  // 5 for the later chest. The coin is no pack and must not reach the opener.
  Claim("Race", {{Pack4, 1}, {Coin, 5}, {WildCard, 1}, {Pack2, 2}});
  Claim("Chest", {{Pack2, 1}});
  EXPECT_THAT(Shown("Chest"), ElementsAre(std::pair(Pack2, 5)));
  EXPECT_THAT(Shown("Race"),
              ElementsAre(std::pair(Pack2, 2), std::pair(Pack2, 3), std::pair(Pack4, 4), std::pair(WildCard, 1)))
      << "the wild card is opened first, and shown last";
  EXPECT_THAT(Shown("Race"), IsEmpty());
}

TEST(CardPacks, PacksThatNobodyCanOpenAreOwed) {
  ServiceWorld world;
  Claim("Race", {{Pack4, 1}, {Pack2, 2}});
  CardPacks::Instance().OpenOwed();
  EXPECT_THAT(Shown("Race"), IsEmpty());

  BeginSeason(world, 2);
  CardPacks::Instance().OpenOwed();
  EXPECT_THAT(Shown(CardPacks::OwedPacks), ElementsAre(std::pair(Pack2, 1), std::pair(Pack2, 2)));
  // A new opener counts from 1 again, so the Pack4 left over from the season with room for two
  // shows card 1. The second OpenOwed must find nothing to open.
  BeginSeason(world, 100);
  CardPacks::Instance().OpenOwed();
  CardPacks::Instance().OpenOwed();
  EXPECT_THAT(Shown(CardPacks::OwedPacks), ElementsAre(std::pair(Pack4, 1)));
}
}  // namespace
}  // namespace game
