#pragma once
#include <map>

#include "assets/audio/AudioResource.h"
#include "assets/audio/AudioTag.h"
#include "foundation/scopes/Service.h"

namespace game {
// The table of all sounds: what each tag plays, and in which scopes its clips are in memory.
class AudioDataManager : public Service<AudioDataManager, ServiceScopeType::ApplicationScope> {
 public:
  AudioDataManager();

  // The shared resource of the tag; null for a tag without a sound.
  AudioResource* GetAudioResourceFromTag(AudioTag tag) const;
  // A resource of the caller's own, which goes through its clips independently of others; null for tags that need none.
  std::shared_ptr<AudioResource> CreateAudioResourceFromTag(AudioTag tag);
  // To be called when the scene or the level has changed.
  void ScopeChanged();

 private:
  std::map<AudioTag, std::unique_ptr<AudioResource>> _audioFiles;
  std::vector<std::weak_ptr<AudioResource>> _additionallyCreated;  // since the last change of scope
};
}  // namespace game
