#include "modes/rescue/scenery/RescueScenery.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"
#include "system/CameraService.h"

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
  SceneObject& outside =
      Instantiate(fmt::format("{}/OuterVisual{}", folder, level.outerbackgroundtype()), &board.VisualsContainer());
  // Covers a screen of any shape. The ground keeps its height, because the board stands on it.
  const auto cover = [&outside, usual = outside.LocalScale().x] {
    constexpr float ground = -5.2f;
    const auto& camera = CameraService::Instance();
    const Vec2 reach = outside.Get<SpriteRenderer>()->Size() * usual / 2.f;
    const float up = std::max((camera.ScreenHeight() / 2 + ground) / (reach.y + ground), 1.f);
    const float across = std::max(camera.ScreenWidth() / 2 / reach.x, up);
    outside.SetLocalScale(usual * Vec3(across, up, 1));
    outside.SetPosition({0, ground * (1 - up), outside.Position().z});
  };
  _screenChanged = CameraService::Instance().KeepPlaced({&outside, cover});
  _exitDoor = Instantiate(fmt::format("{}/InnerVisual{}", folder, level.gameplaybackgroundtype()), &board.LayoutRoot())
                  .GetInTree<RescueGameplayExitDoorController>();
}
}  // namespace game
