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

  // What everybody shares who plays the tag; null for a tag without a sound.
  AudioResource* GetAudioResourceFromTag(AudioTag tag) const;
  // One of the caller's own, which goes through its clips by itself; null for tags that need none.
  std::shared_ptr<AudioResource> CreateAudioResourceFromTag(AudioTag tag);
  // To be called when the scene or the level has changed.
  void ScopeChanged();

 private:
  std::map<AudioTag, std::unique_ptr<AudioResource>> _audioFiles;
  std::vector<std::weak_ptr<AudioResource>> _additionallyCreated;  // since the last change of scope
};
}  // namespace game
