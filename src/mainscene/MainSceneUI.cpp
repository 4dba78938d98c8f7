#include "mainscene/MainSceneUI.h"

#include "engine/scene/ComponentClass.h"
#include "mainscene/MenuInputService.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/pages/HomePageEntry.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "system/CameraService.h"
#include "ui/FadingAndFloatingText.h"

namespace game {
COMPONENT(MainSceneUI);

void MainSceneUI::Initialize() {
  TopPanel().Initialize();
  _bottomPanel->Initialize(Listed<HomePageEntry>::All());
  _pages->Initialize();
  _screenChanged = CameraService::Instance().OnCameraSizeChanged.Subscribe({this, [this] {
    MenuInputService::Instance().ResetSwipe();
    TopPanel().Resize();
    _bottomPanel->Resize();
    _pages->Resize();
  }});
}
// The bar is a child of the camera, which outlives the home screen.
void MainSceneUI::Destroyed() {
  if (_bottomPanel) _bottomPanel->Object().DestroyNow();
}

Pages& MainSceneUI::Pages() const {
  return *_pages;
}
HomePage& MainSceneUI::HomePage() const {
  return _pages->HomePage();
}
MainSceneTopPanel& MainSceneUI::TopPanel() const {
  return HomePage().TopPanel();
}
MainSceneBottomPanel& MainSceneUI::BottomPanel() const {
  return *_bottomPanel;
}

void MainSceneUI::ChangePage(int pageIndex, bool animated, int triggerReason, Callback<> onComplete) {
  const int target = _pages->ClosestTo(pageIndex);
  if (target == _pages->CurrentPageIndex()) return _pages->CallWhenStill(std::move(onComplete));
  ShowPage(target, animated, triggerReason, std::move(onComplete));
}
void MainSceneUI::ChangePageBySwipe(int pageIndex) {
  const int target = _pages->ClosestTo(pageIndex);
  const auto page = std::ranges::find(Listed<HomePageEntry>::All(), target, &HomePageEntry::At);
  if (page->Press && target != _pages->CurrentPageIndex()) return page->Press();
  ShowPage(target, true, PageTriggerSourceType::None, {});
}
void MainSceneUI::ShowPage(int pageIndex, bool animated, int triggerReason, Callback<> onComplete) {
  MenuInputService::Instance().ResetSwipe();
  _bottomPanel->ChangePage(pageIndex, animated);
  _pages->ChangePage(pageIndex, animated, triggerReason, std::move(onComplete));
}
bool MainSceneUI::TryStopPageTransition() {
  if (!_pages->IsInTransition()) return false;
  _pages->StopPageTransition();
  _bottomPanel->StopPageTransition();
  return true;
}
void MainSceneUI::DragPages(float distance) {
  _pages->Drag(distance);
  _bottomPanel->MoveHighlightClamped(-distance / CameraService::Instance().ScreenWidth());
}

void MainSceneUI::PrepareFloatingMessage(const std::string& message, Vec3 position, SortingLayer layer) {
  _floatingText->SetSortingLayer(layer);
  _floatingText->SetPosition(position);
  _floatingText->SetText(message);
}
void MainSceneUI::ShowFloatingMessageAtPosition(const std::string& message, Vec3 position, SortingLayer layer) {
  PrepareFloatingMessage(message, position, layer);
  _floatingText->DoAnimation(false);
}
void MainSceneUI::ShowFloatingMessageAtPositionWithDuration(const std::string& message, Vec3 position,
                                                            SortingLayer layer, float floatAmount, float fadeDuration,
                                                            float floatDuration) {
  PrepareFloatingMessage(message, position, layer);
  _floatingText->DoAnimation(floatDuration, fadeDuration, floatAmount, false);
}
void MainSceneUI::DisableFloatingMessage() {
  _floatingText->KillAnimation();
}
}  // namespace game
