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

// The save of a level holds these values as numbers.
enum class HelmetRushEventState {
  NotAvailable,
  NotShown,                 // the player has never seen it
  WaitingForChallengeJoin,  // the first won level brings the player into a group
  Playing,                  // he races with the others
  WaitingForJoin,           // the server does not know yet that he has seen it
  WaitingForLevelRequirement,
  WaitingForClaim,  // the time is over
  Finished
};
// What the server answers to a request.
enum class HelmetRushStatus {
  Success,
  Joined,             // the player takes part from now on
  JoinChallenge,      // his first helmets have brought him into a group
  NeedSync,           // the server's record replaces ours
  NeedEventFullSync,  // the same, but the record may be that of another event
  NotJoined,          // he does not take part in the event
  Refused
};

// The helmet rush: each won level brings helmets, and more of them the more levels the player wins in a row. When the
// time is over, those of his group who have most helmets win the best prizes. A road of rewards may come with it, which
// tables and messages call marathon. The server ranks the players. Its record counts, except for helmets and claims
// that it has not heard of yet.
class HelmetRushEventService final : public CatalogueEventServiceBase<HelmetRushEventService, HelmetRushEventDao,
                                                                      HelmetRushEventData, HelmetRushMetaDao> {
 public:
  using Participants = std::vector<card::protobuf::messages::HelmetRushParticipantMeta>;

  // How many helmets a level brings after that many wins in a row.
  static int GetProgressMultiplier(int winStreak);

  int GetEventType() const override { return EventType::HelmetRush; }
  int UnlockLevel() const override;
  HelmetRushEventState State() const;
  bool IsPlaying() const { return State() == HelmetRushEventState::Playing; }
  // Whether the state has changed since the last Refresh, as when the time has run out.
  bool IsStateOld() const { return State() != _state; }
  void Refresh();

  // What the player has reached; 0 if he does not take part.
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

  // The player's road of rewards; null if he has none.
  const PersonalRoad* Marathon() const;
  int ClaimedSteps() const;
  int SeenProgress() const;                     // where the player has last seen himself on it
  std::vector<RewardData> StepRewards() const;  // of steps that he has reached, but not claimed
  // Rewards of steps that were paid since the last call, for the dialog that shows them.
  std::vector<RewardData> TakePaidStepRewards();
  // False if there is nothing to claim. Then neither callback is called.
  bool TryClaimSteps(Callback<> onSuccess, Callback<> onFail);

  // Gives the players of the group in the order of their ranks. The list is empty if the server has none.
  void GetParticipants(Callback<const Participants&> onReceived, Callback<> onFail);
  // `onSuccess` hears which rank was paid, and what it has brought.
  void ClaimRank(const Participants& participants, Callback<int, const std::vector<RewardData>&> onSuccess,
                 Callback<> onFail);

  // The event's dialogs call these when they are shown.
  void OnJoinDialogShown();
  void OnInfoDialogShown(Callback<> onFail);  // claims the steps; `onFail` when that goes wrong
  void OnResultDialogShown();
  bool IsMarathonTutorialDue() const;
  void OnMarathonTutorialShown();
  bool HasSeenInfoDialog() const;
  // Whether there are so many steps to claim that they are shown faster.
  bool HasManySteps() const;
  // Whether the dialog should open by itself, because of the first helmet or of many steps.
  bool ShouldShowInfoByItself() const;

  // The sync id of the last answer about the event, for its commands.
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
  void OnCurrentEventShown() override { TryJoin(); }
  void ChooseEvent();
  bool IsOverForPlayer() override;
  void Store(const Meta& meta);
  // False for a player who has had the lesson in an earlier event.
  static bool IsLessonWaiting(const HelmetRushMetaEntity& meta);

  void TryJoin();
  void AskForInfo();
  std::shared_ptr<Command> InfoCommand(bool withParticipants, Callback<const Participants&> onReceived,
                                       Callback<> onFail);
  StateMessage CurrentState() const;
  void SendState(const StateMessage& state, Callback<> onSuccess = {}, Callback<> onFail = {},
                 const std::vector<ServerClaim>& claims = {});
  // Takes over what the server has answered. Returns whether it has done what it was asked for.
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

  HelmetRushEventState _state{};  // at the last Refresh
  int _winStreakAtLevelStart = 0, _lastSeenRank = 0;
  bool _isStreakAtRisk = false;                       // while a level is played
  bool _wasInfoShown = false;                         // since the home screen was opened
  std::shared_ptr<const Participants> _participants;  // the final standings, until a dialog asks for them
  std::vector<RewardData> _paidStepRewards;
};
}  // namespace game

template <>
struct engine::EnumNames<game::HelmetRushEventState> {
  static constexpr std::string_view Names[] = {"NotAvailable",    "NotShown",       "WaitingForChallengeJoin",
                                               "Playing",         "WaitingForJoin", "WaitingForLevelRequirement",
                                               "WaitingForClaim", "Finished"};
};
