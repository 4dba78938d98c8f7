#pragma once
#include "events/ririduda/RiriDudaInfoDialog.h"
#include "foundation/tasks/Task.h"

namespace game {
// The end of a stage: the chest for whoever was the first, another try for all others.
class RiriDudaResultDialog final : public RiriDudaInfoDialog {
 public:
  void Initialize();
  bool CloseByBackButton() override;
  void Destroyed() override;

 private:
  void ShowWin();
  void ShowFail();
  void Claim();
  void OnClaimed();
  void OnTimeOut();

  Ref<SceneObject> _winResultContainer, _failResultContainer;
  Ref<EventStageChestReward> _chest;
  Subscription _claimed;
  Task _timeout;  // while the server's answer is on its way
  FIELDS(RiriDudaInfoDialog, _winResultContainer, _failResultContainer, _chest)
};
}  // namespace game
