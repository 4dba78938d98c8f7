#pragma once
#include "foundation/scopes/Service.h"
#include "player/InventoryType.h"

namespace game {
struct EventTrackData {
  int EventType = 0;
  int Progress = 0;   // what was gained, or the step that was reached
  int StartTime = 0;  // of the event, in the server's seconds
};

enum class ProgressActionType { None = 0, SpaceTripStageReached = 1 };
struct ProgressActionData {
  ProgressActionType ActionType = ProgressActionType::None;
  int Progress = 0;
};

// What the player gains anywhere in the game, for features that count it, as missions do.
class ApplicationActionService final : public Service<ApplicationActionService, ServiceScopeType::ApplicationScope> {
 public:
  // With the amount that was given, even if a limit let only a part of it in.
  Event<InventoryType, int> OnInventoryItemAdded;
  Event<EventTrackData> OnEventProgressGained, OnEventStageCompleted;
  Event<ProgressActionData> OnProgressActionTriggered;
};
}  // namespace game
