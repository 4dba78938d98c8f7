#include "engine/audio/Audio.h"

#include <SDL2/SDL_mixer.h>
#include <dlfcn.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"

namespace engine {
namespace {
// The mixer takes new sounds and volumes this often: about 11 ms.
constexpr int BufferFrames = 512;
// Sounds fade out when they are stopped, because a sudden end clicks.
constexpr int FadeMilliseconds = 40;

// ALSA, which SDL uses, prints ten lines about a missing sound card. Our own warning is enough.
void SayNothing(const char*, int, const char*, int, const char*, ...) {}
void QuietenLibrary() {
  if (void* set = dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"))
    reinterpret_cast<int (*)(decltype(&SayNothing))>(set)(SayNothing);
}

int MixerVolume(const Audio::Voice& voice) {
  const float volume = voice.Source->Mute() ? 0 : voice.Volume * voice.Source->Volume();
  return int(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

int FreeChannel() {
  const int channels = Mix_AllocateChannels(-1);
  for (int channel = 0; channel < channels; ++channel)
    if (!Mix_Playing(channel)) return channel;
  Mix_AllocateChannels(channels * 2);
  return channels;
}
}  // namespace

Audio::Audio(bool headless) {
  if (headless) return;
  QuietenLibrary();
  _hasCard = Mix_OpenAudioDevice(AudioClip::Rate, AUDIO_S16SYS, 2, BufferFrames, nullptr, 0) == 0;
  if (!_hasCard) Log::Warning("no sound card, the game goes on in silence: {}", SDL_GetError());
}
Audio::~Audio() {
  if (_hasCard) Mix_CloseAudio();
}

void Audio::Play(Voice voice) {
  if (_hasCard) voice.Clip->Prepare();
  _voices.push_back(std::move(voice));
  if (_voices.back().Begin <= _time) Begin(_voices.back());
}

void Audio::Begin(Voice& voice) {
  if (_hasCard && !voice.Clip->IsReady()) {
    voice.Begin = _time;  // Step tries again, and the clip's time counts from then on
    return;
  }
  voice.HasBegun = true;
  const int volume = MixerVolume(voice);
  if (_hasCard) {
    voice.Channel = FreeChannel();
    for (Voice& other : _voices)  // the mixer has ended that voice a moment before our clock does
      if (&other != &voice && other.Channel == voice.Channel) other.Channel = -1;
    Mix_Volume(voice.Channel, volume);
    Mix_PlayChannel(voice.Channel, voice.Clip->Chunk(), voice.Loops ? -1 : 0);
    if (_sleeps) Mix_Pause(voice.Channel);
  }
  // A copy, because a listener may play more sounds, which moves `voice`.
  if (const auto clip = voice.Clip; volume > 0) Heard(*clip);
}

void Audio::Silence(const Voice& voice) {
  if (voice.Channel < 0) return;
  if (Mix_Volume(voice.Channel, -1) == 0)
    Mix_HaltChannel(voice.Channel);  // the mixer never ends a fade that begins in silence
  else
    Mix_FadeOutChannel(voice.Channel, FadeMilliseconds);
}

void Audio::Stop(const AudioSource& source, Which which) {
  std::erase_if(_voices, [&](const Voice& voice) {
    if (voice.Source != &source || (voice.IsOnce && which == Which::Clip)) return false;
    Silence(voice);
    return true;
  });
}

void Audio::Adjust(const AudioSource& source) {
  for (const Voice& voice : _voices)
    if (voice.Source == &source && voice.Channel >= 0) Mix_Volume(voice.Channel, MixerVolume(voice));
}

bool Audio::IsPlaying(const AudioSource& source) const {
  return std::ranges::any_of(_voices, [&](const Voice& voice) { return voice.Source == &source && !voice.IsOnce; });
}

// Skips the first frame after a sleep, because that frame is as long as the sleep was.
void Audio::Step(double seconds) {
  if (_sleeps || std::exchange(_wakes, false)) return;
  _time += seconds;
  std::erase_if(_voices, [&](const Voice& voice) {
    return voice.HasBegun && !voice.Loops && _time >= voice.Begin + voice.Clip->Seconds();
  });
  for (size_t i = 0; i < _voices.size(); ++i)
    if (!_voices[i].HasBegun && _voices[i].Begin <= _time) Begin(_voices[i]);
}

void Audio::Sleep(bool sleeps) {
  _sleeps = sleeps;
  _wakes = !sleeps;
  if (!_hasCard) return;
  if (sleeps)
    Mix_Pause(-1);
  else
    Mix_Resume(-1);
}
}  // namespace engine
