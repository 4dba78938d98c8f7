#include "foundation/data/LocalizedText.h"

#include <algorithm>

#include "engine/texts/Texts.h"

namespace game {
std::string LocalizedText::Choose(const std::vector<LocalizedText>& texts) {
  const std::string_view language = NamesOf(engine::Texts::Instance().Current()).Code;
  const auto found = std::ranges::find(texts, language, &LocalizedText::Key);
  return texts.empty() ? "" : found == texts.end() ? texts.front().Value : found->Value;
}
}  // namespace game
