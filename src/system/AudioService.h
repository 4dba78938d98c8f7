#pragma once
#include <vector>

#include "assets/audio/AudioTag.h"
#include "engine/tweens/Tween.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace engine {
class AudioClip;
class AudioSource;
}  // namespace engine

namespace game {
class AudioResource;

// Limits how often one sound plays. The comments tell what the `amount` of Play means in each mode.
enum class AudioPlayMode {
  Multiple,  // always plays
  Single,    // not before the last one is over
  Frame,     // more than that many frames; 0 is once per frame
  Time       // more than that many seconds
};

// Plays the game's sounds: one piece of music for each scene, effects by their tag, and sources that belong to other
// objects. The player's switches hold for all of them. Everything but the music falls silent when a scene begins.
class AudioService : public ComponentService<AudioService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr float DefaultFadeTime = 0.4f;

  void Registered() override;
  void Initialize();
  void Reset() override;
  void Destroy() override;

  // The player's switches; they hold for the device, whoever plays.
  bool MusicEnabled() const { return _musicEnabled; }
  void SetMusicEnabled(bool enabled);
  bool SfxEnabled() const { return _sfxEnabled; }
  void SetSfxEnabled(bool enabled);
  void PersistAudioState();

  // Starts the music of the present scene, or lets it go on.
  void PlaySong();
  void StopSong(Callback<> onStopped = {}, float fadeTime = DefaultFadeTime);
  // Stops the music and releases its clip.
  void StopSongFinal();
  void ClearMusicSource(Callback<> onCleared = {});
  // Silences the music for a short piece, until DecreaseStingerStop is called.
  void IncreaseStingerStop(float fadeTime);
  void DecreaseStingerStop();
  // Undoes all calls of IncreaseStingerStop, before a new scene or level begins.
  void ForgetStingerStops() { _stingerLock.Clear(); }

  void Play(AudioTag tag, AudioPlayMode mode = AudioPlayMode::Frame, float amount = 0);
  void PlayFromResource(AudioResource& resource, AudioPlayMode mode = AudioPlayMode::Frame, float amount = 0);

  // Plays a source that belongs to the caller. The service mutes it with the sound switch, until the source is removed
  // or destroyed, or the scene ends.
  void PlayExternal(AudioSource& source, AudioTag tag, bool loop);
  void PlayExternal(AudioSource& source);
  void PlayScheduledExternal(AudioSource& source, double startTime);  // on the audio clock
  void RemoveExternal(const Ref<AudioSource>& source);
  void SetExternalMute(bool mute);
  void RemoveExternalSources();

  // Releases the clips of closed scenes and loads those of new ones.
  void OnSoundScopeChange();

 private:
  bool ChooseMusic();
  void StartMusic();
  bool CanPlaySfx() const { return _sfxEnabled && IsAwake(); }

  Ref<AudioSource> _sfxSource, _musicSource;
  std::vector<Ref<AudioSource>> _externalSources;
  bool _sfxEnabled = true, _musicEnabled = true;
  std::shared_ptr<AudioClip> _musicClip;
  int _lastMusicChosenScene = ScopeManager::ScopeIdNone;  // the id of its scope
  Tween _fadeTween;
  LockCounter _stingerLock{"Stinger Mute Request Count"};
  long _musicStartedFrameNum = -1;
  Subscription _scopeCreated;
};
}  // namespace game
