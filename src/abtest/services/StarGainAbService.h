#pragma once
#include <array>
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// Which share of a level's time must be left for one, two and three stars.
using StarRatios = std::array<float, 3>;

class StarGainAbService final : public Service<StarGainAbService, ServiceScopeType::ApplicationScope> {
 public:
  // The ratios stay until the game is restarted, even if the test ends before.
  void Initialize(const std::string& data);
  // From normal (0) to ultra hard (3); any other difficulty counts as normal.
  const StarRatios& GetStarRatios(int difficulty) const {
    return _ratios[difficulty >= 1 && difficulty <= 3 ? size_t(difficulty) : 0];
  }

 private:
  std::array<StarRatios, 4> _ratios{{{0, 0.2f, 0.4f}, {0, 0.06f, 0.12f}, {0, 0.04f, 0.08f}, {0, 0.03f, 0.06f}}};
};
}  // namespace game
