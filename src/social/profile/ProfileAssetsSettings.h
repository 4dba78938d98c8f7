#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"
#include "social/profile/MilestoneFrames.h"

namespace engine {
struct Sprite;
}

namespace game {
struct FrameDictionaryEntry : Record {
  int Id = 0;
  std::string Name;  // of its template below Profile/Frames
  int UnlockLevel = 0;
  FIELDS(Record, Id, Name, UnlockLevel)
};
struct AvatarDictionaryEntry : Record {
  int Id = 0;
  std::shared_ptr<engine::Sprite> Sprite;
  FIELDS(Record, Id, Sprite)
};

// The frames and avatars that come with the game: ScriptableObjects/ProfileAssetsSettings.
struct ProfileAssetsSettings : Record {
  // Empty, with a warning in the log, if the id is unknown.
  std::string GetFrameSpriteName(int id) const;
  // Null for avatars that do not come with the game.
  std::shared_ptr<engine::Sprite> TryGetAvatarSprite(int id) const;
  // All frames that a player of this level can wear, and the next one that he will unlock.
  std::vector<FrameDatum> GetFrameIdsUntilNextUnlockableFrame(int currentLevel) const;
  static std::shared_ptr<ProfileAssetsSettings> Read(const std::string& path);

  std::vector<FrameDictionaryEntry> FrameSpriteDictionary;  // by rising levels
  std::vector<AvatarDictionaryEntry> AvatarSpriteDictionary;
  FIELDS(Record, FrameSpriteDictionary, AvatarSpriteDictionary)
};
}  // namespace game
