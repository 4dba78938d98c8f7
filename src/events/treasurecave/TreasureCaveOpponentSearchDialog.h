#pragma once
#include <memory>

#include "foundation/tasks/Task.h"
#include "mainscene/DialogWithFpsMeter.h"

namespace game {
class ActionButton;
class IncrementalTextAnimation;
class TreasureCaveInfoView;
class TutorialBase;
struct TreasureCaveInfoViewData;

// 99 others gather around the player who is about to enter the treasure cave. Then all of them hop in.
class TreasureCaveOpponentSearchDialog final : public DialogWithFpsMeter {
 public:
  TreasureCaveOpponentSearchDialog();
  ~TreasureCaveOpponentSearchDialog() override;
  // With `isTutorial` the path is explained.
  void Initialize(TreasureCaveInfoViewData data, bool isTutorial);
  void Show(bool animate = true, bool overlay = false) override;
  bool CloseByBackButton() override;
  void Destroyed() override;

 private:
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }
  game::FpsRecordSource FpsRecordSource() const override { return FpsRecordSource::TreasureCave; }

  void Gather();
  void Enter();
  void OnEntered();
  Routine Explain();

  bool _isTutorial = false;
  Sequence _animation;
  std::unique_ptr<TutorialBase> _tutorial;
  Task _explaining;

  Ref<TreasureCaveInfoView> _view;
  Ref<SceneObject> _search, _tapToContinue;
  std::vector<Ref<SceneObject>> _searchBotViewParentTransforms;  // the player's place is the first
  Ref<IncrementalTextAnimation> _playerCountText;
  Ref<ActionButton> _continueButton;
  FIELDS(DialogBase, _view, _search, _tapToContinue, _searchBotViewParentTransforms, _playerCountText, _continueButton)
};
}  // namespace game
