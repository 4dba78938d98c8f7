#include "mainscene/home/HomePage.h"

#include <algorithm>

#include "LevelData.pb.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "levels/data/LevelDataService.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(HomePage);

void HomePage::Initialize() {
  const Data::Level::LevelData* level = LevelDataService::Instance().LevelData();
  _playButton->Initialize(level ? level->difficulty() : 0);
  // PENDING(modes/rescue): RescueLevelPlayButtonContainer where a rescue level is ready
  // PENDING(mainscene): the crate of the next level, after a won one that of the last level, whose coins are delayed
}

void HomePage::Resize() {
  const auto& camera = CameraService::Instance();
  // As large as it was drawn, so that outlines look alike everywhere.
  const Vec2 picture = _background->Size();
  const float scale = std::max(camera.ScreenHeight() / picture.y, 1.f);
  _backgroundContainer->SetLocalScale(scale);
  _backgroundSides->SetSize({camera.ScreenWidth() / scale, picture.y});
  _backgroundSides->Object().SetActive(camera.ScreenWidth() > picture.x * scale);

  const float safePoint = MainSceneBottomPanel::GetSafePoint();
  _playButton->Object().SetLocalPosition({0, 0.717f * safePoint, 0});
}

MainSceneTopPanel& HomePage::TopPanel() const {
  return *_topPanel;
}
DefaultPlayButtonContainer& HomePage::PlayButton() const {
  return *_playButton;
}
Vec3 HomePage::GetPlayButtonPosition() const {
  return _playButton->Object().Position();
}
}  // namespace game
