#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// How fast the home screen shows what has happened: in general, and for players who are in a hurry.
class MainSceneFlowSpeedAbService final
    : public Service<MainSceneFlowSpeedAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _speeds = {}; }
  float GetBaseSpeedMultiplier() const { return _speeds.Base; }
  float GetFastSpeedMultiplier() const { return _speeds.Fast; }

 private:
  struct Speeds {
    float Base = 1.35f, Fast = 1.875f;
  };
  Speeds _speeds;
};
}  // namespace game
