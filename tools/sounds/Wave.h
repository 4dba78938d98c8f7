#pragma once
#include <filesystem>
#include <vector>

namespace sounds {

constexpr double Pi = 3.14159265358979323846;
constexpr int Rate = 48000;

using Samples = std::vector<float>;

// A finished or growing sound in stereo, full scale at 1.
struct Wave {
  Samples Left, Right;

  size_t Size() const { return Left.size(); }
  void Resize(size_t size);
  void Scale(double factor);
  // Grows as needed. `pan` runs from -1 (left) to 1 (right) at constant power.
  void Mix(const Samples& mono, size_t at, double level, double pan);
};

double Decibels(double amplitude);
double Amplitude(double decibels);

// Highest sample of either side.
double Peak(const Wave& wave);

// How loud the sound is to an ear, as an amplitude: low and high tones count as people hear them. A short sound counts
// by its loudest tenth of a second, which is about the time over which hearing adds up; `whole` takes the average.
double Loudness(const Wave& wave, bool whole);

// Ogg Vorbis, in stereo. Throws when the file cannot be written.
void Save(const Wave& wave, const std::filesystem::path& file);

}  // namespace sounds
