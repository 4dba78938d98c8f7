#pragma once
#include <memory>
#include <string>
#include <vector>

#include "foundation/data/LocalizedText.h"

namespace game {
// Texts of a card collection, which come with it, because it is made after the game. The numbers stand in its files.
enum class CollectionLocalizationKey {
  CollectionNameShort,
  CollectionNameFull,
  CollectionNameGold,
  CollectionTitleUp,
  CollectionTitleDown,
  BadgeName,
  JoinDialogInfoTextFirstStage,
  JoinDialogInfoTextSecondStage,
  FinishDialogInfoText,
  BadgeNameSecondStage
};

struct CollectionLocalizationData : Record {
  struct LocalizationDatum : Record {
    CollectionLocalizationKey Key = {};
    std::vector<LocalizedText> Texts;
    FIELDS(Record, Key, Texts)
  };

  // In the current language, or in the first one that the text has; empty where there is none.
  std::string GetLocalizedText(CollectionLocalizationKey key) const;
  static std::shared_ptr<CollectionLocalizationData> Read(const std::string& path);

  std::vector<LocalizationDatum> Localizations;
  FIELDS(Record, Localizations)
};
}  // namespace game
