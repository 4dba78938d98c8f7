#pragma once
#include "backend/CommandGroup.h"
#include "events/dailybonus/DailyBonusStateData.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "player/ControllerInjectorBase.h"

namespace game {
// The daily bonus: once a day the player opens gifts on a board until he has found three alike, and those he gets. The
// server says whether there is one today.
class DailyBonusService final : public ControllerInjectorBase<DailyBonusService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize() override;

  // Days since the first one, by the clock of the device; -1 before.
  static int GetDailyBonusId();
  // There is one, whatever the player's level is.
  bool IsEligible() const;
  bool IsDailyBonusAvailable() const { return IsEligible() && IsLevelRequirementHasPassed(); }
  static bool IsLevelRequirementHasPassed();
  bool ShouldShowTutorial() const;

  // Another board, or none any more.
  Event<> OnDailyBonusStateUpdated;
  // Other things may be won from now on.
  Event<> OnRewardsChanged;
  void OnABReceived() { OnDailyBonusStateUpdated(); }

  // What the server says.
  void InformDailyBonusAvailability(bool isAvailable);
  void UpdateDailyBonusStatus(bool isAvailable);   // it has heard of the claim
  static const DailyBonusFeatureData& Settings();  // of today
  void OnDailyBonusDataReceived(const std::string& json, int version);

  // The player sees the board of today. `isForceShown`: without having asked for it.
  DailyBonusStateData OpenBoard(bool isForceShown);
  // None before he has seen it.
  static std::optional<DailyBonusStateData> Board();
  static void StoreBoard(const DailyBonusStateData& board);
  // The same chance until a bonus is won, so that a day has one board, however often it is opened.
  static TarvoXorShiftRandom GetDailyBonusRandom(int dailyBonusId);

  // The player has won: from here on it is his, and this board is gone. False where he has got one already.
  bool ClaimDailyBonus(const RewardData& reward);
  int64_t GetClaimDuration() const;  // seconds since then
  void TryAddDailyClaimCommand(CommandList& commands) const;

  void OnMainSceneInitialize() override;
  void OnLevelEnd() override;

 private:
  static void StoreClaim(bool isSynced);
  void TryRegisterForceShow();

  bool _isDailyBonusAvailable = false;
  int _tryCountSinceDailyBonusSeen = 0;
  Subscription _pinged, _synced, _conditionsChanged;
};
}  // namespace game
