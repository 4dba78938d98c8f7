#pragma once
#include "tests/collection/CollectionWorld.h"
#include "tests/support/HeadlessGame.h"

namespace game {
// The whole game, with a player who has this album in the shipped season:
//   CollectionGame game({.Cards = CollectionWorld::Sets(1, {109}), .HasSeenStartDialog = true});
struct CollectionGame : HeadlessGame {
  explicit CollectionGame(const CollectionAlbum& album = {.HasSeenStartDialog = true}, int level = 40)
      : HeadlessGame({.Level = level}) {
    CollectionWorld::Arrive();
    CollectionWorld::Answer(CollectionResponseStatus::Joined, album, 1);
    RunUntil([] { return Season().IsPlaying(); });
  }

  // Presses the back key once a second, because animations wait for the player to go on.
  void TapUntil(const std::function<bool()>& isDone) {
    for (int seconds = 0; !isDone(); ++seconds) {
      ASSERT_LT(seconds, 60) << "it never ends";
      PressBack();
      Run(1);
    }
  }
};
}  // namespace game
