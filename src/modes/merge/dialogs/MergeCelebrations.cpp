// What the merge event's screen celebrates: a new thing, whose picture flies to its step of the road, and the end.
#include <AudioTags.h>

#include <algorithm>

#include "collection/packs/PackShow.h"
#include "engine/scene/SceneObject.h"
#include "foundation/helpers/Frames.h"
#include "foundation/scopes/ScopeManager.h"
#include "mainscene/MenuInputService.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/rewards/RewardChest.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "modes/merge/board/MergeEnergyPanel.h"
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/board/MergeItem.h"
#include "modes/merge/board/MergePools.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "modes/merge/dialogs/MergeMarathonContent.h"
#include "modes/merge/dialogs/MergeMarathonEntry.h"
#include "modes/merge/dialogs/MergeNewItemFoundDialog.h"
#include "modes/merge/dialogs/MergeWinDialog.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
// Steps are celebrated one after the other while the player goes on. After the last one he can only watch.
void MergeInfoDialog::CelebrateStep(int level, glm::ivec2 cell) {
  _newSteps.push_back({level, cell});
  // Once set it stays set, even if a lower step is reported afterwards.
  _isEnding |= level == MergeEventService::Instance().CurrentEventData()->StepCount();
  // A running task finds the new step in the queue by itself. A second one would celebrate two
  // steps at the same time.
  if (!_steps.IsRunning())
    _steps = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, CelebrateSteps());
}
Routine MergeInfoDialog::CelebrateSteps() {
  while (!_newSteps.empty()) {
    // Copied and removed before the wait, because CelebrateStep can add to the vector meanwhile
    // and move its contents.
    const Step step = _newSteps.front();
    _newSteps.erase(_newSteps.begin());
    co_await CelebrateNow(step.Level, step.Cell);
  }
  if (_isEnding && !_end) Finish();  // a player who gave up has called Finish already
}

// Lets the item land, sends a trail from its cell to the icon on the track, and only then shows
// the progress. The item may be moved away meanwhile, so an empty cell ends the wait for its
// landing too.
Routine MergeInfoDialog::CelebrateNow(int level, glm::ivec2 cell) {
  constexpr float speed = 13.5f / 0.75f, shortest = 0.475f, longest = 0.625f;
  if (level >= MergeEventUtils::BasicNewItemFoundFlowThreshold) co_await ShowLargeItem(level, cell);
  // The item may still be flying from the button.
  co_await Until([this, cell] { return !Board().ItemAt(cell) || !Board().ItemAt(cell)->IsFlying(); });
  if (!Track().IsSeen(level)) co_await Track().ScrollTo(level);

  const int order = GetDialogSortingOrderOffset();
  SceneObject& icon = Track().Step(level).Icon();
  auto& trail = MergePools::Instance().Play("MergeNewItemTrailParticle", Board().CellAt(cell), Vec3(0), order);
  // The trail starts in the cell but then hangs on the dialog, since its way leads out of the
  // board.
  trail.Object().SetParent(&Object());
  AudioService::Instance().Play(AudioTag::Merge_Event_Item_Found_Trail);
  const float distance = glm::distance(Vec2(trail.Object().Position()), Vec2(icon.Position()));
  // The speed is 18, so a distance of 9 takes 0.5 s. Below 8.55 it takes 0.475 s, and above 11.25
  // it takes 0.625 s.
  co_await Tween::MoveTo(trail.Object(), icon.Position(), std::clamp(distance / speed, shortest, longest))
      .SetEase(Ease::InOutSine);
  trail.StopEmitting();

  MergePools::Instance().Play("MergeNewItemHitParticle", icon, Vec3(0), order);
  AudioService::Instance().Play(AudioTag::Merge_Event_Item_Found_Hit);
  co_await Seconds(Frames(5));
  ShowProgress(level);
  co_await Track().Step(level).PlayClaimAnimation(order + 880);
  // Awaited, so the packs of this step are seen to the end before the next step begins.
  co_await PackShow::PlayToTheEnd(CardPacks::Instance().TakeOpened(MergeEventService::StageClaim(level)),
                                  icon.Position());
}

Routine MergeInfoDialog::ShowLargeItem(int level, glm::ivec2 cell) {
  // Keeps the player from moving the item during the second before its dialog opens.
  LockHold input = MenuInputService::Instance().HoldInput();
  co_await Seconds(1);
  input.Release();
  // Looked up after the wait, and null if the cell is empty by then. The Ref is tested again at
  // the end because the item may be gone when the dialog closes.
  Ref<MergeItem> item = Board().ItemAt(cell);
  auto& dialog =
      DialogService::Instance().CreateDialog<MergeNewItemFoundDialog>("Dialogs/Merge/MergeNewItemFoundDialog");
  dialog.Initialize(MergeEventUtils::GetItemId(MergeEventData::MainTreeId, level), Board().CellAt(cell).Position());
  dialog.Show(true, true);
  if (item) item->SetVisible(false);
  const Ref<MergeNewItemFoundDialog> shown = &dialog;
  // The Ref turns null when the dialog is destroyed, which ends the wait.
  co_await Until([shown] { return !shown; });
  if (item) item->SetVisible(true);
}

// The player owns all of these rewards already; this only shows them.
Routine MergeInfoDialog::ShowFinale() {
  // Needs _end to be set. The copy stays the same through all the waits below.
  const MergeEventService::Finale finale = *_end;
  // Steps still being celebrated come first, so that their dialogs and trails do not mix with the
  // finale.
  co_await Until([this] { return IsNewItemFoundFlowFinished(); });
  if (!finale.GrandPrize.empty()) {
    auto& dialog = DialogService::Instance().CreateDialog<RewardDialogBase>("Dialogs/Merge/MergeGrandPrizeDialog");
    dialog.Initialize();
    dialog.Object().GetInTree<RewardChest>()->ComeFrom(_grandPrizeChest->Position());
    _grandPrizeChest->SetActive(false);
    AudioService::Instance().Play(AudioTag::Merge_Event_Grand_Prize);
    const Task prize = GenericRewardFlowController::Start(
        dialog, {.Rewards = finale.GrandPrize, .Claim = MergeEventService::GrandPrizeClaim, .IsOverlay = true});
    co_await Until([prize] { return prize.IsCompleted(); });
    ShowProgress(MergeEventService::Instance().CurrentStage());
    // The size is read before the tick is set to 0, as it is the scale to which the tick grows
    // back.
    const Vec3 size = _grandPrizeTick->LocalScale();
    _grandPrizeTick->SetLocalScale(0);
    Tween::ScaleTo(*_grandPrizeTick, size, 0.3f).SetEase(Ease::OutBack);
    co_await Seconds(0.7);
  }
  // The panel starts without the merge energy that is among the payments: with a finale.Energy of
  // 50 and payments of 5 and 10 it shows 35. Other kinds of reward are left out of the sum.
  int energy = finale.Energy;
  for (const auto& paid : finale.Paid)
    for (const RewardData& reward : paid)
      if (reward.RewardType == InventoryType::MergeEnergy) energy -= reward.Amount;
  _energyPanel->ShowLast(energy);
  co_await Board().ShowTaken(finale);
  co_await PackShow::PlayToTheEnd(CardPacks::Instance().TakeOpened(MergeEventService::ForceClaim), Vec3(0));
  // Without a grand prize there is no win dialog, and the screen closes straight after the packs.
  if (!finale.GrandPrize.empty()) {
    const Ref<MergeWinDialog> win = &MergeWinDialog::Open();
    co_await Until([win] { return !win; });
  }
  // Closes last, because the board and the energy panel are used until here.
  Close(true);
}
}  // namespace game
