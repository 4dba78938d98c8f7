/*
 * Reads the look of a merge event from its record file and answers lookups by item id and text
 * key. A missing item, text or look gives an empty one, so callers need no null check.
 */
#include "modes/merge/MergeLook.h"

#include "engine/drawing/Sprite.h"
#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"

namespace game {
std::shared_ptr<MergeLook> MergeLook::Read(const std::string& path) {
  return ReadRecordFile<MergeLook>(path);
}

const MergeItemLook& MergeLook::Item(int itemId) const {
  // The keys are ids written as decimal text: item 105 is found under "105".
  if (const auto found = Items.find(std::to_string(itemId)); found != Items.end()) return found->second;
  LogManager::LogError(LogTag::Merge, "Merge Item {0} cannot be retrieved.", itemId);
  // Static, because the returned reference must outlive this call.
  static const MergeItemLook none;
  return none;
}
std::string MergeLook::Text(const std::string& key) const {
  const auto found = Texts.find(key);
  return found == Texts.end() ? "" : LocalizedText::Choose(found->second);
}

const MergeLook& MergeLookService::Look() const {
  if (_look) return *_look;
  LogManager::LogError(LogTag::Merge, "Merge Gameplay Data cannot be retrieved.");
  static const MergeLook none;
  return none;
}
}  // namespace game
