#include "modes/rescue/scenery/RescueScenery.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"

namespace game {
COMPONENT(RescueGameplayExitDoorController);

engine::Animator& RescueGameplayExitDoorController::Animator() const {
  return *_animator;
}
void RescueGameplayExitDoorController::PlayOpenAnimation() {
  _animator->Play("DoorOpen");
}
void RescueGameplayExitDoorController::Close() {
  _animator->Play("Closed");
}

void RescueScenery::Initialize(RescueLevelLayoutType type, const RescueLevelData& level) {
  const auto& board = RescueLevelLayoutBuilder::Instance();
  const std::string folder = "RescueLevel/" + RescueLevelDataUtils::NameOf(type);
  Instantiate(fmt::format("{}/OuterVisual{}", folder, level.outerbackgroundtype()), &board.VisualsContainer());
  _exitDoor = Instantiate(fmt::format("{}/InnerVisual{}", folder, level.gameplaybackgroundtype()), &board.LayoutRoot())
                  .GetInTree<RescueGameplayExitDoorController>();
}
}  // namespace game
