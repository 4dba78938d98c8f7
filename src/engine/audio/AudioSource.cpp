/*
 * Turns calls on a component into voices of the shared Audio object, which does the playing. The
 * source keeps only its clip and settings: volume and mute reach sounding voices through Adjust,
 * while the loop setting is copied into a voice when it is made.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(AudioSource);

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
  if (clip == _clip) return;
  Audio::Instance().Stop(*this, Audio::Which::Clip);
  _clip = std::move(clip);
}
void AudioSource::SetVolume(float volume) {
  _volume = volume;
  Audio::Instance().Adjust(*this);
}
void AudioSource::SetMute(bool mute) {
  _mute = mute;
  Audio::Instance().Adjust(*this);
}

void AudioSource::Play() {
  PlayAt(Audio::Instance().Time());
}
void AudioSource::PlayAt(double time) {
  if (!IsAwake() || !_clip) return;
  // Sounds of PlayOnce are spared, so restarting the clip does not cut them off.
  Audio::Instance().Stop(*this, Audio::Which::Clip);
  Audio::Instance().Play({.Source = this, .Clip = _clip, .Begin = time, .Loops = _loop});
}
void AudioSource::PlayOnce(std::shared_ptr<AudioClip> clip, float volume) {
  if (!IsAwake() || !clip) return;
  Audio& audio = Audio::Instance();
  audio.Play({.Source = this, .Clip = std::move(clip), .Begin = audio.Time(), .IsOnce = true, .Volume = volume});
}
void AudioSource::Stop() {
  Audio::Instance().Stop(*this, Audio::Which::All);
}
bool AudioSource::IsPlaying() const {
  return Audio::Instance().IsPlaying(*this);
}
}  // namespace engine
