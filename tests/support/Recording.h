#pragma once
#include <string>

// A sound file of that length as another program might write it: 8 bits, one channel, 8000 samples a second.
inline std::string Recording(double seconds) {
  const auto number = [](size_t value) {
    return std::string{char(value), char(value >> 8), char(value >> 16), char(value >> 24)};
  };
  const std::string samples(size_t(seconds * 8000), '\x90');
  return "RIFF" + number(samples.size() + 36) + "WAVEfmt " + number(16) + std::string("\1\0\1\0", 4) + number(8000) +
         number(8000) + std::string("\1\0\10\0", 4) + "data" + number(samples.size()) + samples;
}
