#pragma once
#include "engine/scene/Component.h"

namespace engine {
class AudioClip;

// Plays sounds for its object. Switched off, it is silent and forgets what it played.
class AudioSource : public Component {
 public:
  void Disabled() override { Stop(); }

  const std::shared_ptr<AudioClip>& Clip() const { return _clip; }
  void SetClip(std::shared_ptr<AudioClip> clip);  // another clip ends the present one
  float Volume() const { return _volume; }
  void SetVolume(float volume);
  bool Mute() const { return _mute; }
  void SetMute(bool mute);  // time goes on, as with the volume at 0
  bool Loop() const { return _loop; }
  void SetLoop(bool loop) { _loop = loop; }  // counts from the next Play on

  // The clip from its beginning, again if it plays already.
  void Play();
  // The same when the audio clock shows that many seconds.
  void PlayAt(double time);
  // Over everything that the source plays already.
  void PlayOnce(std::shared_ptr<AudioClip> clip, float volume = 1);
  void Stop();
  // The clip is heard or waits for its time; what plays once does not count.
  bool IsPlaying() const;

 private:
  std::shared_ptr<AudioClip> _clip;
  float _volume = 1;
  bool _loop = false, _mute = false;
  FIELDS(Component, _clip, _volume, _loop, _mute)
};
}  // namespace engine
