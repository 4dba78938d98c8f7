#include "collection/season/CollectionAlbum.h"

#include <gtest/gtest.h>

namespace game {
namespace {
struct JoinCase {
  const char* Name;
  CollectionAlbum Accepted, Ours, Server, Joined;
};
const JoinCase Joins[] = {
    {"only the answer was lost",
     {.Cards = {{101, 2}}, .Ducks = 5},
     {.Cards = {{101, 2}, {102, 1}}, .Ducks = 7},
     {.Cards = {{101, 2}}, .Ducks = 5},
     {.Cards = {{101, 2}, {102, 1}}, .Ducks = 7}},
    {"both have won",
     {.Cards = {{101, 1}}, .Ducks = 10},
     {.Cards = {{101, 2}, {102, 1}}, .Ducks = 15},
     {.Cards = {{101, 3}, {103, 1}}, .Ducks = 11},
     {.Cards = {{101, 4}, {102, 1}, {103, 1}}, .Ducks = 16}},
    {"both have spent the same doubles, and more ducks than there were",
     {.Cards = {{101, 3}}, .Ducks = 10},
     {.Cards = {{101, 1}}, .Ducks = 2},
     {.Cards = {{101, 1}}, .Ducks = 1},
     {.Cards = {{101, 1}}, .Ducks = 0}},
    {"we are a stage ahead",
     {.Cards = {{101, 1}}},
     {.Cards = {{205, 1}}, .Ducks = 30, .Stage = 1},
     {.Cards = {{101, 1}, {102, 1}}, .Ducks = 9},
     {.Cards = {{205, 1}}, .Ducks = 30, .Stage = 1}},
    {"the other one is a stage ahead",
     {.Cards = {{101, 1}}},
     {.Cards = {{101, 1}, {102, 1}}, .Ducks = 9},
     {.Cards = {{205, 1}}, .Ducks = 30, .Stage = 1},
     {.Cards = {{205, 1}}, .Ducks = 30, .Stage = 1}},
    {"both have ended the first stage",
     {.Cards = {{101, 1}}, .Ducks = 4},
     {.Cards = {{205, 1}}, .Ducks = 30, .Stage = 1},
     {.Cards = {{206, 1}}, .Ducks = 9, .Stage = 1},
     {.Cards = {{205, 1}, {206, 1}}, .Ducks = 39, .Stage = 1}},
    {"once yes, always yes; the server's limit",
     {.IsWaitingForTutorial = true, .RemainingCardSendLimit = 3},
     {.PityPackCounter = 2, .HasSeenStartDialog = true, .RemainingCardSendLimit = 3},
     {.IsWaitingForTutorial = true, .IsFinished = true, .RemainingCardSendLimit = 1},
     {.PityPackCounter = 2, .IsFinished = true, .HasSeenStartDialog = true, .RemainingCardSendLimit = 1}}};

TEST(CollectionAlbum, JoinsWhatTwoDevicesHaveDone) {
  for (const auto& [name, accepted, ours, server, joined] : Joins)
    EXPECT_TRUE(CollectionAlbum::Join(accepted, ours, server) == joined)
        << name << ": " << CollectionAlbum::Join(accepted, ours, server).CardsText();
}
TEST(CollectionAlbum, WhoHasForgottenUsGetsTheMostOfBoth) {
  const CollectionAlbum ours{.Cards = {{101, 3}, {102, 1}}, .Ducks = 5}, server{.Cards = {{101, 1}, {103, 2}}};
  const auto joined = CollectionAlbum::Join(CollectionAlbum::LeastOf(ours, server), ours, server);
  EXPECT_EQ(joined.CardsText(), "101:3,102:1,103:2");
  EXPECT_EQ(joined.Ducks, 5);
}
TEST(CollectionAlbum, ReadsOnlyCards) {
  EXPECT_EQ(CollectionAlbum{.Cards = CollectionAlbum::ReadCards("101:2,102:-1,103:1,1509:1")}.CardsText(),
            "101:2,103:1,1509:1");
  EXPECT_EQ(CollectionAlbum::ReadCards("").size(), 0u);
  EXPECT_EQ(CollectionAlbum::ReadCards(std::string(300'000, ',')).size(), 0u) << "and soon";
}
}  // namespace
}  // namespace game
