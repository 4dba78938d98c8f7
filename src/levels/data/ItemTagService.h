#pragma once
#include <optional>
#include <string>

#include "foundation/scopes/Service.h"
#include "levels/data/ItemTags.h"

namespace game {
// Finds the items that a level asks for by their tags, among those that this player has.
class ItemTagService final : public Service<ItemTagService, ServiceScopeType::ApplicationScope> {
 public:
  // Call after the item types have been read.
  void Initialize();
  // Draws from the generator of the level, so the same seed gives the same items.
  std::optional<LevelPair> ResolveItemTags(const LevelBaseData& base, const LevelData& variant) const;
  bool ReplacePackTag(LevelData& variant, const std::string& packTag, int currentLevel) const;

 private:
  std::optional<ItemTags> _tags;
};
}  // namespace game
