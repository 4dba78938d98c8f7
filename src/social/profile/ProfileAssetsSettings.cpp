#include "social/profile/ProfileAssetsSettings.h"

#include <algorithm>

#include "engine/drawing/Sprite.h"
#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"

namespace game {
std::shared_ptr<ProfileAssetsSettings> ProfileAssetsSettings::Read(const std::string& path) {
  return ReadRecordFile<ProfileAssetsSettings>(path);
}

std::string ProfileAssetsSettings::GetFrameSpriteName(int id) const {
  const auto found = std::ranges::find(FrameSpriteDictionary, id, &FrameDictionaryEntry::Id);
  if (found != FrameSpriteDictionary.end()) return found->Name;
  LogManager::LogWarning(LogTag::Profile, "Frame sprite with ID {} not found in ProfileAssetsSettings.", id);
  return "";
}
std::shared_ptr<Sprite> ProfileAssetsSettings::TryGetAvatarSprite(int id) const {
  const auto found = std::ranges::find(AvatarSpriteDictionary, id, &AvatarDictionaryEntry::Id);
  return found == AvatarSpriteDictionary.end() ? nullptr : found->Sprite;
}
std::vector<FrameDatum> ProfileAssetsSettings::GetFrameIdsUntilNextUnlockableFrame(int currentLevel) const {
  std::vector<FrameDatum> frames;
  for (const FrameDictionaryEntry& entry : FrameSpriteDictionary) {
    frames.push_back({entry.Id, entry.UnlockLevel});
    if (entry.UnlockLevel > currentLevel) break;
  }
  return frames;
}
}  // namespace game
