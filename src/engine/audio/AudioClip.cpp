/*
 * Locates a clip's file at once but unpacks its samples to 16-bit stereo at 48000 Hz only on
 * demand. Prepare stores a shared future and has it filled either on the spot or by a worker.
 * IsReady polls that future and Chunk waits for it; both call Prepare first, so callers need not.
 * Seconds gets the length of an Ogg file without unpacking it, but for other files it goes through
 * Chunk.
 */
#include "engine/audio/AudioClip.h"

#include <SDL2/SDL_mixer.h>
#include <vorbis/vorbisfile.h>

#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/files/Workers.h"

namespace engine {
namespace {
// Reads Ogg Vorbis, the format of the game's clips.
class PackedSound {
 public:
  explicit PackedSound(const std::filesystem::path& file) : _isOpen(ov_fopen(file.c_str(), &_file) == 0) {}
  ~PackedSound() {
    if (_isOpen) ov_clear(&_file);
  }
  PackedSound(const PackedSound&) = delete;

  bool IsOpen() const { return _isOpen; }
  // An error comes back negative; raising it to 0 keeps it apart from the negative mark for "not
  // read yet" in AudioClip.
  double Seconds() { return std::max(ov_time_total(&_file, -1), 0.0); }
  // Gives the same as SDL_LoadWAV, in memory that SDL frees.
  bool Unpack(SDL_AudioSpec& found, Mix_Chunk& chunk) {
    const vorbis_info& info = *ov_info(&_file, -1);
    found.freq = int(info.rate);
    found.format = AUDIO_S16SYS;
    found.channels = Uint8(info.channels);
    const ogg_int64_t frames = ov_pcm_total(&_file, -1);
    constexpr ogg_int64_t most = 3600LL * AudioClip::Rate;
    // At 48000 Hz an hour in stereo is 691,200,000 bytes, which still fits the int and Uint32
    // sizes used below.
    if (frames < 0 || frames > most || info.channels > 2) return false;
    const size_t size = size_t(frames) * size_t(info.channels) * sizeof(int16_t);
    chunk.abuf = static_cast<Uint8*>(SDL_malloc(std::max<size_t>(size, 1)));
    constexpr int isBigEndian = SDL_BYTEORDER == SDL_BIG_ENDIAN, sampleBytes = 2, isSigned = 1;
    // One ov_read gives only part of the samples, 0 at the end and a negative number on an error,
    // which must not be added to the length. A file that ends early leaves alen below size and so
    // fails.
    for (long read = 1; read > 0 && chunk.alen < size; chunk.alen += Uint32(std::max(read, 0L)))
      read = ov_read(&_file, reinterpret_cast<char*>(chunk.abuf) + chunk.alen, int(size - chunk.alen), isBigEndian,
                     sampleBytes, isSigned, nullptr);
    return chunk.alen == size;
  }

 private:
  // Must stay declared before _isOpen, whose initializer fills it through ov_fopen.
  OggVorbis_File _file{};
  const bool _isOpen;
};

// SDL_mixer could read the files, too, but only with a sound card, and a clip needs its length also without one.
bool ReadSamples(const std::filesystem::path& file, Mix_Chunk& chunk) {
  SDL_AudioSpec found{};
  if (PackedSound packed(file); packed.IsOpen()) {
    if (!packed.Unpack(found, chunk)) return false;
  } else if (!SDL_LoadWAV(file.c_str(), &found, &chunk.abuf, &chunk.alen)) {
    return false;
  }
  SDL_AudioCVT change{};
  const int changes =
      SDL_BuildAudioCVT(&change, found.format, found.channels, found.freq, AUDIO_S16SYS, 2, AudioClip::Rate);
  // 0 means that the samples already have the wanted format, a negative number that SDL cannot
  // convert them.
  if (changes <= 0) return changes == 0;
  change.len = int(chunk.alen);
  // SDL converts in place, so the buffer must first grow to the largest size needed on the way;
  // len_cvt then tells how much of it is used.
  change.buf = static_cast<Uint8*>(SDL_realloc(chunk.abuf, size_t(chunk.alen) * size_t(change.len_mult)));
  chunk.abuf = change.buf;
  SDL_ConvertAudio(&change);
  chunk.alen = Uint32(change.len_cvt);
  return true;
}

std::shared_ptr<Mix_Chunk> ReadChunk(const std::filesystem::path& file) {
  // The mixer makes its chunks only while a card is open, but it frees this one like any other.
  const std::shared_ptr<Mix_Chunk> chunk(static_cast<Mix_Chunk*>(SDL_calloc(1, sizeof(Mix_Chunk))), Mix_FreeChunk);
  // Makes Mix_FreeChunk free the samples too, so abuf has to come from SDL's allocator.
  chunk->allocated = 1;
  chunk->volume = MIX_MAX_VOLUME;
  if (!ReadSamples(file, *chunk)) {
    Log::Error("{} is no sound", file.string());
    chunk->alen = 0;
  }
  return chunk;
}
}  // namespace

std::shared_ptr<AudioClip> AudioClip::Read(const std::string& path) {
  const auto file = Resources::Instance().FindFile(path, {".ogg", ".wav"});
  if (!file) return nullptr;
  auto clip = std::make_shared<AudioClip>();
  clip->_path = path;
  clip->_file = *file;
  return clip;
}

double AudioClip::Seconds() const {
  if (_seconds >= 0) return _seconds;
  PackedSound packed(_file);
  // 192000 bytes are 48000 frames of 4 bytes, which is 1 second.
  return _seconds = packed.IsOpen() ? packed.Seconds() : double(Chunk()->alen / FrameBytes) / Rate;
}

void AudioClip::Prepare() const {
  if (_chunk.valid()) return;
  constexpr double longest = 3;  // seconds; longer clips are unpacked by a worker
  const auto chunk = std::make_shared<std::promise<std::shared_ptr<Mix_Chunk>>>();
  _chunk = chunk->get_future().share();
  // Captures the path and the promise but not the clip, which may be destroyed while a worker
  // still reads.
  const auto read = [file = _file, chunk] { chunk->set_value(ReadChunk(file)); };
  // The order matters: for a file that is not Ogg, Seconds would wait in Chunk for the very future
  // that is still to be filled here.
  if (PackedSound(_file).IsOpen() && Seconds() > longest)
    Workers::Instance().Run(read);
  else
    read();
}
bool AudioClip::IsReady() const {
  Prepare();
  return _chunk.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}
Mix_Chunk* AudioClip::Chunk() const {
  Prepare();
  return _chunk.get().get();
}
}  // namespace engine
