#pragma once
#include "foundation/scopes/Service.h"
#include "superball/SuperBallData.h"

namespace game {
// How the super ball is earned, and what it can do.
class SuperBallAbService final : public Service<SuperBallAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  // The test is over.
  void Terminate();
  void Reset() override { _data = {}; }
  const game::SuperBallData& SuperBallData() const { return _data; }

 private:
  game::SuperBallData _data;
};
}  // namespace game
