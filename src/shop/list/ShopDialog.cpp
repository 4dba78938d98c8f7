#include "shop/list/ShopDialog.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "foundation/visuals/SortingExtensions.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/list/ShopEntryBase.h"
#include "system/CameraService.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/PoolableScrollContent.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
COMPONENT(ShopDialog);

namespace {
struct MoreOffersData final : PoolableScrollEntryData {
  Callback<> OnClicked;
  int SortingOffset = 0;
};
// A drawer below the short list: all other packages are in it.
class ShopMoreOffers final : public PoolableScrollEntryView<MoreOffersData> {
 public:
  void Initialize(const std::shared_ptr<MoreOffersData>& data) override {
    _showButton->AssignAction(data->OnClicked);
    SortingExtensions::AddSortingOffset(Object(), data->SortingOffset);
  }

 private:
  Ref<ActionButton> _showButton;
  FIELDS(PoolableScrollEntryView, _showButton)
};
COMPONENT(ShopMoreOffers);

// The rows in sight come in from the left, one after the other.
void SlideIn(const PoolableScrollContent& rows) {
  const float away = CameraService::Instance().ScreenWidth();
  for (int i = 0, shown = 0; i < rows.EntryCount(); ++i)
    if (const auto* view = rows.GetEntry(i).View()) {
      SceneObject& row = view->Object();
      const Vec3 place = row.LocalPosition();
      row.SetLocalPosition(place - Vec3(away, 0, 0));
      Sequence::Create(&row)
          .Interval(0.065f * float(shown++))
          .Append(Tween::MoveLocalTo(row, place, 0.642f).SetEase(Ease::OutBack));
    }
}
}  // namespace

void ShopDialog::Initialize(ShopTrigger trigger, PurchaseCallback onCompleted) {
  _place = {trigger == ShopTrigger::Shop ? ShopType::ShopPage : ShopType::ShopDialogShort, trigger};
  _onCompleted = std::move(onCompleted);
  _closeButton->AssignAction({this, [this] { Close(); }});
  _screenChanged = CameraService::Instance().KeepPlaced({this, [this] { FitScreen(); }});
}
void ShopDialog::OnShowAnimationCompleted() {
  DialogBase::OnShowAnimationCompleted();
  if (_rows->EntryCount() == 0) LoadEntries();
}

void ShopDialog::FitScreen() {
  const auto& camera = CameraService::Instance();
  const float top = camera.GetTopPosition(true), bottom = camera.GetBottomPosition(false);
  constexpr float awningHeight = 2.9f;
  _top->SetLocalPosition({0, top, 0});
  ModalBackdropService::CoverScreen(*_background);
  HangAwning(camera.ScreenWidth());
  const Vec2 window(camera.ScreenWidth(), top - awningHeight - bottom);
  _area->Object().SetLocalPosition({0, bottom + window.y / 2, 0});
  _area->Object().Get<RectFrame>()->SetSize(window);
  _area->Window().SetSize({window.x, window.y, 1});
}
// Covers the width of the screen with strips, one of them in the middle.
void ShopDialog::HangAwning(float width) {
  constexpr float strip = 1.38f;
  const int half = int(std::ceil((width / strip - 1) / 2));
  while (!_awning->Children().empty()) _awning->Child(0).DestroyNow();
  const int offset = GetDialogSortingOrderOffset();
  for (int i = -half; i <= half; ++i) {
    SceneObject& cloth = Instantiate(*_awningStrip, _awning.Get());
    cloth.SetActive(true);
    cloth.SetLocalPosition({float(i) * strip, 0, 0});
    if (i % 2) cloth.Get<SpriteRenderer>()->SetSprite(Resources::Instance().Load<Sprite>("Shop/AwningCream"));
    SortingExtensions::AddSortingOffset(cloth, offset);
  }
}

void ShopDialog::LoadEntries() {
  _rows->RemoveAllChildren();
  const int offset = GetDialogSortingOrderOffset();
  const PurchaseCallback onPurchased{this, [this](const PurchaseResult& result) { OnPurchased(result); }};
  for (const ShopEntry& entry : ShopDataService::LoadShopPackageList(_place)) {
    _rows->AddChild(ShopEntryBase::Original(entry),
                    std::make_shared<ShopEntryData>(entry.Package, _place, onPurchased, offset));
    entry.OnShown();
  }
  if (_place.Type == ShopType::ShopDialogShort) {
    const auto more = std::make_shared<MoreOffersData>();
    more->SortingOffset = offset;
    more->OnClicked = {this, [this] {
      _place.Type = ShopType::ShopDialogFull;
      LoadEntries();
    }};
    _rows->AddChild(*Template::At("UI/Shop/ShopMoreOffersProtoform").Root->Get<ShopMoreOffers>(), more);
  }
  _area->ScrollContentToStart();
  _rows->UpdateVisibilityOfEntries();
  SlideIn(*_rows);
}

void ShopDialog::OnPurchased(const PurchaseResult& result) {
  const auto onCompleted = _onCompleted;
  if (result.IsPurchaseSuccessful()) Close();
  onCompleted(result);
}
}  // namespace game
