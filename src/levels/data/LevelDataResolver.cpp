#include "levels/data/LevelDataResolver.h"

#include "foundation/logging/LogManager.h"
#include "levels/data/ItemTagService.h"
#include "levels/data/LevelModifierService.h"
#include "levels/data/LevelPair.h"
#include "levels/packs/PackJourneyService.h"
#include "player/InventoryService.h"

namespace game {
std::optional<LevelPair> LevelDataResolver::ResolveLevelData(const LevelPair& level, int levelIndex) {
  LevelPair changed = level;
  LevelData& variant = changed.Variant;
  const auto mark = [&](std::string_view letters) {
    variant.set_name(AddModifiedKeywordToLevelName(variant.name(), letters));
  };
  const int currentLevel = InventoryService::Instance().CurrentLevel();
  const auto& journey = PackJourneyService::Instance();
  const std::string packTag = journey.IsNextPackLowerLevel() ? journey.TryGetLastPackTag() : "";
  if (!packTag.empty() && ItemTagService::Instance().ReplacePackTag(variant, packTag, currentLevel)) {
    mark("Q");
    LogManager::LogWarning(LogTag::Level, "Level modified because of item pack: {}", packTag);
  }
  const LevelModifierService& modifiers = LevelModifierService::Instance();
  if (modifiers.TryModifyLevel(variant, changed.Base, levelIndex)) mark(modifiers.TryGetLevelModifierTags(levelIndex));
  return ItemTagService::Instance().ResolveItemTags(changed.Base, variant);
}

std::string LevelDataResolver::AddModifiedKeywordToLevelName(std::string name, std::string_view letters) {
  const size_t first = name.find('_');
  const size_t second = first == name.npos ? first : name.find('_', first + 1);
  if (second != name.npos) name.insert(second, letters);
  return name;
}
}  // namespace game
