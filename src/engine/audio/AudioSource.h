#pragma once
#include "engine/scene/Component.h"

namespace engine {
class AudioClip;

// Plays sounds for its object. A disabled source is silent and forgets what it played.
class AudioSource : public Component {
 public:
  void Disabled() override { Stop(); }

  const std::shared_ptr<AudioClip>& Clip() const { return _clip; }
  void SetClip(std::shared_ptr<AudioClip> clip);  // another clip ends the present one
  float Volume() const { return _volume; }
  void SetVolume(float volume);
  bool Mute() const { return _mute; }
  void SetMute(bool mute);  // sounds go on silently, as with the volume at 0
  bool Loop() const { return _loop; }
  void SetLoop(bool loop) { _loop = loop; }  // counts from the next Play on

  // Plays the clip from its beginning, also if it is playing already.
  void Play();
  // Plays the clip from its beginning when the audio clock shows that many seconds.
  void PlayAt(double time);
  // Plays another clip once, in addition to all that the source plays already.
  void PlayOnce(std::shared_ptr<AudioClip> clip, float volume = 1);
  void Stop();
  // Whether the clip plays or waits for its start time. Sounds of PlayOnce do not count.
  bool IsPlaying() const;

 private:
  std::shared_ptr<AudioClip> _clip;
  float _volume = 1;
  bool _loop = false, _mute = false;
  FIELDS(Component, _clip, _volume, _loop, _mute)
};
}  // namespace engine
