#include <SDL2/SDL_mixer.h>
#include <gtest/gtest.h>

#include <cmath>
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

// Left and right by turns.
std::span<const int16_t> Samples(const AudioClip& clip) {
  return {reinterpret_cast<const int16_t*>(clip.Chunk()->abuf), clip.Chunk()->alen / sizeof(int16_t)};
}

// Of the loudest tenth of a second, since that is how long an ear adds up.
double LoudestMoment(std::span<const int16_t> samples) {
  const size_t window = 2 * AudioClip::Rate / 10;
  const auto power = [&](size_t i) { return int64_t(samples[i]) * samples[i]; };
  int64_t sum = 0, loudest = 0;
  for (size_t i = 0; i < samples.size(); ++i) {
    sum += power(i) - (i >= window ? power(i - window) : 0);
    loudest = std::max(loudest, sum);
  }
  return std::sqrt(double(loudest) / double(window));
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
      EXPECT_LT(std::abs(*std::ranges::max_element(samples, {}, [](int s) { return std::abs(s); })), INT16_MAX * 0.95)
          << clip->Path() << " is clipped";
      kinds[file->Find("kind")->Text()].push_back({clip->Path(), LoudestMoment(samples)});
    }
  }
  ASSERT_FALSE(kinds.empty());
  for (const auto& [kind, sounds] : kinds) {
    const auto [quiet, loud] = std::ranges::minmax(sounds, {}, &Loudness::Level);
    EXPECT_LT(loud.Level, 2 * quiet.Level) << kind << ": " << loud.Path << " drowns " << quiet.Path;
  }
}

TEST(Sounds, MusicGoesRoundWithoutASeam) {
  World world{{}, {.Content = {CONTENT_MADE}}};
  for (const std::string& path : Resources::Instance().List("Audio/Music", ".wav")) {
    const auto samples = Samples(*Resources::Instance().Load<AudioClip>(path));
    // A seam is a leap; the music itself makes none that is larger than what stands on either side of its end.
    const auto leap = [&](size_t i) { return std::abs(samples[i] - samples[(i + 2) % samples.size()]); };
    int usual = 1;
    for (size_t i = samples.size() - AudioClip::Rate; i < samples.size() - 2; ++i) usual = std::max(usual, leap(i));
    EXPECT_LE(std::max(leap(samples.size() - 2), leap(samples.size() - 1)), usual) << path;
  }
}
}  // namespace
