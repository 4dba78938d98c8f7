/*
 * Reads and rewrites the text by scanning its entries in order, without building a map.
 */
#include "modes/merge/DelimitedIntPairStore.h"

#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"

namespace game {
static bool IsOf(std::string_view entry, int key) {
  const size_t comma = entry.find(',');
  return comma != entry.npos && ParseInt(entry.substr(0, comma)) == key;
}
// An entry with an unreadable value is passed over: "4,x|4,12" gives 12 for key 4.
int DelimitedIntPairStore::GetValue(const std::string& text, int key) {
  for (const std::string_view entry : Split(text, "|"))
    if (IsOf(entry, key))
      if (const auto value = ParseInt(entry.substr(entry.find(',') + 1))) return *value;
  return 0;
}
std::string DelimitedIntPairStore::SetValue(const std::string& text, int key, int value) {
  std::string changed;
  bool isSet = false;
  const auto add = [&changed](std::string_view entry) { (changed += changed.empty() ? "" : "|") += entry; };
  // Only the first entry of the key is replaced, in its place, and GetValue finds that one first.
  // Later duplicates stay, empty entries are dropped.
  for (const std::string_view entry : Split(text, "|"))
    if (!isSet && IsOf(entry, key))
      isSet = true, add(fmt::format("{},{}", key, value));
    else if (!entry.empty())
      add(entry);
  if (!isSet) add(fmt::format("{},{}", key, value));
  return changed;
}
}  // namespace game
