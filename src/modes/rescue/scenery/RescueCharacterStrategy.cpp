#include "modes/rescue/scenery/RescueCharacterStrategy.h"

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(RescueGameplayCharacterController);

engine::Animator& RescueGameplayCharacterController::Animator() const {
  return *_animator;
}

namespace {
// He is held where he is until the level is won.
class StaticCharacter final : public RescueCharacterStrategy {
 public:
  StaticCharacter(RescueGameplayCharacterController& character, std::string idleState, std::string winTrigger,
                  const RescueEndingTimes& times)
      : RescueCharacterStrategy(character), _winTrigger(std::move(winTrigger)), _times(times) {
    character.Animator().Play(idleState);
  }
  float WallT() const override { return 0; }
  bool DrivesWallProgress() const override { return false; }
  RescueEndingTimes Times() const override { return _times; }
  std::string WinTrigger() const override { return _winTrigger; }

 private:
  const std::string _winTrigger;
  const RescueEndingTimes _times;
};

constexpr RescueEndingTimes BridgeTimes{.DoorOpens = 113 / 60.f,
                                        .WinCompletes = 185 / 60.f,
                                        .FailToonStarts = 62 / 60.f,
                                        .IrisStarts = 2.85f,
                                        .LossCompletes = 3.1166666f};
constexpr RescueEndingTimes AtlasTimes{.DoorOpens = 0,
                                       .WinCompletes = 209 / 60.f,
                                       .FailToonStarts = 41 / 60.f,
                                       .IrisStarts = 2.2833333f,
                                       .LossCompletes = 2.6833334f};
}  // namespace

std::unique_ptr<RescueCharacterStrategy> RescueCharacterStrategy::Create(RescueLevelLayoutType type,
                                                                         RescueGameplayCharacterController& character) {
  if (type == RescueLevelLayoutType::WallBridge)
    return std::make_unique<StaticCharacter>(character, "Struggle", "WallBridgeWin", BridgeTimes);
  if (type == RescueLevelLayoutType::Atlas)
    return std::make_unique<StaticCharacter>(character, "AtlasIdle", "AtlasWin", AtlasTimes);
  return nullptr;
}
}  // namespace game
