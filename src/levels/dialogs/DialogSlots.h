#pragma once
#include "foundation/containers/Listed.h"

// What features show in the dialogs around a level. Each feature lists its part in its own source file, and the dialogs
// know none of them:
//   static const Listed<PrelevelTag> Tag{{PrelevelTag::Place::DoubleKey, &FindDoubleKeyTag}};
// `Template` answers the path of a template, or null while there is nothing to show. What it makes sets itself up in
// Created(). Blank lines between the places keep changes of two features from conflicting.
namespace game {
// Hangs from the lower edge of the pre-level dialog and tells what the level pays. As many are seen as there is room
// for.
struct PrelevelTag {
  enum class Place {
    CollectionPack,

    Coin,

    ItemHuntBoostMode,

    DoubleKey,
  };
  Place At;
  const char* (*Template)();
};

// Stands in the dialog of a won level and shows how far a win streak has come. Only the first one is seen.
struct WinStreakBar {
  enum class Place {
    SpaceTrip,

    HelmetRush,
  };
  Place At;
  const char* (*Template)();
};

// A strip at the screen's lower edge, below the dialogs before and after a level. Its template carries a
// BottomDialogSectionBase. The first one that can show decides alone, also when it then has no template.
struct BottomDialogSection {
  enum class Place {
    RiriDuda,

    DuckRace,
  };
  Place At;
  bool (*CanShow)();
  const char* (*Template)();
};
}  // namespace game
