#include "shop/claim/PurchaseStoreSelectionDialog.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(PurchaseStoreSelectionDialog);

static constexpr Vec2 SheetSize(9.52f, 7.9f);
static constexpr float SlideDuration = 0.25f;

static std::string BonusOf(int coins) {
  return "<sprite name=\"coin\"> +" + LocalizationUtils::ToGroupedString(coins);
}

void PurchaseStoreSelectionDialog::Open(const Choice& choice, Callback<StoreType> onChosen) {
  auto& dialog =
      DialogService::Instance().CreateDialog<PurchaseStoreSelectionDialog>("Dialogs/PurchaseStoreSelectionDialog");
  dialog.Initialize(choice, std::move(onChosen));
  dialog.Show(true, true);
}
void PurchaseStoreSelectionDialog::Initialize(const Choice& choice, Callback<StoreType> onChosen) {
  _onChosen = std::move(onChosen);
  _titleText->SetText(choice.Title);
  _purchasePriceText->SetText(choice.PriceText);
  _bonus->SetActive(choice.BonusCoins > 0);
  _bonusText->SetText(BonusOf(choice.BonusCoins));
  // For a first purchase, the usual bonus is shown beside the larger one.
  _regularBonus->SetActive(choice.IsFirstPurchase && choice.RegularBonusCoins > 0 &&
                           choice.RegularBonusCoins < choice.BonusCoins);
  _regularBonusText->SetText(BonusOf(choice.RegularBonusCoins));
  _infoButton->Object().SetActive(choice.IsFirstPurchase && choice.BonusCoins > 0);
  _infoButton->AssignAction({this, [this] { ShowTooltip(); }});
  _webOptionButton->AssignAction({this, [this] { Select(StoreType::Web); }});
  _storeOptionButton->AssignAction({this, [this] { Select(StoreType::Native); }});
  _purchaseButton->AssignAction({this, [this] {
    _confirmed = _selected;
    Close();
  }});
  // The second of two quick taps on a price cancels nothing.
  OnModalBackdropClickAction = {this, [this, soon = Clock::Instance().RealTime() + 0.5] {
    if (Clock::Instance().RealTime() > soon) Close();
  }};
  Select(StoreType::Web);
  RelativeContainer().SetLocalScale(std::min((CameraService::Instance().ScreenWidth() - 0.4f) / SheetSize.x, 1.f));
}
void PurchaseStoreSelectionDialog::Select(StoreType store) {
  _selected = store;
  _webSelectedMark->SetActive(store == StoreType::Web);
  _storeSelectedMark->SetActive(store == StoreType::Native);
}

// Explains why the first purchase brings more coins.
void PurchaseStoreSelectionDialog::ShowTooltip() {
  const float width = std::min(CameraService::Instance().ScreenWidth() - 0.4f, 8.f);
  auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip(
      {.SourceInteractable = _infoButton.Get(),
       .Parent = &Object(),
       .TargetPoint = _infoButton->Object().Position(),
       .DefaultDirection = Direction::Up,
       .Reposition = GenericTooltipRepositionUtils::CalculateTooltipReposition(Direction::Up,
                                                                               TooltipRepositionMode::Shift, {0.4f, 0}),
       .ArrowPointOffset = {0, 0.4f}},
      FastLocalize::Get("store_selection_dialog_tooltip"),
      {.Size = {width, 3}, .Padding = {0.3f, 0.2f}, .MaxFontSize = 4.5f});
  constexpr int order = 800;
  tooltip.SetSorting(SortingLayer::Dialog, order);
  tooltip.Show(true);
}

float PurchaseStoreSelectionDialog::ShownHeight() const {
  const float height = SheetSize.y * RelativeContainer().LocalScale().y;
  return CameraService::Instance().GetBottomPosition(true) + 1 + height / 2;
}
float PurchaseStoreSelectionDialog::HiddenHeight() const {
  return CameraService::Instance().GetBottomPosition(false) - SheetSize.y;
}
void PurchaseStoreSelectionDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  SceneObject& sheet = RelativeContainer();
  sheet.SetLocalPosition({0, HiddenHeight(), 0});
  _showAnimation = Sequence::Create(this);
  _showAnimation.Append(Tween::MoveLocalTo(sheet, Axis::Y, ShownHeight(), SlideDuration).SetEase(Ease::OutCubic))
      .OnComplete({this, [this] { OnShowAnimationCompleted(); }});
}
void PurchaseStoreSelectionDialog::PlayCloseAnimation() {
  SetInteractionsActive(false);
  _showAnimation.Kill();
  _closeAnimation = Sequence::Create(this);
  _closeAnimation
      .Append(Tween::MoveLocalTo(RelativeContainer(), Axis::Y, HiddenHeight(), SlideDuration).SetEase(Ease::InCubic))
      .OnComplete({this, [this] { OnCloseAnimationCompleted(); }});
}
void PurchaseStoreSelectionDialog::OnCloseAnimationCompleted() {
  DialogBase::OnCloseAnimationCompleted();
  Answer();
}
void PurchaseStoreSelectionDialog::Destroyed() {
  DialogBase::Destroyed();
  Answer();
}
void PurchaseStoreSelectionDialog::Answer() {
  std::exchange(_onChosen, {})(_confirmed);
}
}  // namespace game
