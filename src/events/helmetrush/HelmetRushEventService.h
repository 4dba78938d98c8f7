#pragma once
#include <vector>

#include "database/dao/events/EventDaos.h"
#include "database/dao/events/HelmetRushMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/helmetrush/HelmetRushEventData.h"
#include "player/ClaimService.h"
#include "player/ServerClaim.h"

namespace card::protobuf::messages {
class HelmetRushInfoMeta;
class HelmetRushParticipantMeta;
class SetHelmetRushStateMessage;
}  // namespace card::protobuf::messages

namespace game {
struct IndicatorData;

// The save of a level holds their numbers.
enum class HelmetRushEventState {
  NotAvailable,
  NotShown,                 // nobody has seen it
  WaitingForChallengeJoin,  // the first won level brings the player into a group
  Playing,                  // he races with the others
  WaitingForJoin,           // the server does not know yet that he has seen it
  WaitingForLevelRequirement,
  WaitingForClaim,  // the time is over
  Finished
};
// What the server makes of a request.
enum class HelmetRushStatus {
  Success,
  Joined,             // the player takes part from now on
  JoinChallenge,      // his first helmets have brought him into a group
  NeedSync,           // it knows better, and its record counts
  NeedEventFullSync,  // the same, also for another event
  NotJoined,          // he has no part in the event
  Refused
};

// The helmet rush: each won level brings helmets, the more the longer the player wins on, and who has most of his group
// gets most when the time is over. A road of rewards may lie beside it, which its tables and messages call marathon.
// The server ranks the players. It says what counts, except for helmets and claims that it has not heard of yet.
class HelmetRushEventService final : public CatalogueEventServiceBase<HelmetRushEventService, HelmetRushEventDao,
                                                                      HelmetRushEventData, HelmetRushMetaDao> {
 public:
  using Participants = std::vector<card::protobuf::messages::HelmetRushParticipantMeta>;

  // For a level that was won after so many others in a row.
  static int GetProgressMultiplier(int winStreak);

  int GetEventType() const override { return EventType::HelmetRush; }
  int UnlockLevel() const override;
  HelmetRushEventState State() const;
  bool IsPlaying() const { return State() == HelmetRushEventState::Playing; }
  // The time has run out since it was last told.
  bool IsStateOld() const { return State() != _state; }
  void Refresh();

  // What the player has reached; 0 where he has no part in it.
  int CurrentProgress() const;
  int CurrentRank() const;
  int CurrentWinStreak() const;
  int WinStreakAtLevelStart() const { return _winStreakAtLevelStart; }
  bool IsMultiplierAtRisk() const { return IsPlaying() && _winStreakAtLevelStart > 0; }
  int64_t GroupId() const;
  std::vector<RewardData> RankRewards(int rank) const;

  // What the tile shows. It learns of a new rank when the helmets have flown into it.
  IndicatorData GetIndicatorData() const;
  bool ShouldShowCallToClaim() const;
  int LastSeenRank() const { return _lastSeenRank; }
  void OnProgressSeen();

  // The road. Null where the player has none.
  const PersonalRoad* Marathon() const;
  int ClaimedSteps() const;
  int SeenProgress() const;                     // where the player has last seen himself on it
  std::vector<RewardData> StepRewards() const;  // of the steps that he has reached and not been paid for
  // Rewards of steps that were paid since the last question, for whoever shows them.
  std::vector<RewardData> TakePaidStepRewards();
  // False where nothing is to be claimed. Then no one is called.
  bool TryClaimSteps(Callback<> onSuccess, Callback<> onFail);

  // From the server, in the order of their ranks. Nobody where it has no list.
  void GetParticipants(Callback<const Participants&> onReceived, Callback<> onFail);
  // `onSuccess` hears which rank was paid, and what it has brought.
  void ClaimRank(const Participants& participants, Callback<int, const std::vector<RewardData>&> onSuccess,
                 Callback<> onFail);

  // Its dialogs say when they are shown.
  void OnJoinDialogShown();
  void OnInfoDialogShown(Callback<> onFail);  // claims the steps; `onFail` when that goes wrong
  void OnResultDialogShown();
  bool IsMarathonTutorialDue() const;
  void OnMarathonTutorialShown();
  bool HasSeenInfoDialog() const;
  // Many steps at once are shown faster.
  bool HasManySteps() const;
  // The first helmet, or many steps: the player should look at it now.
  bool ShouldShowInfoByItself() const;

  // For its commands: that of the last answer about the event.
  int GetMostRecentSyncId(int eventId) const;
  void AddHomeCommands(CommandList& commands);

  bool IsEligible() override { return State() != HelmetRushEventState::NotAvailable; }
  bool IsEventShownAndLaterThan(int64_t time) override;
  bool IsOpenAndAvailable() override;
  bool IsReadyToOpenFirstTime() override;
  bool CanBlockOthersInSamePlace() override { return State() == HelmetRushEventState::WaitingForJoin; }
  bool ShouldShowTutorial() override;
  void SetTutorialAsShown() override;
  void AddFocusInCommands(CommandList& commands) override;

  void Initialize() override;
  void OnMainSceneInitialize() override;
  void OnGameStateLoaded() override;
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnLevelLost() override;
  void OnLevelEnd() override;
  void OnFullSync() override { AskForInfo(); }
  void OnTimeHack() override;

 private:
  using Meta = HelmetRushMetaDao::Row;
  using Info = card::protobuf::messages::HelmetRushInfoMeta;
  using StateMessage = card::protobuf::messages::SetHelmetRushStateMessage;

  void OnCatalogueStored(bool) override;
  void OnCurrentEventShown() override { Join(); }
  void ChooseEvent();
  bool IsOverForPlayer() override;
  void Store(const Meta& meta);
  // Whoever has had the lesson in an earlier event needs none in this one.
  static bool IsLessonWaiting(const HelmetRushMetaEntity& meta);

  void Join();
  void AskForInfo();
  std::shared_ptr<Command> InfoCommand(bool withParticipants, Callback<const Participants&> onReceived,
                                       Callback<> onFail);
  StateMessage CurrentState() const;
  void SendState(const StateMessage& state, Callback<> onSuccess = {}, Callback<> onFail = {},
                 const std::vector<ServerClaim>& claims = {});
  // Whether the server has done what it was asked for.
  template <class Answer>
  bool Take(const Answer& answer);
  bool Take(HelmetRushStatus status, const Info* info, int syncId);
  static void Follow(HelmetRushMetaEntity& meta, const Info& info, int syncId);
  void TakeOver(const Info& info, int syncId);

  ServerClaim StepClaim(int eventId, int step) const { return {"helmet_rush_step", eventId, step}; }
  ServerClaim RankClaim(int eventId) const { return {"helmet_rush_rank", eventId, 0}; }
  std::vector<RewardData> StepRewards(const Meta& meta, int upToStep) const;
  // `isSeen`: a dialog is open that will show what they bring.
  void PaySteps(const Meta& meta, int upToStep, bool isSeen);
  std::vector<RewardData> PayRank(const Meta& meta, bool isSeen);

  HelmetRushEventState _state{};  // as it was last told
  int _winStreakAtLevelStart = 0, _lastSeenRank = 0;
  bool _isStreakAtRisk = false;                       // in a running level
  bool _wasInfoShown = false;                         // since the home screen was opened
  std::shared_ptr<const Participants> _participants;  // while the player has yet to claim
  std::vector<RewardData> _paidStepRewards;
};
}  // namespace game

template <>
struct engine::EnumNames<game::HelmetRushEventState> {
  static constexpr std::string_view Names[] = {"NotAvailable",    "NotShown",       "WaitingForChallengeJoin",
                                               "Playing",         "WaitingForJoin", "WaitingForLevelRequirement",
                                               "WaitingForClaim", "Finished"};
};
