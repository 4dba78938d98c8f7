#pragma once
#include <set>

#include "database/dao/events/RivetPassEventDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "shop/pass/RivetPassData.h"
#include "shop/pass/RivetPassProtoformsData.h"

namespace card::protobuf::messages {
class GetPassStateResponseMessage;
class JoinPassResponseMessage;
class PassStateMetaData;
class SetPassStateMessage;
class SetPassStateResponseMessage;
}  // namespace card::protobuf::messages

namespace game {
// The numbers are stored with the save of a level.
enum class RivetPassEventState {
  NotAvailable,
  NotShown,
  WaitingForMeta,  // the server has yet to say whether the player has joined
  WaitingForLevelRequirement,
  WaitingForJoin,
  WaitingForTutorial,
  Playing,
  CompletedAllSteps,  // rewards are left, also if only on a premium path that is not bought
  ShowingFinished,    // nothing is left, which the tile tells until the next level
  Completed,
  WaitingForFinishedDialog,  // it is over, and owes the player something
  Finished
};
enum class RivetPassInfoDialogOpenReason { AfterPurchase, Tutorial, Normal };

// The season pass. The stars of won levels lead along a road of rewards, one path of which is free. The premium pass
// opens the other one, too, and brings more lives and a golden name until the season ends (player/PremiumPass.h).
class RivetPassEventService final : public EventServiceBase<RivetPassEventService> {
 public:
  using Pass = RivetPassEventDao::Row;
  using Record = RivetPassMetaDao::Row;
  using State = RivetPassEventState;

  int GetEventType() const override { return EventType::RivetPass; }
  int UnlockLevel() const override;
  bool IsEligible() override { return bool(CurrentPass()); }
  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override { return GetState() == State::NotShown; }
  bool ShouldShowTutorial() override;
  void SetTutorialAsShown() override;
  void OnEventListReceived(const std::vector<CatalogueEvent>& events) override;
  int CurrentEventId() override { return CurrentPass() ? _passId : 0; }
  void SetEventIndicatorState(IndicatorState state) override;
  void TryChangeCurrentEventIndicatorStateToShown() override;

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnFullSync() override;

  // Depends on the clock. A new state is told through OnCurrentEventChanged.
  State GetState();
  // Whether the pass still runs, and there are steps to reach or rewards to claim.
  bool IsRunning();

  // The pass that runs, or an earlier one that still owes something; null if there is none.
  Pass CurrentPass() const;
  // Null before the player has joined.
  Record CurrentMeta() const;
  // Only while there is a pass.
  const RivetPassData& Data() const { return CurrentPass()->Data.As<RivetPassData>(); }
  int64_t RemainingTime() const;

  // In stars. All are 0 before the player has joined.
  int TotalProgress() const;
  int LastSeenProgress() const;  // in the dialog
  // For the tile: the progress before the last level, whose stars are still to arrive. Only the first call returns it.
  int TakeProgressBeforeLevel();

  bool IsPremium() const;
  bool IsRewardClaimed(PassPathType path, int index) const;
  bool IsAnyRewardClaimed() const;
  // Rewards that can be claimed with that many stars.
  int GetUnclaimedRewardCount(int progress) const;
  // Whether the player has looked at the pass before. If so, the dialog opens, and not the invitation.
  bool IsKnown() const;

  void TryJoinPass();
  void ShowJoinDialog();
  void ShowInfoDialog(RivetPassInfoDialogOpenReason reason);
  void ShowThreeStepTutorial() const;
  // Called by the dialog: the player sees all that he has reached until now.
  void OnProgressSeen();
  // Called when the dialog opens by itself, because the player has not looked for many levels.
  void CountAutomaticShow();
  // Called when the dialog explains itself, which it does only once.
  void OnInfoDialogExplained();
  Event<> OnInfoDialogShown;

  // Returns what the player has got: nothing if it is claimed already, not reached, or only for premium players.
  // ShowClaimedRewards celebrates it when the dialog closes.
  std::vector<RewardData> ClaimReward(PassPathType path, int index);
  // Grants all that is left of a pass that is over. Another one may then take its place.
  void FinishPass();
  // Shows all that was granted since the last call, in that dialog.
  void ShowClaimedRewards(const std::string& dialog = "Dialogs/RivetPass/RivetPassRewardDialog");
  void ShowFinishedDialog();

  // Whether the premium pass can be offered now.
  bool ShouldShowPurchaseEntry();
  // Opens the premium path of a paid pass, in the write of the purchase. False if there is none to open.
  bool ActivatePremiumPass();
  // Whether the player has yet to see what the premium pass brings.
  bool ShouldShowActivation() const;

  const RivetPassProtoformsData& Protoforms() const { return *_protoforms; }

  // Called by the pass's commands.
  void OnStateReceived(int passId, const card::protobuf::messages::GetPassStateResponseMessage& answer);
  void OnJoined(int passId, const card::protobuf::messages::JoinPassResponseMessage& answer);
  void OnStateStored(const card::protobuf::messages::SetPassStateMessage& told,
                     const card::protobuf::messages::SetPassStateResponseMessage& answer);

 private:
  State ComputeState() const;
  void ChoosePass();
  void UpdateRewards();
  Pass FindOwingPass() const;
  static void AskForState(int passId);
  void Join();
  void TakeRecord(int passId, const card::protobuf::messages::PassStateMetaData& state, bool isFirstJoin);
  void StoreAndSend(const Record& record);
  void Claim(const RivetPassData::RewardPlace& place);
  Record RecordToActivate() const;

  const std::shared_ptr<RivetPassProtoformsData> _protoforms = RivetPassProtoformsData::Read("Default");
  int _passId = 0;
  State _state = State::NotAvailable;
  // About the current pass.
  bool _hasServerAnswered = false, _isJoining = false;
  // Passes whose state the server has refused. It is asked for its own record at once, and then at each home screen
  // until it accepts ours again.
  std::set<int> _refused;
  int _progressBeforeLevel = -1;     // -1 if the tile has shown all stars
  bool _didSeeInfoDialog = false;    // since the last level began
  std::vector<RewardData> _claimed;  // not celebrated yet
  std::string _claimReason;          // of the rewards with card packs, else of the last ones
  Subscription _conditionsChanged, _giftClaimed;
};
}  // namespace game
