#include "system/AudioService.h"

#include <AudioTags.h>

#include <algorithm>

#include "assets/audio/AudioDataManager.h"
#include "database/dao/GeneralDao.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"

namespace game {
COMPONENT(AudioService);

namespace {
struct SceneMusic {
  ServiceScopeType Scene;
  AudioTag Music;
};
constexpr SceneMusic MusicOfScenes[] = {{ServiceScopeType::MainSceneScope, AudioTag::Music_MainScreen},
                                        {ServiceScopeType::GameplayScope, AudioTag::Music_GameplayScreen},
                                        {ServiceScopeType::RescueGameplayScope, AudioTag::Rescue_GameplayBackground}};

bool LetsThrough(const AudioResource& resource, AudioPlayMode mode, float amount, double clipSeconds) {
  const double passed = Clock::Instance().GameTime() - resource.LastPlayingTime;
  switch (mode) {
    case AudioPlayMode::Single:
      return passed >= clipSeconds;
    case AudioPlayMode::Frame:
      return float(Clock::Instance().FrameNumber() - resource.LastFrameCount) > amount;
    case AudioPlayMode::Time:
      return passed > amount;
    case AudioPlayMode::Multiple:
      break;
  }
  return true;
}
}  // namespace

void AudioService::Registered() {
  _sfxSource = &Object().Add<AudioSource>();
  _musicSource = &Object().Add<AudioSource>();
  _scopeCreated = ScopeManager::Instance().OnScopeCreated.Subscribe({this, [this](ServiceScopeType type) {
    for (const auto& [scene, music] : MusicOfScenes)
      if (type == scene) OnSoundScopeChange();
  }});
}

void AudioService::Initialize() {
  _musicEnabled = GeneralPreferences::MusicEnabled();
  _sfxEnabled = GeneralPreferences::SfxEnabled();
}
void AudioService::PersistAudioState() {
  GeneralPreferences::SetMusicEnabled(_musicEnabled);
  GeneralPreferences::SetSfxEnabled(_sfxEnabled);
}

void AudioService::Reset() {
  _scopeCreated.End();
}
void AudioService::Destroy() {
  RemoveExternalSources();
  _fadeTween.Kill();
  for (const auto& source : {_sfxSource, _musicSource})
    if (source) source->Stop();
}

void AudioService::SetMusicEnabled(bool enabled) {
  _musicEnabled = enabled;
  PersistAudioState();
  if (enabled)
    PlaySong();
  else
    StopSong();
}
void AudioService::SetSfxEnabled(bool enabled) {
  _sfxEnabled = enabled;
  PersistAudioState();
  SetExternalMute(!enabled);
}

// Returns whether the present scene has music; between two scenes there is none.
bool AudioService::ChooseMusic() {
  const ScopeManager& scopes = ScopeManager::Instance();
  for (const auto& [scene, music] : MusicOfScenes) {
    if (!scopes.IsScopeActive(scene)) continue;
    const int id = scopes.GetScopeId(scene);
    if (id == _lastMusicChosenScene) return bool(_musicClip);
    AudioResource* resource = AudioDataManager::Instance().GetAudioResourceFromTag(music);
    if (!resource) return false;
    _musicClip = resource->GetAudioClip();
    resource->AudioPlayed();
    _lastMusicChosenScene = id;
    return bool(_musicClip);
  }
  return false;
}

void AudioService::PlaySong() {
  const Scenes* const scenes = Scenes::Find();
  const bool isCovered = scenes && scenes->IsCovered();
  if (!IsAwake() || !_musicEnabled || _stingerLock.IsLocked() || isCovered) return StopSong();
  if (!ChooseMusic()) return;
  if (const auto& present = _musicSource->Clip(); present && present != _musicClip)
    StopSong({this, [this] { StartMusic(); }});
  else
    StartMusic();
}

void AudioService::StartMusic() {
  _fadeTween.Kill();
  _musicSource->SetClip(_musicClip);
  _musicSource->SetEnabled(true);
  _musicSource->SetVolume(1);
  _musicSource->SetLoop(true);
  if (_musicSource->IsPlaying()) return;
  _musicSource->Play();
  _musicStartedFrameNum = Clock::Instance().FrameNumber();
}

void AudioService::StopSong(Callback<> onStopped, float fadeTime) {
  _fadeTween.Kill();
  if (!_musicSource->Clip()) return onStopped();
  const auto stop = [this, onStopped = std::move(onStopped)] {
    _musicSource->SetEnabled(false);
    onStopped();
  };
  if (fadeTime <= 0) return stop();
  _fadeTween = Tween::To(_musicSource.Get(), [this] { return _musicSource->Volume(); },
                         [this](float volume) { _musicSource->SetVolume(volume); }, 0.0f, fadeTime)
                   .OnComplete({this, stop});
}

void AudioService::StopSongFinal() {
  StopSong({this, [this] { ClearMusicSource(); }});
}

void AudioService::ClearMusicSource(Callback<> onCleared) {
  if (const auto clip = _musicSource->Clip()) LogManager::LogInfo(LogTag::Audio, "Clear music: {}", clip->Path());
  _musicSource->SetClip(nullptr);
  _musicSource->SetEnabled(false);
  onCleared();
}

void AudioService::IncreaseStingerStop(float fadeTime) {
  _stingerLock.Increase();
  // Music that began in this very frame has not been heard yet, and needs no fading.
  StopSong({}, _musicStartedFrameNum == Clock::Instance().FrameNumber() ? 0 : fadeTime);
}
void AudioService::DecreaseStingerStop() {
  // A new scene has cleared the lock, also for stingers that end only now.
  if (_stingerLock.IsLocked()) _stingerLock.Decrease();
  PlaySong();
}

void AudioService::Play(AudioTag tag, AudioPlayMode mode, float amount) {
  if (!CanPlaySfx()) return;
  if (AudioResource* resource = AudioDataManager::Instance().GetAudioResourceFromTag(tag))
    PlayFromResource(*resource, mode, amount);
  else
    LogManager::LogWarning(LogTag::Audio, "Audio tag not found: {}", EnumText(tag));
}

void AudioService::PlayFromResource(AudioResource& resource, AudioPlayMode mode, float amount) {
  if (!CanPlaySfx()) return;
  const auto clip = resource.GetAudioClip();
  if (!clip) {
    LogManager::LogWarning(LogTag::Audio, "Clip of audio resource not found: {}", resource.Name());
    return;
  }
  if (!LetsThrough(resource, mode, amount, clip->Seconds())) return;
  resource.LastPlayingTime = Clock::Instance().GameTime();
  resource.LastFrameCount = Clock::Instance().FrameNumber();
  _sfxSource->PlayOnce(clip);
  resource.AudioPlayed();
}

void AudioService::PlayExternal(AudioSource& source, AudioTag tag, bool loop) {
  AudioResource* resource = AudioDataManager::Instance().GetAudioResourceFromTag(tag);
  source.SetLoop(loop);
  source.SetClip(resource ? resource->GetAudioClip() : nullptr);
  PlayExternal(source);
}
void AudioService::PlayExternal(AudioSource& source) {
  PlayScheduledExternal(source, Audio::Instance().Time());
}
void AudioService::PlayScheduledExternal(AudioSource& source, double startTime) {
  if (!CanPlaySfx()) return;
  RemoveExternal(&source);
  _externalSources.push_back(&source);
  source.SetMute(false);  // it may have been removed while effects were off
  source.PlayAt(startTime);
}

void AudioService::RemoveExternal(const Ref<AudioSource>& source) {
  if (source) source->Stop();
  std::erase_if(_externalSources, [&](const auto& known) { return !known || known == source; });
}
void AudioService::SetExternalMute(bool mute) {
  for (const auto& source : _externalSources)
    if (source) source->SetMute(mute);
}
void AudioService::RemoveExternalSources() {
  for (const auto& source : std::exchange(_externalSources, {}))
    if (source) source->Stop();
}

void AudioService::OnSoundScopeChange() {
  AudioDataManager::Instance().ScopeChanged();
  _sfxSource->Stop();
  RemoveExternalSources();
  ForgetStingerStops();
}
}  // namespace game
