#include "foundation/data/CollectionLocalizationData.h"

#include <algorithm>

#include "engine/scene/FieldReaders.h"
#include "engine/texts/Texts.h"

namespace game {
std::shared_ptr<CollectionLocalizationData> CollectionLocalizationData::Read(const std::string& path) {
  return ReadRecordFile<CollectionLocalizationData>(path);
}
std::string CollectionLocalizationData::GetLocalizedText(CollectionLocalizationKey key) const {
  const std::string_view language = NamesOf(engine::Texts::Instance().Current()).Code;
  for (const LocalizationDatum& datum : Localizations) {
    if (datum.Key != key || datum.Texts.empty()) continue;
    const auto text = std::ranges::find(datum.Texts, language, &LocalizedText::Key);
    return text == datum.Texts.end() ? datum.Texts.front().Value : text->Value;
  }
  return {};
}
}  // namespace game
