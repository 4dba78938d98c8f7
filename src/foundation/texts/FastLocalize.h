#pragma once
#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TextForm.h"

namespace engine {
class TextRenderer;
}

namespace game {
// Finds all texts that the player reads, in the current language: FastLocalize::Get("level"). As a component it fills
// one text when its object is created; a later change of the language does not reach it.
class FastLocalize : public Component {
 public:
  static std::string Get(std::string_view term);
  // With the places {0}, {1} and so on filled: FastLocalize::Get("more", "20%").
  template <class... A>
    requires(sizeof...(A) > 0)
  static std::string Get(std::string_view term, const A&... values) {
    return FillPlaces(Get(term), {TextOf(values)...});
  }
  // In English, whatever the current language is.
  static std::string GetDefault(std::string_view term);
  // "1st", "2nd", "3rd", "4th".
  static std::string GetOrdinalNumber(int number);

  void Created() override;
  void Translate();
  const std::string& GetTerm() const { return _term; }

 private:
  std::string _term;
  bool _upperCase = false;
  OptionalRef<TextRenderer> _textToBeTranslated;
  FIELDS(Component, _term, _upperCase, _textToBeTranslated)
};
}  // namespace game
