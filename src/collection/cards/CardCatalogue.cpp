/*
 * Reads the season's sets from files and flattens them into one list of cards ordered by number.
 * CardSet::Read derives the picture paths, and CardCatalogue::Read gives the numbers, which Find
 * relies on for its search and IsWhole compares with the full scheme.
 */
#include "collection/cards/CardCatalogue.h"

#include <algorithm>

#include "engine/drawing/Sprite.h"
#include "engine/scene/FieldReaders.h"
#include "engine/scene/Template.h"
#include "engine/texts/Texts.h"

namespace game {
namespace {
std::string InCurrentLanguage(const std::vector<std::string>& names) {
  const size_t language = size_t(Texts::Instance().Current());
  // A language without a name of its own falls back to the first one: with three names, language 5
  // gives names[0]. Without names the result is empty.
  return language < names.size() ? names[language] : names.empty() ? "" : names.front();
}
}  // namespace

std::string Card::Name() const {
  return InCurrentLanguage(Names);
}
std::string CardSet::Name() const {
  return InCurrentLanguage(Names);
}

std::shared_ptr<SetColors> SetColors::Read(const std::string& path) {
  return ReadRecordFile<SetColors>(path);
}

std::shared_ptr<CardSet> CardSet::Read(const std::string& path) {
  auto set = ReadRecordFile<CardSet>(path);
  if (!set) return nullptr;
  // tools/items draws the pictures of this file under these names.
  const std::string name = path.substr(path.rfind('/') + 1);
  // A file that ends in /Forest gets CardSets/Forest, and its first card CardsForest/1.
  set->Picture = "CardSets/" + name;
  for (size_t i = 0; i < set->Cards.size(); ++i) set->Cards[i].Picture = fmt::format("Cards{}/{}", name, i + 1);
  return set;
}

std::shared_ptr<CardCatalogue> CardCatalogue::Read(const std::string& path) {
  auto catalogue = ReadRecordFile<CardCatalogue>(path);
  if (!catalogue) return nullptr;
  for (size_t i = 0; i < catalogue->Sets.size(); ++i) {
    // The index still counts, so the sets behind a gap keep their numbers.
    if (!catalogue->Sets[i]) continue;  // was logged
    int place = 0;
    // Copies each card, because the number belongs to this season while the set may be shared. The
    // cards within the set keep Id 0.
    for (Card card : catalogue->Sets[i]->Cards) {
      card.Id = SetId(int(i) + 1).CardId(++place);
      catalogue->Cards.push_back(std::move(card));
    }
  }
  return catalogue;
}
const Card* CardCatalogue::Find(int cardId) const {
  // A binary search, which needs the ascending order in which Read appends the cards.
  const auto found = std::ranges::lower_bound(Cards, cardId, {}, &Card::Id);
  return found != Cards.end() && found->Id == cardId ? &*found : nullptr;
}
bool CardCatalogue::IsWhole() const {
  size_t at = 0;
  // Walks the expected numbers and the list side by side, so the entry at 9 must be 201. A gap, a
  // wrong number or a card without ducks fails at once, and surplus cards fail at the end.
  for (SetId set(1); set.IsSound(); ++set.Number)
    for (int place = 1; place <= SetId::Cards; ++place, ++at)
      if (at >= Cards.size() || Cards[at].Id != set.CardId(place) || Cards[at].Ducks < 1) return false;
  return at == Cards.size();
}
}  // namespace game
