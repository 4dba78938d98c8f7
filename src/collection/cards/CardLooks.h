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
  std::shared_ptr<const SetColors> Colors{};  // null where the season has none
};

// How the cards, sets and prizes of the present season look, all at once and without a wait: a season is played once
// its pictures are there. What is missing all the same looks empty, so that nobody waits for it.
class CardLooks {
 public:
  static CardVisualProperties Face(const Card& card, bool isNew = false);
  // The place of a card that the player does not have.
  static CardVisualProperties Empty(const Card& card);
  static SetLook Set(SetId set);

  // A new object for whoever shows it; null where the season has none.
  static SceneObject* Illustration(CollectionIllustration type, SceneObject& parent);
  // That of a stage, 0 or 1.
  static SceneObject* Badge(int stage, SceneObject& parent);
  // Its number in profiles; 0 while nobody knows.
  static int BadgeId(int stage);

  static std::string Text(CollectionLocalizationKey key);
};
}  // namespace game
