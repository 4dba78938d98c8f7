#pragma once
#include <memory>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Single.h"

namespace engine {
class AudioClip;
class AudioSource;

// The clock that sounds follow, and the sound card. Headless or without a card only the clock runs, so that a sound
// lasts as long as it would be heard.
class Audio : public Single<Audio> {
 public:
  explicit Audio(bool headless);
  ~Audio();

  // Seconds; stands still while the game sleeps.
  double Time() const { return _time; }
  // Raised when a clip begins to sound. Muted clips raise nothing.
  Event<const AudioClip&> Heard;

  // Used by AudioSource only.
  struct Voice {
    Ref<AudioSource> Source;
    std::shared_ptr<AudioClip> Clip;
    double Begin = 0;  // on this clock
    bool Loops = false, IsOnce = false;
    float Volume = 1;  // multiplied by that of the source
    int Channel = -1;  // of the mixer; -1 until the voice sounds
    bool HasBegun = false;
  };
  enum class Which { Clip, All };
  void Play(Voice voice);
  void Stop(const AudioSource& source, Which which);
  void Adjust(const AudioSource& source);  // after a change of its volume
  bool IsPlaying(const AudioSource& source) const;

  // Called by the engine: once per frame, and when the game goes to sleep or wakes.
  void Step(double seconds);
  void Sleep(bool sleeps);

 private:
  void Begin(Voice& voice);
  void Silence(const Voice& voice);

  bool _hasCard = false, _sleeps = false, _wakes = false;
  double _time = 0;
  std::vector<Voice> _voices;
};
}  // namespace engine
