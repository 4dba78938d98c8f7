#include "engine/audio/AudioClip.h"

#include <SDL2/SDL_mixer.h>

#include "engine/core/Log.h"
#include "engine/files/Resources.h"

namespace engine {
std::shared_ptr<AudioClip> AudioClip::Read(const std::string& path) {
  const auto file = Resources::Instance().FindFile(path, {".wav"});
  if (!file) return nullptr;
  // SDL_mixer would read the file as well, but only with a sound card at hand, and a clip's length must be known
  // without one.
  SDL_AudioSpec found{};
  Uint8* bytes = nullptr;
  Uint32 size = 0;
  SDL_AudioCVT change{};
  if (!SDL_LoadWAV(file->c_str(), &found, &bytes, &size) ||
      SDL_BuildAudioCVT(&change, found.format, found.channels, found.freq, AUDIO_S16SYS, 2, Rate) < 0) {
    SDL_FreeWAV(bytes);
    Log::Error("{}: {}", file->string(), SDL_GetError());
    return nullptr;
  }
  auto clip = std::make_shared<AudioClip>();
  clip->_path = path;
  clip->_samples.assign(bytes, bytes + size);
  SDL_FreeWAV(bytes);
  if (change.needed) {
    clip->_samples.resize(size_t(size) * size_t(change.len_mult));
    change.buf = clip->_samples.data();
    change.len = int(size);
    SDL_ConvertAudio(&change);
    clip->_samples.resize(size_t(change.len_cvt));
  }
  // The mixer makes these only while a sound card is open.
  auto* chunk = static_cast<Mix_Chunk*>(SDL_malloc(sizeof(Mix_Chunk)));
  *chunk = {0, clip->_samples.data(), Uint32(clip->_samples.size()), MIX_MAX_VOLUME};
  clip->_chunk.reset(chunk);
  return clip;
}

void AudioClip::Free::operator()(Mix_Chunk* chunk) const {
  Mix_FreeChunk(chunk);
}
}  // namespace engine
