#include "Room.h"

#include <array>
#include <cmath>

namespace sounds {

Wave Room(const Wave& dry, double seconds) {
  // Eight walls that feed each other. The lengths share no factor, so that echoes never fall together into a tone.
  constexpr std::array<size_t, 8> Lengths{557, 683, 829, 977, 1117, 1301, 1471, 1693};
  std::array<Samples, 8> walls;
  std::array<size_t, 8> at{};
  std::array<double, 8> dull{}, keep;
  for (size_t i = 0; i < walls.size(); ++i) {
    walls[i].resize(Lengths[i]);
    keep[i] = std::pow(0.001, Lengths[i] / (seconds * Rate));
  }

  Wave wet;
  wet.Resize(dry.Size() + static_cast<size_t>(seconds * Rate));
  for (size_t n = 0; n < wet.Size(); ++n) {
    std::array<double, 8> out;
    double sum = 0;
    for (size_t i = 0; i < walls.size(); ++i) {
      // Wood and felt swallow the high tones first.
      dull[i] += 0.55 * (walls[i][at[i]] - dull[i]);
      out[i] = dull[i] * keep[i];
      sum += out[i];
    }
    const double left = n < dry.Size() ? dry.Left[n] : 0, right = n < dry.Size() ? dry.Right[n] : 0;
    for (size_t i = 0; i < walls.size(); ++i) {
      walls[i][at[i]] = static_cast<float>((i % 2 ? right : left) + out[i] - sum / 4);
      at[i] = (at[i] + 1) % Lengths[i];
    }
    wet.Left[n] = static_cast<float>((out[0] - out[2] + out[4] - out[6]) / 2);
    wet.Right[n] = static_cast<float>((out[1] - out[3] + out[5] - out[7]) / 2);
  }
  return wet;
}

}  // namespace sounds
