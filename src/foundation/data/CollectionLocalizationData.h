#pragma once
#include <memory>
#include <string>
#include <vector>

#include "foundation/data/LocalizedText.h"

namespace game {
// The texts of a card collection. They are downloaded with it, because it is made after the game. Its files hold these
// numbers.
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

  // In the current language, or in the first one that the text has; empty if there is no such text.
  std::string GetLocalizedText(CollectionLocalizationKey key) const;
  static std::shared_ptr<CollectionLocalizationData> Read(const std::string& path);

  std::vector<LocalizationDatum> Localizations;
  FIELDS(Record, Localizations)
};
}  // namespace game
