/*
 * Keeps the last seen depths and the chest's place in the key preferences, the depths as one
 * comma-separated text.
 */
#include "events/duckrace/DuckRaceLastSeen.h"

#include <sstream>

#include "foundation/app/KeyPrefsUtils.h"

namespace game {
static const KeyPreference<int> FirstPlaceIndex{"DiviVoriFirstPlaceIndex"};

DuckRaceLastSeen::Depths DuckRaceLastSeen::Progress() {
  std::istringstream text(KeyPrefsUtils::DuckRaceLastSeen());
  Depths progress{};
  std::string number;
  // Numbers that are missing leave their places at 0, so "3,5" gives 3, 5, 0, 0, 0, and an empty
  // text gives zeros.
  for (int& depth : progress)
    if (std::getline(text, number, ',')) depth = std::atoi(number.c_str());
  return progress;
}
void DuckRaceLastSeen::SetProgress(const Depths& progress) {
  KeyPrefsUtils::DuckRaceLastSeen.Set(fmt::format("{}", fmt::join(progress, ",")));
}

int DuckRaceLastSeen::FirstPlace() {
  return FirstPlaceIndex();
}
void DuckRaceLastSeen::SetFirstPlace(int index) {
  FirstPlaceIndex.Set(index);
}
void DuckRaceLastSeen::Reset() {
  ResetProgress();
  SetFirstPlace(0);
}
}  // namespace game
