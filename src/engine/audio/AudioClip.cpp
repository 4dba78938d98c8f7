#include "engine/audio/AudioClip.h"

#include <SDL2/SDL_mixer.h>

#include "engine/audio/Audio.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"

namespace engine {
namespace {
// SDL_mixer would read files as well, but only with a sound card at hand, and a clip has a length without one.
bool ReadSamples(const std::filesystem::path& file, Mix_Chunk& chunk) {
  SDL_AudioSpec found{};
  if (!SDL_LoadWAV(file.c_str(), &found, &chunk.abuf, &chunk.alen)) return false;
  SDL_AudioCVT change{};
  const int changes =
      SDL_BuildAudioCVT(&change, found.format, found.channels, found.freq, AUDIO_S16SYS, 2, AudioClip::Rate);
  if (changes <= 0) return changes == 0;
  change.len = int(chunk.alen);
  change.buf = static_cast<Uint8*>(SDL_realloc(chunk.abuf, size_t(chunk.alen) * size_t(change.len_mult)));
  chunk.abuf = change.buf;
  SDL_ConvertAudio(&change);
  chunk.alen = Uint32(change.len_cvt);
  return true;
}
}  // namespace

std::shared_ptr<AudioClip> AudioClip::Read(const std::string& path) {
  const auto file = Resources::Instance().FindFile(path, {".wav"});
  if (!file) return nullptr;
  auto clip = std::make_shared<AudioClip>();
  clip->_path = path;
  clip->_file = *file;
  // A tap must be heard at once. Without a sound card most clips are never needed.
  if (Audio::Instance().HasCard()) clip->Chunk();
  return clip;
}

double AudioClip::Seconds() const {
  return double(Chunk()->alen / FrameBytes) / Rate;
}

Mix_Chunk* AudioClip::Chunk() const {
  if (_chunk) return _chunk.get();
  // The mixer makes its chunks only while a card is open, but it frees this one like any other.
  _chunk.reset(static_cast<Mix_Chunk*>(SDL_calloc(1, sizeof(Mix_Chunk))));
  _chunk->allocated = 1;
  _chunk->volume = MIX_MAX_VOLUME;
  if (!ReadSamples(_file, *_chunk)) {
    Log::Error("{}: {}", _file.string(), SDL_GetError());
    _chunk->alen = 0;
  }
  return _chunk.get();
}

void AudioClip::Free::operator()(Mix_Chunk* chunk) const {
  Mix_FreeChunk(chunk);
}
}  // namespace engine
