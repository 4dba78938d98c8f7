/*
 * Finds texts by term and language, and changes case by the rules of the current language. The
 * tables are read when Terms is first called, which Has and Translate do before they search, so
 * `_terms` should be reached through it. Rows with errors are logged and left out, while the rest
 * of their table stays usable.
 */
#include "engine/texts/Texts.h"

#include <clocale>
#include <cwctype>

#include "engine/core/Log.h"
#include "engine/core/Unicode.h"
#include "engine/files/Resources.h"

namespace engine {
namespace {
// Stands in the order of Language, which is used as an index here and in each row. The codes also
// form the first row that Read expects.
constexpr LanguageNames Languages[LanguageCount] = {{"en", "English"},    {"tr", "Turkish"},  {"de", "German"},
                                                    {"fr", "French"},     {"it", "Italian"},  {"es", "Spanish"},
                                                    {"pt", "Portuguese"}, {"ja", "Japanese"}, {"ko", "Korean"}};

// Takes the next row off the front of a sheet.
std::vector<std::string> TakeRow(std::string_view& sheet) {
  // Starts with one cell, so a blank line gives a single empty one. The row `"a ""b"", c",d` gives
  // the cells `a "b", c` and `d`. Line breaks within quotes are kept, carriage returns are
  // dropped.
  std::vector<std::string> cells(1);
  bool isQuoted = false;
  size_t i = 0;
  for (; i < sheet.size() && (isQuoted || sheet[i] != '\n'); ++i) {
    const char c = sheet[i];
    if (c == '"' && isQuoted && sheet.substr(i + 1).starts_with('"'))
      cells.back() += sheet[++i];
    else if (c == '"')
      isQuoted = !isQuoted;
    else if (c == ',' && !isQuoted)
      cells.emplace_back();
    else if (c != '\r')
      cells.back() += c;
  }
  // Also takes the line break, which may be missing after the last row.
  sheet.remove_prefix(std::min(i + 1, sheet.size()));
  return cells;
}

// `first` and `second` each hold a letter and its replacement, for letters that Turkish treats in its own way.
std::string ChangeCase(std::string_view text, wint_t (*change)(wint_t, locale_t), std::pair<char32_t, char32_t> first,
                       std::pair<char32_t, char32_t> second) {
  // Made once, and independent of the locale that the process has set.
  static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  std::u32string characters = ToCharacters(text);
  // The exceptions go before the general rule. Characters are replaced one for one, so their
  // number stays the same; empty pairs merely map zero to itself.
  for (char32_t& c : characters)
    c = c == first.first ? first.second : c == second.first ? second.second : char32_t(change(wint_t(c), unicode));
  return ToText(characters);
}
}  // namespace

const LanguageNames& NamesOf(Language language) {
  return Languages[int(language)];
}

// The flag is set before reading, so the tables are read once even if some of them fail.
const std::map<std::string, Texts::Row, std::less<>>& Texts::Terms() {
  if (!std::exchange(_isRead, true))
    for (const std::string& path : Resources::Instance().List("Texts", ".csv")) Read(path);
  return _terms;
}

void Texts::Read(const std::string& path) {
  const std::string text = Resources::Instance().ReadText(path).value_or("");
  std::string_view sheet = text;
  std::vector<std::string> columns{"term"};
  for (const auto& language : Languages) columns.emplace_back(language.Code);
  // Cells are later taken by position, so names and order must match exactly. A file that could
  // not be read counts as empty and is reported here too.
  if (TakeRow(sheet) != columns) return Log::Error("{}.csv: the first row should name the columns", path);
  while (!sheet.empty()) {
    const auto cells = TakeRow(sheet);
    const std::string& term = cells[0];
    // This check comes first because the next ones rely on it: a full row has a term and nine
    // texts, just what fits a Row. Of two rows with the same term, also from different tables, the
    // first one stays.
    if (cells.size() != columns.size())
      Log::Error("{}.csv: {}: {} cells in place of {}", path, term, cells.size(), columns.size());
    else if (cells[1].empty())
      Log::Error("{}.csv: {}: lacks English", path, term);
    else if (Row row; std::copy(cells.begin() + 1, cells.end(), row.begin()), !_terms.emplace(term, row).second)
      Log::Error("{}.csv: {}: stands in the tables twice", path, term);
  }
}

bool Texts::Has(std::string_view term) {
  return Terms().contains(term);
}

// The reference stays valid when more terms are added, since maps and sets do not move their
// entries.
const std::string& Texts::Translate(std::string_view term, Language language) {
  if (const auto found = Terms().find(term); found != _terms.end()) {
    const std::string& text = found->second[size_t(language)];
    // Read accepts no row without English, so this fallback has a text.
    return text.empty() ? found->second[size_t(Language::English)] : text;
  }
  // A repeated term finds its earlier entry, which gives the same string again without another
  // warning. An empty term is not logged at all.
  const auto [missing, isNew] = _missing.emplace(term);
  if (isNew && !term.empty()) Log::Warning("no text for the term {}", term);
  return *missing;
}

// In Turkish "ılık iz" becomes "ILIK İZ"; in the other languages i becomes I.
std::string Texts::ToUpper(std::string_view text) const {
  if (_current == Language::Turkish) return ChangeCase(text, towupper_l, {U'i', U'İ'}, {U'ı', U'I'});
  return ChangeCase(text, towupper_l, {}, {});
}
// The reverse pairs: "ISI" becomes "ısı" in Turkish and "isi" elsewhere.
std::string Texts::ToLower(std::string_view text) const {
  if (_current == Language::Turkish) return ChangeCase(text, towlower_l, {U'I', U'ı'}, {U'İ', U'i'});
  return ChangeCase(text, towlower_l, {}, {});
}
}  // namespace engine
