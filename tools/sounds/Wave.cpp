#include "Wave.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <stdexcept>

namespace sounds {
namespace {

// One second-order section of the weighting that broadcasters use to measure loudness, for 48 kHz.
struct Section {
  double B0, B1, B2, A1, A2;
  double X1 = 0, X2 = 0, Y1 = 0, Y2 = 0;

  double operator()(double x) {
    double y = B0 * x + B1 * X1 + B2 * X2 - A1 * Y1 - A2 * Y2;
    X2 = X1, X1 = x, Y2 = Y1, Y1 = y;
    return y;
  }
};

// Sums of the weighted power up to each sample, so that any window is one subtraction.
std::vector<double> WeightedPower(const Wave& wave) {
  std::vector<double> sum(wave.Size() + 1);
  for (const Samples* side : {&wave.Left, &wave.Right}) {
    Section head{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585};
    Section low{1.0, -2.0, 1.0, -1.99004745483398, 0.99007225036621};
    double total = 0;
    for (size_t i = 0; i < side->size(); ++i) {
      double weighted = low(head((*side)[i]));
      total += weighted * weighted / 2;
      sum[i + 1] += total;
    }
  }
  return sum;
}

}  // namespace

void Wave::Resize(size_t size) {
  Left.resize(size);
  Right.resize(size);
}

void Wave::Scale(double factor) {
  for (Samples* side : {&Left, &Right})
    for (float& sample : *side) sample *= static_cast<float>(factor);
}

void Wave::Mix(const Samples& mono, size_t at, double level, double pan) {
  if (at + mono.size() > Size()) Resize(at + mono.size());
  const double angle = (std::clamp(pan, -1.0, 1.0) + 1) * Pi / 4;
  float left = static_cast<float>(level * std::cos(angle) * std::sqrt(2.0));
  float right = static_cast<float>(level * std::sin(angle) * std::sqrt(2.0));
  for (size_t i = 0; i < mono.size(); ++i) {
    Left[at + i] += left * mono[i];
    Right[at + i] += right * mono[i];
  }
}

double Decibels(double amplitude) {
  return 20 * std::log10(std::max(amplitude, 1e-9));
}
double Amplitude(double decibels) {
  return std::pow(10, decibels / 20);
}

double Peak(const Wave& wave) {
  double peak = 0;
  for (const Samples* side : {&wave.Left, &wave.Right})
    for (float sample : *side) peak = std::max(peak, std::abs(static_cast<double>(sample)));
  return peak;
}

double Loudness(const Wave& wave, bool whole) {
  if (wave.Size() == 0) return 0;
  std::vector<double> power = WeightedPower(wave);
  if (whole) return std::sqrt(power.back() / wave.Size());
  const size_t window = Rate / 10;
  double loudest = 0;
  for (size_t end = 0; end < power.size(); end += window / 10)
    loudest = std::max(loudest, power[end] - power[end < window ? 0 : end - window]);
  loudest = std::max(loudest, power.back() - power[power.size() <= window ? 0 : power.size() - 1 - window]);
  return std::sqrt(loudest / window);
}

void Save(const Wave& wave, const std::filesystem::path& file) {
  std::string bytes;
  auto put = [&](uint32_t value, int size) {
    for (int i = 0; i < size; ++i) bytes.push_back(static_cast<char>(value >> (8 * i)));
  };
  const uint32_t data = static_cast<uint32_t>(wave.Size() * 4);
  bytes += "RIFF", put(36 + data, 4), bytes += "WAVEfmt ";
  put(16, 4), put(1, 2), put(2, 2), put(Rate, 4), put(Rate * 4, 4), put(4, 2), put(16, 2);
  bytes += "data", put(data, 4);
  for (size_t i = 0; i < wave.Size(); ++i)
    for (float sample : {wave.Left[i], wave.Right[i]})
      put(static_cast<uint16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)), 2);

  std::filesystem::create_directories(file.parent_path());
  std::ofstream out(file, std::ios::binary);
  out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  if (!out.flush()) throw std::runtime_error(file.string() + ": cannot be written");
}

}  // namespace sounds
