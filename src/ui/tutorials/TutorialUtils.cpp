#include "ui/tutorials/TutorialUtils.h"

#include "system/CameraService.h"

namespace game {
SceneObject& TutorialUtils::InstantiateTutorialObject(const std::string& name, float z) {
  SceneObject& piece = Instantiate("Tutorial/Tutorial" + name, &CameraService::Instance().Container());
  piece.SetLocalPosition({0, 0, z});
  return piece;
}
}  // namespace game
