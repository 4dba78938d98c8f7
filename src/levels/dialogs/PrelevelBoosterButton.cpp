#include "levels/dialogs/PrelevelBoosterButton.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "levels/dialogs/BuyBoosterDialog.h"
#include "levels/session/PrelevelBoosterService.h"
#include "player/InventoryService.h"
#include "player/InventoryTypeUtil.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PrelevelBoosterButton);

void PrelevelBoosterButton::Initialize(InventoryType boosterType) {
  _boosterType = boosterType;
  _lockedText->SetText(
      fmt::format("{} {}", FastLocalize::Get("lvl"), PrelevelBoosterService::GetUnlockLevel(boosterType)));
  _actionButton->AssignAction({this, [this] { Toggle(); }});
  UpdateView();
}

// The dialog is seen again after another one in which the player may have bought some.
void PrelevelBoosterButton::Enabled() {
  if (_showsAmount) UpdateView();
}

void PrelevelBoosterButton::UpdateView() {
  const InventoryItemModel item = InventoryService::Instance().GetItemData(_boosterType);
  const int missingLevels =
      PrelevelBoosterService::GetUnlockLevel(_boosterType) - InventoryService::Instance().CurrentLevel();
  _isSelected = false;
  _countText->SetText(std::to_string(item.Amount));
  if (missingLevels > 0) return SetInnerView(View::Locked);
  if (missingLevels == 0) return EnableTutorialMode({});  // this level gives the booster away for free
  if (item.IsUnlimited()) return SetInnerView(View::Unlimited);
  SetInnerView(item.Amount > 0 ? View::Count : View::Plus);
}

void PrelevelBoosterButton::SetInnerView(View view) {
  const bool isTaken = view == View::Tick || view == View::Unlimited;
  _showsAmount = view == View::Count || view == View::Plus;
  _bubbleOrange->SetActive(view == View::Count);
  _bubbleGreen->SetActive(view == View::Plus || view == View::Tick);
  _infoSpriteRenderer->SetSprite(view == View::Tick ? _tickSprite : _plusSprite);
  _locked->SetActive(view == View::Locked);
  _free->SetActive(view == View::Tutorial);
  _selectedFrame->SetActive(isTaken);
  _unselectedFrame->SetActive(!isTaken);
  _iconSpriteRenderer->SetSprite(view == View::Locked ? _disabledSprite : _enabledSprite);
  _timerContainer->Object().SetActive(view == View::Unlimited);
  if (view == View::Unlimited) {
    const auto remainingTime = [type = _boosterType] {
      return InventoryService::Instance().GetItemData(type).GetRemainingTime();
    };
    _timerContainer->Initialize(remainingTime, {this, [this] { UpdateView(); }});
  }
  if (view == View::Tick) PlayHop();
}

void PrelevelBoosterButton::PlayHop() {
  _hop.Complete();
  SceneObject& icon = _iconSpriteRenderer->Object();
  const Vec3 scale = icon.LocalScale();
  _hop = Sequence::Create(this)
             .Append(Tween::ScaleTo(icon, scale * 1.2f, 0.1f))
             .Append(Tween::ScaleTo(icon, scale, 0.15f));
}

void PrelevelBoosterButton::EnableTutorialMode(Callback<> onUse) {
  SetInnerView(View::Tutorial);
  _actionButton->AssignAction({this, [this, onUse] {
    SetInnerView(View::Tick);
    onUse();
  }});
}

void PrelevelBoosterButton::Toggle() {
  const InventoryItemModel item = InventoryService::Instance().GetItemData(_boosterType);
  if (!PrelevelBoosterService::IsPrelevelBoosterAvailable(_boosterType)) return;
  if (item.IsUnlimited()) {
    const std::string message =
        FastLocalize::Get("already_have_unlimited", InventoryTypeUtil::GetBoosterName(_boosterType));
    Scenes::Instance().ShowFloatingMessage(message);
  } else if (_isSelected) {
    UpdateView();
  } else if (item.Amount < 1) {
    BuyBoosterDialog::Open(_boosterType);
  } else {
    _isSelected = true;
    SetInnerView(View::Tick);
  }
}
}  // namespace game
