#include "levels/dialogs/OutOfLivesDialog.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/GameScene.h"
#include "foundation/texts/FastLocalize.h"
#include "levels/dialogs/FreeLivesDialog.h"
#include "levels/dialogs/TextWithHeartComponent.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/Prices.h"
#include "social/inbox/InboxDialog.h"
#include "social/teams/SocialService.h"
#include "system/AudioService.h"
#include "ui/ShopService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/CenterAttractScrollableArea.h"

namespace game {
COMPONENT(OutOfLivesDialog);

static ShopTrigger GetShopTrigger(ShownFromType shownFrom) {
  if (shownFrom == ShownFromType::LevelRetry) return ShopTrigger::RefillLevelRetry;
  return shownFrom == ShownFromType::Prelevel ? ShopTrigger::RefillPrelevel : ShopTrigger::RefillLifePanel;
}

void OutOfLivesDialog::Open(ShownFromType shownFrom, Callback<> onLifeRefill) {
  DialogService::Instance().OpenDialog<OutOfLivesDialog>(
      GameScene::IsInLevel() ? "Dialogs/GameplayOutOfLivesDialog" : "Dialogs/OutOfLivesDialog", shownFrom,
      std::move(onLifeRefill));
}

void OutOfLivesDialog::Initialize(ShownFromType shownFrom, Callback<> onLifeRefill) {
  _shownFrom = shownFrom;
  _onLifeRefill = std::move(onLifeRefill);
  const std::string title =
      FastLocalize::Get(shownFrom == ShownFromType::LevelRetry ? "out_of_lives_short" : "more_lives");
  _titleText->SetText(_isInLevel ? FastLocalize::Get("exclaimed", title) : title);
  _refillCostText->SetText(
      fmt::format("{}  <sprite name=\"coin\"><size=95%> {}", FastLocalize::Get("refill_prompt"), Prices::AllLives));
  UpdateFreeLivesText();
  // Checked only here, because later unlimited lives may come from an offer that is bought in this dialog.
  if (LifeService::Instance().State() == LifeState::Unlimited)
    LogManager::LogError(LogTag::Life, "Out of lives dialog triggered while unlimited lives is active!");
  UpdateLives();
  _remainingTimeChanged = LifeService::Instance().OnRemainingTimeChanged.Subscribe({this, [this] { UpdateLives(); }});
  _inboxChanged = InboxService::Instance().OnLifeCountUpdated.Subscribe({this, [this] { UpdateFreeLivesText(); }});
  _freeLivesButton->AssignAction({this, [this] { OnFreeLivesClicked(); }});
  _refillButton->AssignAction({this, [this] { Refill(); }});
  _quitButton->AssignAction({this, [this] { Close(false); }});
  const auto onPurchase = [this](const PurchaseResult& result) {
    if (result.IsPurchaseSuccessful()) Close(false);
  };
  if (ShopService* shop = ShopService::Find())
    shop->FillBannerRow({*_offers,
                         ShopType::ShopOutOfLivesBanner,
                         GetShopTrigger(_shownFrom),
                         "RefillLifePanel",
                         Prices::AllLives,
                         {this, onPurchase}});
}

void OutOfLivesDialog::UpdateFreeLivesText() {
  _availableInboxCount = InboxService::Instance().GetCount();
  _freeLivesButton->SetButtonActiveState(_availableInboxCount > 0);
  const int shown = _isInLevel ? std::min(_availableInboxCount, LifeService::MaxLifeAmount()) : _availableInboxCount;
  _textWithHeartComponent->SetText(FastLocalize::Get("use_free_lives"), 2, shown);
}
void OutOfLivesDialog::UpdateLives() {
  auto& lives = LifeService::Instance();
  _lifeAmountText->SetText(std::to_string(lives.CurrentLifeAmount()));
  _nextLifeTimeText->SetText(lives.RemainingTimeText());
}

void OutOfLivesDialog::OnFreeLivesClicked() {
  if (_isInLevel) return UseInboxLives();
  const auto& social = SocialService::Instance();
  const bool isInboxNext = _availableInboxCount > 0 || !social.IsOpen();
  if (isInboxNext && _shownFrom != ShownFromType::Prelevel)
    DialogService::Instance().CloseAllDialogsSilent();
  else
    Close();
  if (isInboxNext)
    InboxDialog::Open();
  else
    FreeLivesDialog::Open(social.HasTeam());
}
void OutOfLivesDialog::UseInboxLives() {
  if (_availableInboxCount <= 0) return;
  InboxService::Instance().UseInboxLives(
      std::min(LifeService::Instance().GetLivesNeededToFull(), _availableInboxCount));
  Close();
  _onLifeRefill();
}

void OutOfLivesDialog::OnShopPurchase() {
  AudioService::Instance().Play(AudioTag::UI_LifeRefill);
  Close(false);
}
void OutOfLivesDialog::Refill() {
  auto& lives = LifeService::Instance();
  // All lives may have come back while the dialog was open. Then there is nothing to pay for.
  if (const int missing = lives.GetLivesNeededToFull(); missing > 0) {
    static constexpr const char* reasons[] = {"RefillLifePanel", "RefillPrevel", "RefillLevelRetry"};
    const char* reason = size_t(_shownFrom) < std::size(reasons) ? reasons[size_t(_shownFrom)] : "Refill";
    if (!InventoryService::Instance().TryBuyWithCoins(InventoryType::Life, missing, Prices::AllLives, reason))
      return ShopService::OfferCoins(GetShopTrigger(_shownFrom), {this, [this](auto&) { OnShopPurchase(); }});
    lives.UpdateCurrentLifeStates();
    if (_shownFrom == ShownFromType::LifePanel) AudioService::Instance().Play(AudioTag::UI_LifeRefill);
  }
  Close(false);
  _onLifeRefill();
}

// In a level the dialog appears without an animation.
void OutOfLivesDialog::PlayShowAnimation() {
  _isInLevel ? OnShowAnimationCompleted() : PayingDialog::PlayShowAnimation();
}
}  // namespace game
