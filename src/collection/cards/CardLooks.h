#pragma once
#include "collection/cards/CardCatalogue.h"
#include "foundation/data/CollectionLocalizationData.h"
#include "ui/CardViewBase.h"

namespace game {
enum class CollectionIllustration { SetBackground, Start, SecondStageStart, End };

// What a set looks like in the album.
struct SetLook {
  std::string Name{};  // in the current language
  std::shared_ptr<Sprite> Picture{};
  std::shared_ptr<const SetColors> Colors{};  // null if the season has none
};

// How the cards, sets and prizes of the present season look. There is no wait, because a season is played only when its
// pictures are there. What is missing nevertheless looks empty.
class CardLooks {
 public:
  static CardVisualProperties Face(const Card& card, bool isNew = false);
  // The place of a card that the player does not have.
  static CardVisualProperties Empty(const Card& card);
  static SetLook Set(SetId set);

  // A new object below `parent`; null if the season has none.
  static SceneObject* Illustration(CollectionIllustration type, SceneObject& parent);
  // The badge of a stage, 0 or 1.
  static SceneObject* Badge(int stage, SceneObject& parent);
  // The badge's id in profiles; 0 while it is unknown.
  static int BadgeId(int stage);

  static std::string Text(CollectionLocalizationKey key);
};
}  // namespace game
