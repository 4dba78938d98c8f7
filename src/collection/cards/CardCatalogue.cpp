#include "collection/cards/CardCatalogue.h"

#include <algorithm>

#include "engine/scene/FieldReaders.h"

namespace game {
std::shared_ptr<CardCatalogue> CardCatalogue::Read(const std::string& path) {
  return ReadRecordFile<CardCatalogue>(path);
}
const Card* CardCatalogue::Find(int cardId) const {
  const auto found = std::ranges::lower_bound(Cards, cardId, {}, &Card::Id);
  return found != Cards.end() && found->Id == cardId ? &*found : nullptr;
}
bool CardCatalogue::IsWhole() const {
  size_t at = 0;
  for (SetId set(1); set.IsSound(); ++set.Number)
    for (int place = 1; place <= SetId::Cards; ++place, ++at)
      if (at >= Cards.size() || Cards[at].Id != set.CardId(place) || Cards[at].Ducks < 1) return false;
  return at == Cards.size();
}
}  // namespace game
