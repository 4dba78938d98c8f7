#include "mainscene/MainSceneUI.h"

#include "engine/scene/ComponentClass.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "system/CameraService.h"
#include "ui/FadingAndFloatingText.h"

namespace game {
COMPONENT(MainSceneUI);

void MainSceneUI::Initialize() {
  TopPanel().Initialize();
  _homePage->Initialize();
  _screenChanged = CameraService::Instance().OnCameraSizeChanged.Subscribe({this, [this] {
                                                                              TopPanel().Resize();
                                                                              _homePage->Resize();
                                                                            }});
}
HomePage& MainSceneUI::HomePage() const {
  return *_homePage;
}
MainSceneTopPanel& MainSceneUI::TopPanel() const {
  return _homePage->TopPanel();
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
