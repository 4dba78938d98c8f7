#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// Which of the first lessons a new player gets.
class FtueTutorialEarlyAbService final
    : public Service<FtueTutorialEarlyAbService, ServiceScopeType::ApplicationScope> {
 public:
  // One "1" or "0" for each lesson: "1,0,1,1". Any other text gives all of them.
  void Initialize(const std::string& data);
  void Reset() override { _lessons = {}; }

  bool IsTutorial1Step1Enabled() const { return _lessons.Level1Step1; }
  bool IsTutorial1Step2Enabled() const { return _lessons.Level1Step2; }
  bool IsTutorial2Enabled() const { return _lessons.Level2; }
  bool IsTutorial4Enabled() const { return _lessons.Level4; }

 private:
  struct Lessons {
    bool Level1Step1 = true, Level1Step2 = true, Level2 = true, Level4 = true;
  };
  Lessons _lessons;
};
}  // namespace game
