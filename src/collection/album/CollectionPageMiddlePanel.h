#pragma once
#include <array>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/tweens/Tween.h"
#include "player/RewardData.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class DialogTimer;

// The collection as a whole: its name, the badge and the prizes that wait at the end of the stage, and how many of all
// cards the player has. A tap on any of them tells more.
class CollectionPageMiddlePanel final : public Component {
 public:
  void Destroyed() override { _counting.Kill(); }
  // Shows the season and stage as they are now.
  void Fill();
  void Clear();
  // With `isWatched`, cards that came while the player was elsewhere are counted before his eyes, once.
  void ShowProgress(bool isWatched);
  void SetWidth(float width);

 private:
  void ShowCards(float cards);
  void ShowCompleted(bool isCompleted);
  void ShowGrandPrize(const Ref<ActionButton>& source);
  void ShowAllCardsTooltip();

  std::vector<Ref<SpriteRenderer>> _middleContainerBackgrounds;
  Ref<TextRenderer> _titleText, _progressText, _coinAmountText, _boosterAmountText;
  Ref<SpriteRenderer> _barFill, _grandPrizeChest;
  std::vector<std::shared_ptr<Sprite>> _grandPrizeChests;  // by stage
  Ref<ActionButton> _grandPrizeChestButton, _progressBarButton, _cardsButton, _badgeButton;
  Ref<SceneObject> _progressBarContainer, _completedIconContainer, _eliteBadgeContainer, _badgePlace;
  Ref<DialogTimer> _collectionTimer;
  float _fullBarWidth = 6;

  std::vector<RewardData> _grandPrizeRewards;
  Tween _counting;
  FIELDS(Component, _middleContainerBackgrounds, _titleText, _progressText, _coinAmountText, _boosterAmountText,
         _barFill, _grandPrizeChest, _grandPrizeChests, _grandPrizeChestButton, _progressBarButton, _cardsButton,
         _badgeButton, _progressBarContainer, _completedIconContainer, _eliteBadgeContainer, _badgePlace,
         _collectionTimer, _fullBarWidth)
};
}  // namespace game
