#pragma once
#include "backend/CommandGroup.h"
#include "events/dailybonus/DailyBonusStateData.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "player/ControllerInjectorBase.h"

namespace game {
// The daily bonus: once a day the player opens gifts on a board until he has found three alike, which he wins. The
// server says whether there is one today.
class DailyBonusService final : public ControllerInjectorBase<DailyBonusService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize() override;

  // Days since the first daily bonus, by the clock of the device; -1 before it.
  static int GetDailyBonusId();
  // Whether there is a bonus today, whatever the player's level is.
  bool IsEligible() const;
  bool IsDailyBonusAvailable() const { return IsEligible() && IsLevelRequirementHasPassed(); }
  static bool IsLevelRequirementHasPassed();
  bool ShouldShowTutorial() const;

  // There is another board, or none any more.
  Event<> OnDailyBonusStateUpdated;
  // Other rewards can be won from now on.
  Event<> OnRewardsChanged;
  void OnABReceived() { OnDailyBonusStateUpdated(); }

  // The server has told whether there is a bonus.
  void InformDailyBonusAvailability(bool isAvailable);
  void UpdateDailyBonusStatus(bool isAvailable);   // the server has heard of the claim
  static const DailyBonusFeatureData& Settings();  // those of today
  void OnDailyBonusDataReceived(const std::string& json, int version);

  // Returns today's board, which the player sees now. `isForceShown`: it has opened by itself.
  DailyBonusStateData OpenBoard(bool isForceShown);
  // Today's board; none before the player has seen it.
  static std::optional<DailyBonusStateData> Board();
  static void StoreBoard(const DailyBonusStateData& board);
  // Starts with the same seed until a bonus is won, so that a day has one board, however often it is opened.
  static TarvoXorShiftRandom GetDailyBonusRandom(int dailyBonusId);

  // Gives the player what he has won, and deletes the board. False if he has got today's bonus already.
  bool ClaimDailyBonus(const RewardData& reward);
  int64_t GetClaimDuration() const;  // seconds since the claim
  void TryAddDailyClaimCommand(CommandList& commands) const;

  void OnMainSceneInitialize() override;
  void OnLevelEnd() override;

 private:
  static void StoreClaim(bool isSynced);
  void OfferAgain();
  void TryRegisterForceShow(bool onlyWithoutTile);

  bool _isDailyBonusAvailable = false;
  int _tryCountSinceDailyBonusSeen = 0;
  Subscription _pinged, _synced, _conditionsChanged;
};
}  // namespace game
