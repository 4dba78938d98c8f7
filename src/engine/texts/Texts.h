#pragma once
#include <array>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "engine/core/Single.h"

namespace engine {
// In the order of the columns of the text tables.
enum class Language { English, Turkish, German, French, Italian, Spanish, Portuguese, Japanese, Korean };
constexpr int LanguageCount = 9;
struct LanguageNames {
  std::string_view Code, Name;  // "en", "English"
};
const LanguageNames& NamesOf(Language language);

// What the player reads, by term. The tables are content/Texts/<feature>.csv with the columns
//   term,en,tr,de,fr,it,es,pt,ja,ko
// where a cell with commas or line breaks stands in quotes.
class Texts : public Single<Texts> {
 public:
  Language Current() const { return _current; }
  void SetCurrent(Language language) { _current = language; }

  // In English if the language lacks it. A term that no table has is shown as it is, and logged once.
  const std::string& Translate(std::string_view term) { return Translate(term, _current); }
  const std::string& Translate(std::string_view term, Language language);
  bool Has(std::string_view term);

  // By the rules of the current language: Turkish has two kinds of i.
  std::string ToUpper(std::string_view text) const;
  std::string ToLower(std::string_view text) const;

  using Row = std::array<std::string, LanguageCount>;
  const std::map<std::string, Row, std::less<>>& Terms();

 private:
  void Read(const std::string& path);

  Language _current = Language::English;
  std::map<std::string, Row, std::less<>> _terms;
  std::set<std::string, std::less<>> _missing;
  bool _isRead = false;
};
}  // namespace engine
