/*
 * Looks up terms in the tables of Texts, and as a component puts one translated term into its text
 * object as soon as it is created.
 */
#include "foundation/texts/FastLocalize.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "engine/texts/Texts.h"

namespace game {
COMPONENT(FastLocalize);

std::string FastLocalize::Get(std::string_view term) {
  return Texts::Instance().Translate(term);
}
std::string FastLocalize::GetDefault(std::string_view term) {
  return Texts::Instance().Translate(term, Language::English);
}
// For English, 21 is looked up as 1 and gets "first", while 112 has a 1 as its tens digit, stays
// 112 and gets the general extension. In other languages just 1, 2 and 3 themselves have endings
// of their own.
std::string FastLocalize::GetOrdinalNumber(int number) {
  static constexpr std::string_view endings[] = {"first", "second", "third"};
  // English goes by the last digit, as in 21st, but not in 11th.
  const bool goesByDigit = Texts::Instance().Current() == Language::English && number / 10 % 10 != 1;
  const int counted = goesByDigit ? number % 10 : number;
  const bool hasOwn = counted >= 1 && counted <= 3;
  return fmt::to_string(number) + Get(hasOwn ? endings[counted - 1] : "ordinal_number_extension");
}

void FastLocalize::Created() {
  Translate();
}
void FastLocalize::Translate() {
  if (!_textToBeTranslated) return;
  const std::string text = Get(_term);
  _textToBeTranslated->SetText(_upperCase ? Texts::Instance().ToUpper(text) : text);
}
}  // namespace game
