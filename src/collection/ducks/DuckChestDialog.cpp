/*
 * Shows the chests with their rewards and prices, and leads from a tap on one to the dialog that
 * hands out its content. DuckChestView only displays and reports taps; DuckChestDialog asks the
 * season, has DuckChestService take the payment, closes itself and starts the reward flow. Costs,
 * rewards and duck counts are read from the service each time they are needed. The end callback
 * has one owner at a time: this dialog until a chest is paid, the reward flow afterwards.
 */
#include "collection/ducks/DuckChestDialog.h"

#include "collection/ducks/DuckChestService.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/RecolorController.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/rewards/GenericChestRewardDialog.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/rewards/MultipleRewardView.h"
#include "mainscene/rewards/RewardChest.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(DuckChestView);
COMPONENT(DuckChestDialog);

static DuckChestService& Ducks() {
  return DuckChestService::Instance();
}

void DuckChestView::Initialize(Callback<> onOpen) {
  const auto rewards = Ducks().GetDuckChestRewards(_chestType);
  _rewards->Fill({4.8f, 1.6f}, rewards, 6);
  _cost->SetText(LocalizationUtils::ToGroupedString(Ducks().GetDuckCost(_chestType)));
  _chest->AssignAction({this, [this] { ShowTooltip(); }});
  _openButton->AssignAction(std::move(onOpen));
  // The button's first state has to be set here; later ones come from ShowDucks whenever the
  // amount of ducks changes.
  UpdateCost();
}
void DuckChestView::UpdateCost() {
  _openButton->SetButtonActiveState(Ducks().GetTotalDuckCount() >= Ducks().GetDuckCost(_chestType));
}
Vec3 DuckChestView::ChestPosition() const {
  return _chest->Object().Position();
}
// Below the chest's own button, and above that of the next one.
void DuckChestView::ShowTooltip() {
  auto& tooltip = RewardTooltip::InitializeRewardTooltip(
      {.SourceInteractable = _chest.Get(),
       .Parent = &Object(),
       .TargetPoint = ChestPosition(),
       .Reposition = GenericTooltipRepositionUtils::CalculateTooltipReposition(Direction::Down),
       .ArrowPositionAnchor = TooltipArrowAnchorType::Left,
       .ArrowPosition = 0.7f,
       .ArrowPointOffset = {0, 1.2f}},
      Ducks().GetDuckChestRewards(_chestType));
  tooltip.SetSorting(SortingLayer::Dialog, 800);
  tooltip.Show(true);
}

bool DuckChestDialog::TryOpen(Callback<> onEnd) {
  // Refuses before anything is created. In that case `onEnd` is not called, and the caller has
  // only the returned false to go by.
  if (const auto& season = CollectionService::Instance(); !season.IsPlaying()) {
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(season.GetRefusal()));
    return false;
  }
  DialogService::Instance().OpenDialog<DuckChestDialog>("Dialogs/Collection/DuckChest/DuckChestDialog",
                                                        std::move(onEnd));
  return true;
}
void DuckChestDialog::Initialize(Callback<> onEnd) {
  _onEnd = std::move(onEnd);
  _closeButton->AssignAction({this, [this] { Close(); }});
  for (const auto& chest : _chests) chest->Initialize({this, [this, chest] { Open(*chest); }});
  _ducksChanged = Ducks().OnDuckAmountChanged.Subscribe({this, [this] { ShowDucks(); }});
  ShowDucks();
}
// Tells at once what is in the best chest.
void DuckChestDialog::OnShowAnimationCompleted() {
  DialogBase::OnShowAnimationCompleted();
  // The sequence belongs to this dialog. The best chest is simply the last entry of `_chests`, so
  // the order of that list matters, and it must not be empty.
  Sequence::Create(this).Interval(0.25f).Call({this, [this] { _chests.back()->ShowTooltip(); }});
}
void DuckChestDialog::ShowDucks() {
  _duckCount->SetText(LocalizationUtils::ToGroupedString(Ducks().GetTotalDuckCount()));
  for (const auto& chest : _chests) chest->UpdateCost();
  // Runs on opening and again at each change, so a count that changes while the dialog is open is
  // reported as seen, too.
  CollectionService::Instance().OnDuckChestDuckCountSeen();
}
void DuckChestDialog::Say(const char* term) const {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(FastLocalize::Get(term), Object().Position());
}

void DuckChestDialog::Open(DuckChestView& chest) {
  // The season may have ended since the dialog was opened, so it is asked again. While it is
  // settling the dialog stays open after the message; otherwise there is nothing left to do here
  // and it closes.
  if (const auto& season = CollectionService::Instance(); !season.IsPlaying()) {
    Say(season.GetRefusal());
    if (!season.IsSettling()) Close();
    return;
  }
  const DuckChestType type = chest.Type();
  // Payment comes first. If it fails, the dialog stays as it was and still holds its callback.
  if (!Ducks().TryOpen(type)) return Say("not_enough_ducks");
  // Read before Close, as the chest view belongs to the dialog that is about to go.
  const Vec3 from = chest.ChestPosition();
  // Leaves an empty callback behind, so that Destroyed does not report the end while the player is
  // still looking at his reward. The flow calls the real one through OnClaimed.
  const Callback<> onEnd = std::exchange(_onEnd, {});
  Close(false);
  auto& dialog = DialogService::Instance().CreateDialog<GenericChestRewardDialog>(
      "Dialogs/Collection/DuckChest/DuckChestRewardDialog");
  dialog.Initialize();
  dialog.Object().GetInTree<RecolorController>()->ApplyColor(int(type));
  dialog.Object().GetInTree<RewardChest>()->ComeFrom(from);
  GenericRewardFlowController::Start(
      dialog,
      {.Rewards = Ducks().GetDuckChestRewards(type), .Claim = DuckChestService::ClaimOf(type), .OnClaimed = onEnd});
}
void DuckChestDialog::Destroyed() {
  DialogBase::Destroyed();
  _onEnd();
}
}  // namespace game
