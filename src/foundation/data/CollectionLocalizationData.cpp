/*
 * Reads the texts of a collection from a file and picks one by its key.
 */
#include "foundation/data/CollectionLocalizationData.h"

#include "engine/scene/FieldReaders.h"

namespace game {
std::shared_ptr<CollectionLocalizationData> CollectionLocalizationData::Read(const std::string& path) {
  return ReadRecordFile<CollectionLocalizationData>(path);
}
std::string CollectionLocalizationData::GetLocalizedText(CollectionLocalizationKey key) const {
  // An entry without texts is passed over, so a later one with the same key can still answer.
  for (const LocalizationDatum& datum : Localizations)
    if (datum.Key == key && !datum.Texts.empty()) return LocalizedText::Choose(datum.Texts);
  return {};
}
}  // namespace game
