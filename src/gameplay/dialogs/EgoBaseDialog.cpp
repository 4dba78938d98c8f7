#include "gameplay/dialogs/EgoBaseDialog.h"

#include <AudioTags.h>

#include "abtest/services/CoinFreeEgoEarlyAbService.h"
#include "database/dao/GeneralDao.h"
#include "engine/core/Unicode.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/LevelService.h"
#include "gameplay/dialogs/WarningFlow.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/tutorials/GameplayTutorialFlowTask.h"
#include "gameplay/tutorials/TutorialFreeEgo.h"
#include "levels/session/LevelDependencies.h"
#include "player/InventoryService.h"
#include "player/PremiumPass.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "system/AudioService.h"
#include "ui/ShopService.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/CenterAttractScrollableArea.h"

namespace game {
COMPONENT(EgoTimeIncreaseController);
OPERATION(EgoTimeIncreaseController, Increase);

// Seconds for which the buy button is locked, so that a tap meant for the board buys nothing.
static constexpr double BuyButtonInitialLockDuration = 1;

static int FreeEgoKey(EgoType type) {
  return type == EgoType::Space;
}

EgoBaseDialog::EgoBaseDialog() = default;
EgoBaseDialog::~EgoBaseDialog() = default;

void EgoBaseDialog::Initialize(Callback<> onSuccess, Callback<> onFailure) {
  _egoWarningFlow = std::make_unique<EgoWarningFlow>(*_contentContainer, RelativeContainer());
  _onSuccess = std::move(onSuccess);
  _onFailure = std::move(onFailure);
  _buyButton->AssignAction({this, [this] { BuyEgoOffer(); }});
  const double lockEnd = Clock::Instance().GameTime() + BuyButtonInitialLockDuration;
  _buyButton->AssignLockCheck([lockEnd] { return Clock::Instance().GameTime() <= lockEnd; });
  _closeButton->AssignAction({this, [this] { Quit(); }});
  _screenChanged = GameplayUIService::Instance().TopPanel().KeepOnSettingsButton(_closeButton->Object());
  _boosterCountText->SetText(std::to_string(GetLightningBoosters()));
  InitializeView();
  AudioService::Instance().IncreaseStingerStop(0.2f);
  AudioService::Instance().Play(AudioTag::UI_LevelFailed);
  GameplayInputService::Instance().TryClearCurrentHighlightedItem();
  if (IsFree()) return OfferForFree();
  ShowOffers();
}
void EgoBaseDialog::ShowOffers() {
  const auto& offers = EgoService::Instance();
  const bool isTime = Type() == EgoType::Time;
  const int bought = isTime ? offers.TimeOfferPurchaseCount() : offers.SpaceOfferPurchaseCount();
  const auto onPurchase = [this](const PurchaseResult& result) {
    if (result.IsPurchaseSuccessful()) OnShopPurchase(result);
  };
  if (ShopService* shop = ShopService::Find())
    shop->FillBannerRow({*_offers,
                         ShopType::ShopEgoBanner,
                         GetShopTrigger(),
                         fmt::format("{}{}", isTime ? "TimeEGO" : "SpaceEGO", bought + 1),
                         isTime ? offers.GetTimeOfferCost() : offers.GetSpaceOfferCost(),
                         {this, onPurchase}});
  if (PremiumPass::IsActive()) return;
  _passChanged = PremiumPass::Instance().Changed.Subscribe({this, [this] { _isPassNew = PremiumPass::IsActive(); }});
}
// The player may have given up waiting for the season pass, and may be buying something else when it comes.
void EgoBaseDialog::Update() {
  if (_isPassNew && !BasePurchaseFlowController::IsRunning()) OnShopPurchase({});
}

bool EgoBaseDialog::IsFree() const {
  return CoinFreeEgoEarlyAbService::Instance().DoesFreeEgoEnabled() &&
         InventoryService::Instance().CurrentLevel() <= LevelDependencies::FreeEgoMaximumLevel &&
         !GeneralDao::Instance().DidClaimFreeEgoBefore(FreeEgoKey(Type()));
}
void EgoBaseDialog::OfferForFree() {
  _closeButton->Object().SetActive(false);
  _buyContainer->SetActive(false);
  _freeContainer->SetActive(true);
  _freeButton->AssignAction({this, [this] {
    GeneralDao::Instance().SetFreeEgoAsClaimed(FreeEgoKey(Type()));
    TakeEgoOffer(GetLightningBoosters());
  }});
  GameplayTutorialFlowTask::Register(std::make_unique<TutorialFreeEgo>(Type(), _freeButton->Object()));
  if (auto& lessons = FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay); !lessons.IsActive())
    lessons.Consume();
}

void EgoBaseDialog::SetBuyText(std::string_view term, int cost, size_t maxLength) {
  const std::string text = FastLocalize::Get(term);
  const bool isLong = ToCharacters(text).size() > maxLength;
  _doubleLineObject->SetActive(isLong);
  _costText->Object().SetActive(!isLong);
  const std::string price = "<sprite name=\"coin\"><size=95%> " + LocalizationUtils::ToGroupedString(cost);
  _costText->SetText(text + "  " + price);
  _doubleLineText->SetText(price);
}
std::string EgoBaseDialog::GetTimeText(int seconds, int signSize, int unitSize) {
  return fmt::format("<size={}%>+</size>{}<size={}%>{}</size>", signSize, seconds, unitSize,
                     FastLocalize::Get("seconds_short"));
}

ShopTrigger EgoBaseDialog::GetShopTrigger() const {
  return Type() == EgoType::Time ? ShopTrigger::TimeEGO : ShopTrigger::SpaceEGO;
}
void EgoBaseDialog::BuyEgoOffer() {
  // A second finger on the message above. The purchase that it tells of goes on, and OnShopPurchase takes the offer.
  if (BasePurchaseFlowController::IsRunning()) return;
  const int lightningBoosters = GetLightningBoosters();  // read before a purchase moves on to the next step
  if (!TryPurchase())
    return ShopService::OfferCoins(GetShopTrigger(),
                                   {this, [this](const PurchaseResult& result) { OnShopPurchase(result); }});
  TakeEgoOffer(lightningBoosters);
}
void EgoBaseDialog::OnShopPurchase(const PurchaseResult& result) {
  const int lightningBoosters = GetLightningBoosters();
  if (_isPassNew || result.IsEgoBoughtFree() || TryPurchase()) TakeEgoOffer(lightningBoosters);
}
void EgoBaseDialog::TakeEgoOffer(int lightningBoosters) {
  _isPassNew = false;
  const auto left = GameplayAnalyticsService::CountItemsLeft();
  GrantReward();
  LevelService::Instance().CreateBoosters(lightningBoosters, 0);
  // While the offer was open it counted as declined, which raises the next extra time. GrantReward has taken that back,
  // so GetExtraTime returns what the player has got.
  GameplayAnalyticsService::Instance().RegisterEgoUse(Type(), true, GetExtraTime(), lightningBoosters, left);
  _onSuccess();
  Close();
}
Routine EgoBaseDialog::PlayBoughtSound(AudioTag sound, float soundDelay, float musicDelay) {
  co_await Seconds(soundDelay);
  AudioService::Instance().Play(sound);
  co_await Seconds(musicDelay);
  AudioService::Instance().DecreaseStingerStop();
}

bool EgoBaseDialog::CloseByBackButton() {
  // The back button, too, waits until the next warning has moved in.
  if (_closeButton->CanBeTouched()) Quit();
  return true;
}
void EgoBaseDialog::Quit() {
  if (BasePurchaseFlowController::IsRunning()) return;  // it may still save the level
  // A dialog whose Initialize has failed may have no warnings, and must still close.
  if (_egoWarningFlow && _egoWarningFlow->TryShowWarning({this, [this] { SetInteractionsActive(false); }},
                                                         {this, [this] { SetInteractionsActive(true); }}))
    return;
  Close();
  GameplayAnalyticsService::Instance().RegisterEgoUse(Type(), false, 0, 0, GameplayAnalyticsService::CountItemsLeft());
  _onFailure();
}
}  // namespace game
