#pragma once
#include <cstdint>

namespace game {
// Random numbers that can be repeated: the same seed and the same order of draws give the same ones on every machine.
class IRandom {
 public:
  virtual ~IRandom() = default;
  // Any number, also a negative one.
  virtual int Next() = 0;
  // From the smaller bound to below the larger one.
  virtual int Next(int min, int max) = 0;
  // From a to b; b itself may come.
  virtual float Next(float a, float b) = 0;
  // From 0 to below 1.
  virtual double NextDouble() = 0;
  // Skips `count` draws.
  virtual void Shift(int count) = 0;
};

// Every draw costs exactly one step, whatever is asked for. Levels, cards and opponents are made from these numbers, so
// not a single bit may change.
class TarvoXorShiftRandom final : public IRandom {
 public:
  // Starts with a random seed.
  TarvoXorShiftRandom();
  // Seed 0 gives zeros only.
  explicit TarvoXorShiftRandom(int seed);

  int Next() override;
  int Next(int min, int max) override;
  float Next(float a, float b) override;
  double NextDouble() override;
  void Shift(int count) override;

 private:
  std::uint32_t Step();

  std::uint64_t _x, _y;
};
}  // namespace game
