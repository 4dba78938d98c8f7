#pragma once
#include <functional>

#include "mainscene/flow/BaseMainSceneFlowTask.h"

namespace game {
// When a popup may open, and what waits for it.
struct DialogFlowRules {
  MainSceneFlowRules Turn = {};
  bool ShouldLockButtons = true;           // the play button, until the popup has been shown
  std::function<bool()> IsAvailable = {};  // asked when its turn comes, and again before it opens
  std::function<bool()> IsStillBusy = {};  // while true, the turn goes on, for example while rewards still fly
};

// A popup of the home screen. No later task runs before all dialogs are closed.
//   DialogFlowTask::Register(MainSceneFlowTaskOrder::SpaceTripJoin, [] { SpaceTripJoinDialog::Open(); },
//                            {.Turn = {.DelayBeforeRunSeconds = 1}, .ShouldLockButtons = false});
class DialogFlowTask final : public BaseMainSceneFlowTask {
 public:
  // `open` makes the dialog and shows it.
  DialogFlowTask(MainSceneFlowTaskOrder order, std::function<void()> open, DialogFlowRules rules)
      : BaseMainSceneFlowTask(order, rules.Turn), _open(std::move(open)), _dialogRules(std::move(rules)) {}
  static void Register(MainSceneFlowTaskOrder order, std::function<void()> open, DialogFlowRules rules = {});
  // For popups that come late, for example for a prize after a lost answer. They open once no dialog is open, even if
  // the same popup has been shown since the home screen opened.
  static void RegisterLate(MainSceneFlowTaskOrder order, std::function<void()> open, std::function<bool()> isAvailable);

  bool ShouldLockButtons() override { return _dialogRules.ShouldLockButtons; }
  bool IsAvailablePreCheck() override;
  Routine Run() override;

 private:
  bool IsAvailable() const;

  const std::function<void()> _open;
  const DialogFlowRules _dialogRules;
};
}  // namespace game
