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
  void PlayLastHitAnimation();  // the last thing has: a crate that introduced a pack jumps for joy
  void PlayHoleAnimation();
  void PlayFallAnimation();
  void PlayAppearAnimation();
  // Coins that the player owns already fly from the crate to their counter.
  void PlayCoinWinAnimation(int coinAmount);
  // The card pack that peeps out of it, for whoever opens it.
  SpriteRenderer& CardPack() const { return *_cardPack; }
  // How fast the home screen shows what a level has brought.
  void SetMultiplier(float multiplier);

 private:
  void SetCrate(const HomePageCrateData& crate);
  void ShowPack();
  void ShowCardPack();  // that the level brings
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
