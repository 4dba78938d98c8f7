#pragma once
#include "events/EventServiceBase.h"
#include "events/EventType.h"

namespace game {
// The crown rush: each level that is won in a row sets one more jewel into the player's crown, and each jewel brings a
// lightning and a clock into the next level. A lost level costs them all. It has no end and needs no server.
class CrownRushEventService final : public EventServiceBase<CrownRushEventService> {
 public:
  static constexpr int MaxStage = 5;

  int GetEventType() const override { return EventType::CrownRush; }
  int UnlockLevel() const override;
  bool IsEligible() override { return true; }
  bool ShouldShowLockedDisplay() override { return false; }

  // The jewels that count for the present level, or for the next one. None below the event's level.
  int CurrentStage();
  // For presents, which set the stage without a won level.
  void ForceSetStage(int stage);

  void OnMainSceneInitialize() override;
  void OnLevelStart() override;
  void OnLevelResume() override;
  void OnLevelWon(int starCount) override;
  void OnLevelLost() override { _stageInLevel = 0; }
  void OnTimeHack() override;

 private:
  // The stage that the running level puts at risk. The stored one is 0 until the level is won, so that nobody saves his
  // streak by closing the game.
  int _stageInLevel = 0;
};
}  // namespace game
