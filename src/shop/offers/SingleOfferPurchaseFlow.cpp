// Buying a starter or special offer, which the game server sells only once.
#include <algorithm>

#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/offers/OfferCommands.h"
#include "shop/offers/SingleOfferService.h"

namespace game {
namespace {
class SingleOfferPurchaseFlowController final : public BasePurchaseFlowController {
  Routine AskServer(StepwiseResult<bool> maySell) override {
    if (Offer().RemainingTime() < 0) co_return;
    if (!BillingAPIService::HasServer()) co_return maySell.SetResult(true);
    // Before the server knows the player, this command would wait without limit, and every other purchase with it.
    if (UserService::Instance().UserId() == 0) co_return;
    const StepwiseResult<bool> answer;
    GameBackendService::Instance().Send(std::make_shared<GetSpecialOfferInfoCommand>(
        Callback<bool>{this, [answer](bool isKnown) { answer.SetResult(isKnown); }}));
    co_await Answered(answer);
    const auto bought = UserPropertiesDao::Instance().PurchasedSpecialOffersList();
    const bool isBought = std::ranges::count(bought, Offer().OfferId) > 0;
    if (!answer.Result())
      LogManager::LogWarning(LogTag::Offer, "Received null purchased offer list!");
    else if (isBought)
      LogManager::LogWarning(LogTag::Offer, "Offer with id {0} is already purchased!", Offer().OfferId);
    maySell.SetResult(answer.Result() && !isBought);
  }
  Routine ShowResult(BillingResult result, int bonusCoins) override {
    SingleOfferService::Instance().OnActiveOffersUpdated();
    co_await BasePurchaseFlowController::ShowResult(result, bonusCoins);
  }
  const OfferPackage& Offer() const { return dynamic_cast<const OfferPackage&>(Package()); }
};

bool MarkSpecialOffer(int64_t offerId) {
  if (offerId < 0) return true;
  auto& properties = UserPropertiesDao::Instance();
  auto bought = properties.PurchasedSpecialOffersList();
  bought.push_back(offerId);
  properties.SetPurchasedSpecialOffersList(bought);
  GameBackendService::Instance().Send(std::make_shared<PurchaseSpecialOfferCommand>(offerId));
  return true;
}
bool MarkStarterOffer(int64_t) {
  auto& properties = UserPropertiesDao::Instance();
  properties.IsStarterOfferPurchased.Set(true);
  GameBackendService::Instance().Send(
      std::make_shared<SetStarterOfferStateCommand>(properties.StarterOfferFinishTime(), true));
  return true;
}
const Listed<PurchaseKind> Special{
    {ShopPackageType::SpecialOffer, PurchaseKind::Flow<SingleOfferPurchaseFlowController>, MarkSpecialOffer}};
const Listed<PurchaseKind> Starter{
    {ShopPackageType::StarterOffer, PurchaseKind::Flow<SingleOfferPurchaseFlowController>, MarkStarterOffer}};
}  // namespace
}  // namespace game
