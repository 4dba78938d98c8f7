#include "mainscene/pages/MainSceneBottomPanel.h"

#include <algorithm>

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/HomePageEntry.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MainSceneBottomPanel);

namespace {
constexpr float BarHeight = 1.79f, TabRise = 0.33f;
constexpr float MoreForActive = 0.25f;  // width of the tab beyond an equal share
constexpr float Depth = 20;             // from the camera: behind dialogs, in front of everything on the pages
constexpr float SlideDuration = 0.8f;
}  // namespace

float MainSceneBottomPanel::GetSafePoint() {
  return CameraService::Instance().GetBottomPosition(true) + BarHeight;
}

void MainSceneBottomPanel::Initialize(const std::vector<HomePageEntry>& pages) {
  Object().SetParent(&CameraService::Instance().Container(), false);
  _touchBlocker->SetShouldBlockPageSwiping(true);
  _touchBlocker->SetSoundEnabled(false);
  _touchBlocker->SetHapticEnabled(false);
  for (const HomePageEntry& page : pages) {
    _buttons.push_back(&Instantiate<BottomPanelButton>("UI/MainScene/BottomPanelButton", &Object()));
    _buttons.back()->Initialize(page);
  }
  Resize();
}

void MainSceneBottomPanel::Resize() {
  const auto& camera = CameraService::Instance();
  const float width = camera.ScreenWidth(), count = float(_buttons.size());
  const float edge = camera.BottomSafeOffset(), height = edge + BarHeight;
  Object().SetLocalPosition({0, camera.GetBottomPosition(false), Depth});
  _background->SetSize({width, height});
  _touchBlocker->Object().Get<BoxCollider>()->SetSize({width, height, 0});
  _background->Object().SetLocalPosition({0, height / 2, 0});

  _activeWidth = width / count + MoreForActive;
  _inactiveWidth = (width - _activeWidth) / (count - 1);
  _highlight->SetSize({_activeWidth, height + TabRise});
  _highlight->Object().SetLocalPosition({0, (height + TabRise) / 2, 0});
  for (const auto& button : _buttons) {
    button->SetWidths(_activeWidth, _inactiveWidth);
    button->Object().SetLocalPosition({0, edge, 0});
    button->Object().SetLocalScale(camera.Ratio() <= AspectRatio::Ratio3X4 ? 1.1f : 1);
  }
  ChangePage(_pageIndex, false);
}

void MainSceneBottomPanel::UpdateMarks() {
  for (const auto& button : _buttons) button->UpdateMark();
}
BottomPanelButton* MainSceneBottomPanel::GetButton(int pageIndex) const {
  const auto found = std::ranges::find(_buttons, pageIndex, [](const auto& button) { return button->PageIndex(); });
  return found == _buttons.end() ? nullptr : found->Get();
}

void MainSceneBottomPanel::ChangePage(int pageIndex, bool animated) {
  _pageIndex = pageIndex;
  _slideSequence.Kill();
  _slideSequence = Sequence::Create(this);
  const auto slide = [this](SceneObject& object, float x) {
    _slideSequence.Insert(0, Tween::MoveLocalTo(object, Axis::X, x, SlideDuration).SetEase(Ease::OutExpo));
  };
  float left = -CameraService::Instance().ScreenWidth() / 2;
  for (const auto& button : _buttons) {
    const bool isCurrent = button->PageIndex() == pageIndex;
    const float width = isCurrent ? _activeWidth : _inactiveWidth, middle = left + width / 2;
    slide(button->Object(), middle);
    if (isCurrent) slide(_highlight->Object(), middle);
    button->EnableButton(isCurrent, animated);
    left += width;
  }
  if (!animated) _slideSequence.Complete();
}

void MainSceneBottomPanel::MoveHighlightClamped(float screenMovePercentage) {
  SceneObject& highlight = _highlight->Object();
  const float end = _inactiveWidth * float(_buttons.size() - 1) / 2;
  Vec3 place = highlight.LocalPosition();
  place.x = std::clamp(place.x + _inactiveWidth * screenMovePercentage, -end, end);
  highlight.SetLocalPosition(place);
}
}  // namespace game
