#pragma once
#include <limits>

#include "backend/CommandGroup.h"
#include "player/ControllerInjectorBase.h"

namespace game {
// Decides when the server is asked for the player's tests, segments and live events: when the game starts, and whenever
// something has happened that may change them.
class AbAndSegmentRelatedDataMediator final
    : public ControllerInjectorBase<AbAndSegmentRelatedDataMediator, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize() override;
  // Does nothing while an answer is on its way.
  void TrySendAbAndSegmentRelatedDataCommand();
  // Adds the request to the commands that are sent when the game starts.
  void AddAbAndSegmentRelatedDataCommand(CommandList& commands);

  void OnLevelEnd() override { TrySendAbAndSegmentRelatedDataCommand(); }
  void OnFullSync() override { TrySendAbAndSegmentRelatedDataCommand(); }
  // Call when the server has been told of a test that began before it knew the player.
  void OnEarlyAbJoin() { TrySendAbAndSegmentRelatedDataCommand(); }

 private:
  std::shared_ptr<Command> MakeCommand();

  double _lastFetchTime = -std::numeric_limits<double>::infinity();  // of an answer, in real seconds
  bool _isCommandInProgress = false;
  Subscription _loggedIn;
};
}  // namespace game
