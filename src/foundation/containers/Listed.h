#pragma once
#include <algorithm>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// One entry of a list that features fill from their own source files, so that the list's reader knows none of them:
//   static const Listed<LevelWarning> Warning{{LevelWarning::Place::TreasureCave, "TreasureCave", &IsPlaying}};
// An entry's `At` says where it stands, whichever file was linked first. A new feature adds its place to that enum.
template <class Entry>
class Listed {
 public:
  explicit Listed(Entry entry) {
    auto& all = List();
    all.insert(std::ranges::upper_bound(all, entry.At, {}, &Entry::At), std::move(entry));
  }
  static const std::vector<Entry>& All() { return List(); }

 private:
  static std::vector<Entry>& List() {
    static std::vector<Entry> all;
    return all;
  }
};
}  // namespace game
