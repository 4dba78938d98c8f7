#pragma once
#include <optional>

#include "database/dao/CoinFrenzyMetaDao.h"
#include "database/dao/OfferDaos.h"
#include "player/ClaimService.h"
#include "player/ControllerInjectorBase.h"
#include "shop/frenzy/CoinFrenzyOfferData.h"

namespace card::protobuf::messages {
class CoinFrenzyInfoMeta;
}

namespace game {
class PaidClaims;

enum class CoinFrenzyOfferState {
  NotAvailable,
  WaitingForJoin,
  WaitingForLevelRequirement,
  WaitingForTutorial,
  Playing,
  WaitingForClaim,  // its time is over; what is reached can be claimed, or still be bought
  Completed,        // all steps are reached, and there is time left
  WaitingForFinish,
  Finished
};
}  // namespace game
template <>
struct engine::EnumNames<game::CoinFrenzyOfferState> {
  static constexpr std::string_view Names[] = {"NotAvailable",       "WaitingForJoin",   "WaitingForLevelRequirement",
                                               "WaitingForTutorial", "Playing",          "WaitingForClaim",
                                               "Completed",          "WaitingForFinish", "Finished"};
};

namespace game {

// The extra that helps in the dialog where the offer is shown. Its coins are the same everywhere.
enum class CoinFrenzyPackageType { Default, LifeRefill, SpaceEgo, TimeEgo };
struct CoinFrenzyPackage : OfferPackage {
  CoinFrenzyPackageType Kind{};
  int MaxPossibleCoins = 0;  // Coins is 0: the player claims them step by step
};

// The coin frenzy that runs, and how far the player is in it. The server hands out the offers; the stars of won levels
// lead from step to step, and each step pays its coins once the offer is bought.
class CoinFrenzyService final
    : public ControllerInjectorBase<CoinFrenzyService, ServiceScopeType::ApplicationScope, ListenerPlace::Offers> {
 public:
  using Offer = CoinFrenzyOfferDao::Row;
  using Meta = CoinFrenzyMetaDao::Row;

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelStart() override;
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  // The server also tells about an offer that this device has never seen.
  void OnFullSync() override { AskForInfo(); }
  void OnTimeHack() override;

  CoinFrenzyOfferState GetState() const;
  // Whether there is an offer to look at.
  bool IsOpen() const;
  // Whether its tile is shown.
  bool CanShowOfferDisplay() const { return IsOpen() || GetState() == CoinFrenzyOfferState::WaitingForFinish; }
  bool CanPurchase() const;
  // Whether its time is over and the player may still buy it.
  bool IsOnLastChance() const;
  bool IsSpecialOfferBlocked() const;

  // 0 and null if there is none.
  int64_t CurrentOfferId() const { return _offerId; }
  const CoinFrenzyOfferData* CurrentOfferData() const;
  Meta CurrentMeta() const;
  int64_t RemainingTime() const;
  bool IsSurelyOver() const;  // TimeService::IsSurelyPast
  bool IsPurchased() const { return CurrentMeta() && CurrentMeta()->IsPurchased; }
  int Progress() const { return CurrentMeta() ? CurrentMeta()->Progress : 0; }

  // How many steps are reached with that many stars.
  int GetCompletedStepCount(int progress) const;
  int GetCompletedStepCount() const { return GetCompletedStepCount(Progress()); }
  bool IsAllStepsCompleted() const;
  bool IsStepClaimed(int step) const;
  int GetClaimableStepCount() const;
  int GetClaimCapableCoinAmount() const;

  // Null unless IsOpen().
  std::shared_ptr<const CoinFrenzyPackage> TryGetCoinFrenzyPackage(ShopTrigger trigger) const;
  // A player who has all lives, or free ones, gets none with the offer.
  static bool ShouldExcludeLifeContentFromPackage();

  // Claim a reached step, or all of them. They return what the player gets: nothing if it is claimed already, or the
  // offer is not bought.
  std::vector<RewardData> ClaimStep(int step);
  std::vector<RewardData> ClaimAllSteps();

  // Between these two calls, closing the dialog does not end the offer. `reason` is for statistics.
  void BeginPurchase(const std::string& reason) { _buyingFor = reason; }
  void EndPurchase() { _buyingFor.reset(); }
  // Opens the locks of a paid offer, in the write that grants the purchase. False if it cannot be opened any more.
  bool OnPurchaseCompleted(int64_t offerId);

  void SetTutorialAsShown();
  void OnInfoDialogShown();
  void OnInfoDialogClosed();
  // Ends the offer for good.
  void FinishOffer();

  // For the tile, which counts the stars of a level only when they have arrived there.
  void OnStarsArrived();
  int ClaimableStepCountForDisplay() const;
  bool CanShowClaimButtonOnOfferDisplay() const;
  bool ShouldShowCompletedTextOnDisplay() const;

  // What the server says.
  void OnOffersReceived();
  void OnConfirmed(const card::protobuf::messages::CoinFrenzyInfoMeta& record, int syncId);
  void OnRecordReceived(const card::protobuf::messages::CoinFrenzyInfoMeta& record, int syncId);
  static int GetMostRecentSyncId(int64_t offerId);
  // `onEnd` is called in any case.
  void AskForInfo(Callback<> onEnd = {}) const;

  // Raised when there is another offer, or its state has changed.
  Event<> OnChanged;

 private:
  Offer CurrentOffer() const;
  void ChooseOffer();
  void TakeJoinedOffer();
  Offer FindNewOffer() const;
  void SetOffer(const Offer& offer);
  static void Store(const Meta& meta);
  static void StoreAndSend(const Meta& meta);

  // The bit of a step in ClaimState and PaidClaims.
  static constexpr int64_t BitOf(int step) { return int64_t(1) << step; }
  static PaidClaims Paid(int offerId);
  static bool IsClaimable(CoinFrenzyOfferState state);
  // Steps that are reached and not claimed.
  std::vector<int> ReachedSteps() const;
  std::vector<RewardData> Claim(const std::vector<int>& steps, const ClaimReason& reason);

  int64_t _offerId = 0;
  std::optional<std::string> _buyingFor;
  std::optional<int> _claimableStepsBeforeLevel;  // set until the stars of a won level have arrived at the tile
  bool _hasLevelCompletedSteps = false, _isInfoDialogSeen = false;  // since the last level, and at this home screen
};
}  // namespace game
