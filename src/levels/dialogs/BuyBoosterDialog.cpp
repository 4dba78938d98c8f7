#include "levels/dialogs/BuyBoosterDialog.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/LocalizationUtils.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "player/InventoryService.h"
#include "player/InventoryTypeUtil.h"
#include "player/Prices.h"
#include "ui/ShopService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(BuyBoosterDialog);

static constexpr int Amount = 3;

void BuyBoosterDialog::Open(InventoryType boosterType) {
  DialogService::Instance().OpenDialog<BuyBoosterDialog>("Dialogs/BuyBoosterDialog", boosterType);
}

void BuyBoosterDialog::Initialize(InventoryType boosterType) {
  _boosterType = boosterType;
  _buyButton->AssignAction({this, [this] { TryBuyBooster(); }});
  _closeButton->AssignAction({this, [this] { Close(); }});
  _iconSpriteRenderer->SetSprite(_boosterSprites.at(size_t(boosterType) - size_t(InventoryType::TimeBooster)));
  _titleText->SetText(InventoryTypeUtil::GetBoosterName(boosterType));
  _amountText->SetText(std::to_string(Amount));
  _costText->SetText("<sprite name=\"coin\"> " + LocalizationUtils::ToGroupedString(Prices::Boosters(boosterType)));
}

static ShopTrigger GetShopTrigger(InventoryType boosterType) {
  constexpr auto first = InventoryType::TimeBooster;
  return ShopTrigger(int(ShopTrigger::TimeBoosterPurchase) + int(boosterType) - int(first));
}
void BuyBoosterDialog::OnShopPurchase() {
  // The purchase may have included the booster.
  InventoryService::Instance().GetItemAmount(_boosterType) > 0 ? Close() : TryBuyBooster();
}
void BuyBoosterDialog::TryBuyBooster() {
  if (!InventoryService::Instance().TryBuyWithCoins(_boosterType, Amount, Prices::Boosters(_boosterType),
                                                    "BoosterPurchase"))
    return ShopService::OfferCoins(GetShopTrigger(_boosterType), {this, [this](auto&) { OnShopPurchase(); }});
  if (auto* level = GameplayUIService::Find()) level->BottomPanel().UpdateBoosterCounts();
  Close();
}
}  // namespace game
