#pragma once
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/MarathonMetaDao.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "events/marathon/MarathonEventData.h"

namespace card::protobuf::messages {
class MarathonInfoMeta;
}

namespace game {
// The key challenge. Levels hold keys of the event's colour, and those of a won level lead from one reward to the next.
// Tables, messages and sounds call it marathon.
class MarathonEventService final
    : public CatalogueEventServiceBase<MarathonEventService, MarathonEventDao, MarathonEventData, MarathonMetaDao> {
 public:
  int GetEventType() const override { return EventType::Marathon; }
  int UnlockLevel() const override;
  // Whether the event is running, and has steps left or has just given its last reward.
  bool IsEligible() override;
  bool IsEventShownAndLaterThan(int64_t time) override { return IsEligible() && CurrentEvent()->StartTime >= time; }
  bool IsPlaying() { return IsLevelRequirementHasPassed() && IsEligible(); }
  // The colour of its keys.
  MarathonEventType GetCurrentEventType() const;

  // How far the player is. Steps are counted from 0.
  int CurrentStep() const;
  int CurrentProgress() const;  // towards that step
  int GetStepCount() const;
  int GetStepTarget(int step) const;  // 0 past the last one

  // What a level shows of the event.
  int GetRandomItemCount();  // keys on top of its heap
  int GetCurrentGoalType();  // their item type
  void IncreaseCollectCount();
  int CurrentGainedProgress() const { return _keysInLevel; }

  // Seconds for which keys still count twice, thanks to a reward. Negative when that is over.
  int64_t ScoreMultiplierRemainingTime() const;
  // Whether that time has run out during the last level. True only once.
  bool TakeScoreMultiplierEnd();

  // What the last level has brought, until the home screen has shown it.
  struct LevelResult {
    Row Event = {};                        // to which it counted
    int Step = 0, Progress = 0;            // before it
    int Multiplier = 1;                    // of its keys
    int Gained = 0;                        // with the multiplier
    std::vector<RewardData> Rewards = {};  // of the steps that it has completed
    bool IsEventCompleted = false;
  };
  const LevelResult& LastLevel() const { return _lastLevel; }
  void ResetProgressCache();

  void Initialize() override;
  void OnMainSceneInitialize() override { ChooseEvent(); }
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnFullSync() override;
  void OnTimeHack() override;
  void AddInventoryCommands(CommandList& commands);

 private:
  void OnCatalogueStored(bool) override { ChooseEvent(); }
  void ChooseEvent();
  void AskForInfo();
  void StopWaitingForInfo();
  void OnInfoMetaReceived(const card::protobuf::messages::MarathonInfoMeta& info);

  void Progress();
  void ClaimRewards(const std::vector<RewardData>& rewards, int lastStep);
  void AddScoreMultiplierTime(int seconds);
  void SendSyncProgressCommand();

  bool _isWaitingForInfo = false;    // for the server's answer about a new event: until then, keys count nothing
  bool _hadScoreMultiplier = false;  // when the last level began
  int _keysInLevel = 0;
  LevelResult _lastLevel;
};
}  // namespace game
