#include <SDL2/SDL_mixer.h>
#include <gtest/gtest.h>

#include <cmath>
#include <deque>
#include <numeric>
#include <span>

#include "engine/audio/AudioClip.h"
#include "engine/scene/Value.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
struct Loudness {
  std::string Path;
  double Level;
};

// The samples of the left and the right channel by turns.
std::span<const int16_t> Samples(const AudioClip& clip) {
  return {reinterpret_cast<const int16_t*>(clip.Chunk()->abuf), clip.Chunk()->alen / sizeof(int16_t)};
}

struct Measure {
  int Peak = 0;
  double Average = 0;
  double Loudest = 0;  // of all tenths of a second, since that is how long an ear adds up
};
Measure Listen(std::span<const int16_t> samples) {
  constexpr size_t block = 2 * AudioClip::Rate / 100;
  Measure measure;
  std::deque<double> last(10);
  for (size_t from = 0; from < samples.size(); from += block) {
    double power = 0;
    for (const int sample : samples.subspan(from, std::min(block, samples.size() - from))) {
      measure.Peak = std::max(measure.Peak, std::abs(sample));
      power += sample * sample;
    }
    measure.Average += power / double(samples.size());
    last.pop_front();
    last.push_back(power);
    measure.Loudest = std::max(measure.Loudest, std::accumulate(last.begin(), last.end(), 0.0));
  }
  return measure;
}

// Whether a sound clicks when it is repeated: the leap from its end to its beginning is larger than its usual ones.
bool HasSeam(std::span<const int16_t> samples) {
  const size_t size = samples.size();
  const auto leap = [&](size_t i) { return std::abs(samples[i] - samples[(i + 2) % size]); };
  int usual = 0;
  for (size_t i = size - std::min<size_t>(size, AudioClip::Rate); i < size - 2; ++i) usual = std::max(usual, leap(i));
  return std::max(leap(size - 2), leap(size - 1)) > usual;
}

TEST(Sounds, BelongTogether) {
  World world{{}, {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};
  std::map<std::string, std::vector<Loudness>> kinds;
  for (const std::string& recipe : Resources::Instance().List("Audio", ".json")) {
    if (recipe == "Audio/Kit") continue;
    const auto file = Value::FromFile(recipe);
    ASSERT_TRUE(file);
    std::vector<std::string> takes{""};
    if (const auto more = file->Find("takes")) {
      takes.resize(more->Size());
      for (size_t i = 0; i < takes.size(); ++i) takes[i] = (*more)[i].Text();
    }
    for (const std::string& take : takes) {
      const auto clip = Resources::Instance().Load<AudioClip>(recipe + take);
      ASSERT_TRUE(clip) << recipe + take;
      const auto samples = Samples(*clip);
      const Measure measure = Listen(samples);
      EXPECT_LT(measure.Peak, INT16_MAX * 0.95) << clip->Path() << " is clipped";
      if (file->Find("score") || file->Find("round")) EXPECT_FALSE(HasSeam(samples)) << clip->Path();
      const double level = file->Find("score") ? measure.Average : measure.Loudest;
      kinds[file->Find("kind")->Text()].push_back({clip->Path(), std::sqrt(level)});
    }
  }
  ASSERT_FALSE(kinds.empty());
  for (const auto& [kind, sounds] : kinds) {
    const auto [quiet, loud] = std::ranges::minmax(sounds, {}, &Loudness::Level);
    EXPECT_LT(loud.Level, 2 * quiet.Level) << kind << ": " << loud.Path << " drowns " << quiet.Path;
  }
}

}  // namespace
