/*
 * Opens the dialog that shows the packs, waits until it is gone, and can let the celebrations
 * follow.
 */
#include "collection/packs/PackShow.h"

#include "collection/packs/DirectPackClaimDialog.h"
#include "collection/sets/Celebrations.h"
#include "mainscene/MainSceneStateService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
Routine PackShow::Play(CardPacks::Results packs, Vec3 from, float height) {
  if (packs.empty()) co_return;
  // Both holds live as long as this routine, so the buttons and the lane come free when it ends.
  const auto buttons = MainSceneStateService::Instance().HoldAllButtons();
  const auto lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).ConsumeLock.Hold();
  const Ref shown = &DialogService::Instance().OpenDialogAbove<DirectPackClaimDialog>(
      "Dialogs/Collection/DirectPackClaimDialog", std::move(packs), from, height);
  co_await Until([shown] { return !shown; });
}
Routine PackShow::PlayToTheEnd(CardPacks::Results packs, Vec3 from, float height) {
  // Passed as a copy, because the celebrations need the packs afterwards.
  co_await Play(packs, from, height);
  co_await Celebrations::Play(std::move(packs));
}
}  // namespace game
