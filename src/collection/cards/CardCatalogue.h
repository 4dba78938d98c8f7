#pragma once
#include <map>
#include <string>
#include <vector>

#include "collection/cards/SetColors.h"
#include "foundation/data/CollectionLocalizationData.h"
#include "ui/CardRarity.h"

namespace engine {
struct Template;
}

namespace game {
// The number of a set of nine cards in the album, from 1 to 15. Never an index.
struct SetId {
  static constexpr int Count = 15, Cards = 9;

  constexpr explicit SetId(int number) : Number(number) {}
  static constexpr SetId OfCard(int cardId) { return SetId(cardId / 100); }
  // `place` is 1 to 9.
  constexpr int CardId(int place) const { return Number * 100 + place; }
  // The place in bit sets, and in lists of the server.
  constexpr int Index() const { return Number - 1; }
  constexpr int Bit() const { return 1 << Index(); }
  constexpr bool IsSound() const { return Number >= 1 && Number <= Count; }
  auto operator<=>(const SetId&) const = default;

  int Number;
};

// One card of the album. Its number tells its set and its place there.
struct Card : Record {
  CardRarity Rarity = CardRarity::Common;
  int Ducks = 0;                   // that are printed on it, 1 to 5
  std::vector<std::string> Names;  // by Language
  std::string Scene;               // what tools/items draws on it
  FIELDS(Record, Rarity, Ducks, Names, Scene)

  int Id = 0;  // 101 to 109 for the first set
  std::string Picture;

  SetId Set() const { return SetId::OfCard(Id); }
  std::string Name() const;
  // What a second one is worth: golden ones count twice.
  int DuckValue() const { return Rarity == CardRarity::Golden ? Ducks * 2 : Ducks; }
  // Cards of one kind are equally likely to come out of a pack.
  std::pair<CardRarity, int> Kind() const { return {Rarity, Ducks}; }
};

// Nine cards that belong together. Seasons share them: a set may return years later in another place of the album.
struct CardSet : Record {
  std::vector<std::string> Names;  // by Language
  std::shared_ptr<SetColors> Colours;
  std::vector<Card> Cards;
  FIELDS(Record, Names, Colours, Cards)

  std::string Picture;

  std::string Name() const;
  static std::shared_ptr<CardSet> Read(const std::string& path);
};

// All that a season consists of. It comes with the season's pictures, and stays in memory as long as the season is
// played.
struct CardCatalogue : CollectionLocalizationData {
  std::vector<std::shared_ptr<CardSet>> Sets;  // by SetId::Index
  // The badges of the two stages: their ids in profiles, and their templates.
  int FirstStageBadgeId = 0, SecondStageBadgeId = 0;
  std::vector<std::shared_ptr<Template>> Badges;
  std::map<std::string, std::shared_ptr<Template>> Illustrations;  // by the names of CollectionIllustration
  FIELDS(CollectionLocalizationData, Sets, FirstStageBadgeId, SecondStageBadgeId, Badges, Illustrations)

  std::vector<Card> Cards;  // of all sets, in the order of their numbers

  // Null for a number that the season does not have.
  const Card* Find(int cardId) const;
  // Fifteen sets of nine cards each. Others are not played.
  bool IsWhole() const;
  static std::shared_ptr<CardCatalogue> Read(const std::string& path);
};
}  // namespace game
