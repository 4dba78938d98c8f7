#include "levels/dialogs/BuyBoosterDialog.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "player/InventoryService.h"
#include "player/InventoryTypeUtil.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(BuyBoosterDialog);

static constexpr int Amount = 3;

void BuyBoosterDialog::Open(InventoryType boosterType, Callback<> onClose) {
  DialogService::Instance().OpenDialog<BuyBoosterDialog>("Dialogs/BuyBoosterDialog", boosterType, std::move(onClose));
}

int BuyBoosterDialog::GetBoosterCost(InventoryType boosterType) {
  switch (boosterType) {
    case InventoryType::TimeBooster:
    case InventoryType::FreezeBooster:
      return 240;
    case InventoryType::LightningBooster:
    case InventoryType::UndoBooster:
      return 120;
    case InventoryType::MagnetBooster:
      return 290;
    case InventoryType::ShuffleBooster:
      return 190;
    default:
      return 999;
  }
}

void BuyBoosterDialog::Initialize(InventoryType boosterType, Callback<> onClose) {
  _boosterType = boosterType;
  _onClose = std::move(onClose);
  _buyButton->AssignAction({this, [this] { TryBuyBooster(); }});
  _closeButton->AssignAction({this, [this] { Close(); }});
  _iconSpriteRenderer->SetSprite(_boosterSprites.at(size_t(boosterType) - size_t(InventoryType::TimeBooster)));
  _titleText->SetText(InventoryTypeUtil::GetBoosterName(boosterType));
  _amountText->SetText(std::to_string(Amount));
  _costText->SetText(fmt::format("<sprite name=\"coin\"> {}", GetBoosterCost(boosterType)));
}

void BuyBoosterDialog::TryBuyBooster() {
  // PENDING(shop): where there are too few coins, ShopService.TriggerShopDialog for this booster; after a purchase
  // there try again, or close where it has brought the booster itself
  if (!InventoryService::Instance().TryBuyWithCoins(_boosterType, Amount, GetBoosterCost(_boosterType),
                                                    "BoosterPurchase"))
    return DialogService::Instance().ShowLackOfCoins();
  if (auto* level = GameplayUIService::Find()) level->BottomPanel().UpdateBoosterCounts();
  Close();
}

void BuyBoosterDialog::OnCloseAnimationCompleted() {
  PayingDialog::OnCloseAnimationCompleted();
  _onClose();
}
}  // namespace game
