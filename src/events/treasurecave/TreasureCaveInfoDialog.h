#pragma once
#include "mainscene/DialogWithFpsMeter.h"

namespace game {
class ActionButton;
class TreasureCaveInfoView;
struct TreasureCaveInfoViewData;

// How far the player is on the path through the treasure cave, and who is still in. Opens at home, and after a level
// that has brought him on or thrown him out.
class TreasureCaveInfoDialog final : public DialogWithFpsMeter {
 public:
  void Initialize(TreasureCaveInfoViewData data);
  void Show(bool animate = true, bool overlay = false) override;
  bool CloseByBackButton() override;

 private:
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }
  game::FpsRecordSource FpsRecordSource() const override { return FpsRecordSource::TreasureCave; }

  Ref<TreasureCaveInfoView> _view;
  Ref<ActionButton> _continueButton;  // only if there is no progress to show; otherwise any tap closes the dialog
  FIELDS(DialogBase, _view, _continueButton)
};
}  // namespace game
