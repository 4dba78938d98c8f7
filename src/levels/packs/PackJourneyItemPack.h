#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// A set of new things that comes with a certain level, from a file in content/PackData.
struct PackJourneyItemPack : Record {
  int PackIndex = 0;
  std::string PackTag;  // the first tag of its things
  int UnlockLevel = 0;
  // What the player is shown when he gets it, and how large; 0 leaves a thing as it is.
  std::vector<int> UnlockDialogItems;
  std::vector<float> ItemUnlockedDialogScales;
  // When a newer version of the game will have one more pack, as "2027-03-01". Only the last pack needs it, and only
  // when that is certain: players see the time running.
  std::string NextPackDate;
  FIELDS(Record, PackIndex, PackTag, UnlockLevel, UnlockDialogItems, ItemUnlockedDialogScales, NextPackDate)

  std::string NameLocalizationKey() const;
  std::string GetPackName() const;
  std::string GetPackNameUnlockText() const;
  bool IsDownloaded() const;
};
}  // namespace game
