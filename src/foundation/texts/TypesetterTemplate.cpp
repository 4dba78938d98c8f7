/*
 * Fills a text renderer, either from a localization key when it is created or from a list with one
 * text for each language.
 */
#include "foundation/texts/TypesetterTemplate.h"

#include "engine/scene/ComponentClass.h"
#include "engine/texts/Texts.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/FontMaterialUtil.h"

namespace game {
COMPONENT(TypesetterTemplate);

void TypesetterTemplate::Created() {
  TextRenderer::Created();
  if (!_termLocalizationKey.empty() && Text().empty()) SetText(FastLocalize::Get(_termLocalizationKey));
}

void TypesetterTemplate::SetLocalizations(const std::vector<std::string>& texts,
                                          const std::vector<std::string>& values) {
  const auto language = size_t(Texts::Instance().Current());
  Assert(!texts.empty(), "a text in no language");
  // A language beyond the end of the list gets the first text: with 3 texts, language 5 takes
  // index 0.
  SetText(FillPlaces(texts[language < texts.size() ? language : 0], values));
}

void TypesetterTemplate::UpdateMaterial(const std::string& name) {
  SetSharedMaterial(FontMaterialUtil::Get(name, MaskInteraction() == engine::MaskInteraction::VisibleInsideMask));
}
}  // namespace game
