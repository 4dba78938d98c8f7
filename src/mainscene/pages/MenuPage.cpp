#include "mainscene/pages/MenuPage.h"

#include <algorithm>

#include "engine/physics/Collider.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "system/CameraService.h"

namespace game {
Rect MenuPageWithTitle::ResizeMainView() {
  const auto& camera = CameraService::Instance();
  const float width = camera.ScreenWidth(), top = camera.GetTopPosition(true);
  _topPanelContainer->SetLocalPosition({0, top, 0});
  const float height = _topPanelLength + camera.TopSafeOffset();
  _topPanelBackground->SetSize({width, height});
  _topPanelBackground->Object().SetLocalPosition({0, height / 2 - _topPanelLength, 0});

  _background->SetSize({width, std::max(_background->Sprite()->Size.y, camera.ScreenHeight())});
  // A page that lies on another one keeps touches from it.
  if (auto* touched = _background->Object().Get<BoxCollider>()) touched->SetSize(Vec3(_background->Size(), 0));

  const float bottom = MainSceneBottomPanel::GetSafePoint();
  return {-width / 2, bottom, width, top - _topPanelLength - bottom};
}
}  // namespace game
