#include "collection/cards/CardLooks.h"

namespace game {
CardVisualProperties CardLooks::Face(const Card& card, bool isNew) {
  return {.CardName = card.Name(), .DuckCount = card.Ducks, .IsNewCard = isNew, .Rarity = card.Rarity};
}
CardVisualProperties CardLooks::Empty(const Card& card) {
  return {.CardName = card.Name(),
          .DuckCount = card.Ducks,
          .Rarity = card.Rarity,
          .TextPosition = CardTextPosition::Center};
}
SetLook CardLooks::Set(SetId) {
  return {};
}
SceneObject* CardLooks::Illustration(CollectionIllustration, SceneObject&) {
  return nullptr;
}
SceneObject* CardLooks::Badge(int, SceneObject&) {
  return nullptr;
}
int CardLooks::BadgeId(int) {
  return 0;
}
std::string CardLooks::Text(CollectionLocalizationKey) {
  return {};
}
}  // namespace game
