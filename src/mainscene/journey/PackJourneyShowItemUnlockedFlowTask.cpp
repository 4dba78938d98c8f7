/*
 * Shows the dialog for one newly unlocked pack, provided that a match level comes next and the
 * pack is downloaded. Run collects the data of the pack's items one after another, opens the
 * dialog with those it got, and goes on until no dialog is active any more.
 */
#include "mainscene/journey/PackJourneyShowItemUnlockedFlowTask.h"

#include "levels/NextLevel.h"
#include "levels/packs/ItemPackAssetManagementService.h"
#include "levels/packs/PackJourneyService.h"
#include "mainscene/journey/PackJourneyItemUnlockedDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
// A pack whose files have been lost since then must not keep the player waiting for a download.
bool PackJourneyShowItemUnlockedFlowTask::IsAvailablePreCheck() {
  return BaseMainSceneFlowTask::IsAvailablePreCheck() && NextLevel::Pending() == LevelKind::Match &&
         ItemPackAssetManagementService::IsPackDownloaded(_packIndex);
}

Routine PackJourneyShowItemUnlockedFlowTask::Run() {
  const PackJourneyItemPack* const pack = PackJourneyService::Instance().TryGetItemPack(_packIndex);
  if (!pack) co_return;
  std::vector<UnlockedItem> items;
  for (size_t i = 0; i < pack->UnlockDialogItems.size(); ++i) {
    StepwiseResult<std::shared_ptr<MatchItemData>> data;
    // Each item is awaited before the next, which keeps the pack's order; that order decides the
    // places in the grid.
    co_await ItemPackAssetManagementService::Instance().GetItemDataTask(pack->UnlockDialogItems[i], data);
    const auto& scales = pack->ItemUnlockedDialogScales;
    // A missing or non-positive scale counts as 1. With scales 1.2 and 0, only the first item is
    // enlarged.
    const float scale = i < scales.size() && scales[i] > 0 ? scales[i] : 1;
    // An item without data is left out. The others keep their own scales, because i still counts
    // the full list.
    if (data.Result()) items.push_back({data.Result(), scale});
  }
  if (items.empty()) co_return;
  DialogService::Instance().OpenDialog<PackJourneyItemUnlockedDialog>("PackJourney/PackJourneyItemUnlockedDialog",
                                                                      pack->GetPackNameUnlockText(), items);
  PackJourneyService::Instance().SendItemPackUnlockedEvt(_packIndex);
  while (DialogService::Instance().IsAnyActiveDialog()) co_await NextFrame();
}
}  // namespace game
