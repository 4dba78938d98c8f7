#include "mainscene/flow/MainSceneFlowTaskConsumerController.h"

#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/MainSceneFlowService.h"
#include "mainscene/pages/Pages.h"

namespace game {
bool MainSceneFlowTaskConsumerController::IsConsumable() const {
  const MainSceneUI* const ui = MainSceneUI::Find();
  return ui && ui->Pages().IsPageActive(Pages::HomePageIndex);
}
void MainSceneFlowTaskConsumerController::BeforeConsumableCheck() {
  if (MainSceneFlowService::Instance().IsFlowTaskIndexToLockSet())
    _playButtonHold = MainSceneStateService::Instance().PlayButtonLock.Hold();
}
}  // namespace game
