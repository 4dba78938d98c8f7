#pragma once
#include <string_view>

#include "engine/scene/Component.h"
#include "foundation/app/HomePageCrateData.h"

namespace engine {
class Animator;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
// The crate on the rug: the next level, with its number and how hard it is. What was collected in a won level falls
// into the crate of that level, which then goes through the floor and makes room for the next one.
class HomePageCrateController final : public Component {
 public:
  // Shows `previous`, the crate of the level that was played last, until UpdateCrate.
  void Initialize(const HomePageCrateData& previous, const HomePageCrateData& current);
  void UpdateCrate() { SetCrate(_currentCrateData); }

  void PlayHitAnimation();      // something has landed in it
  void PlayLastHitAnimation();  // the last thing has landed; a crate that introduced a pack jumps for joy
  void PlayHoleAnimation();
  void PlayFallAnimation();
  void PlayAppearAnimation();
  // Lets coins, which the player already owns, fly from the crate to their counter.
  void PlayCoinWinAnimation(int coinAmount);
  // The card pack that sticks out of the crate, for the code that opens it.
  SpriteRenderer& CardPack() const { return *_cardPack; }
  // Sets the speed of the crate's animations.
  void SetMultiplier(float multiplier);

 private:
  void SetCrate(const HomePageCrateData& crate);
  void ShowPack();
  void ShowCardPack();  // the one that the level brings, if any
  void Play(const HomePageCrateData& crate, std::string_view action);

  Ref<Animator> _crateAnimator;
  Ref<TextRenderer> _levelText, _packSignText, _coinText;  // the last two for a crate that introduces a pack
  Ref<SceneObject> _coinHolder;                            // where the coins come from
  Ref<SpriteRenderer> _cardPack;
  HomePageCrateData _previousCrateData, _currentCrateData, _shownCrateData;
  Subscription _packsChanged;
  FIELDS(Component, _crateAnimator, _levelText, _packSignText, _coinText, _coinHolder, _cardPack)
};
}  // namespace game
