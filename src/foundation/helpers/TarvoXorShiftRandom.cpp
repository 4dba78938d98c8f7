#include "foundation/helpers/TarvoXorShiftRandom.h"

#include <algorithm>
#include <limits>

#include "engine/core/Random.h"
#include "foundation/Namespace.h"

namespace game {
namespace {
constexpr std::uint32_t Positive = 0x7FFFFFFF;
constexpr double DoubleUnit = 1.0 / 2147483648.0;

std::uint64_t Widened(int value) {
  return std::uint64_t(std::int64_t(value));
}
std::uint64_t Anything() {
  return Widened(Random::Instance().Int(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}
}  // namespace

TarvoXorShiftRandom::TarvoXorShiftRandom() : _x(Anything()), _y(Anything()) {}

TarvoXorShiftRandom::TarvoXorShiftRandom(int seed) : _x(Widened(seed) << 3), _y(Widened(seed) >> 3) {}

std::uint32_t TarvoXorShiftRandom::Step() {
  std::uint64_t s1 = _x;
  const std::uint64_t s0 = _y;
  _x = s0;
  s1 ^= s1 << 23;
  _y = s1 ^ s0 ^ (s1 >> 17) ^ (s0 >> 26);
  return std::uint32_t(_y + s0);
}

int TarvoXorShiftRandom::Next() {
  return int(Step());
}

int TarvoXorShiftRandom::Next(int min, int max) {
  const std::uint32_t drawn = Step() & Positive;
  const int from = std::min(min, max);
  const std::uint32_t span = std::uint32_t(std::max(min, max)) - std::uint32_t(from);
  return span == 0 ? min : int(std::uint32_t(from) + drawn % span);
}

float TarvoXorShiftRandom::Next(float a, float b) {
  // Some processors can fuse the product and the sum below into one operation. The last bit would then differ from
  // machine to machine, so the compiler must not do it.
#pragma STDC FP_CONTRACT OFF
  const float share = float((Step() & Positive) * DoubleUnit);
  const float scaled = (b - a) * share;
  return scaled + a;
}

double TarvoXorShiftRandom::NextDouble() {
  return (Step() & Positive) * DoubleUnit;
}

void TarvoXorShiftRandom::Shift(int count) {
  for (; count > 0; --count) Step();
}
}  // namespace game
