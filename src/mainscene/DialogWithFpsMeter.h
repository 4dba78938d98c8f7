#pragma once
#include "analytics/FpsMeter.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
// A dialog in which the player plays, so its frame rate is measured for analytics. Meanwhile the home screen does not
// measure its own.
class DialogWithFpsMeter : public DialogBase {
 public:
  using DialogBase::Show;
  void Show(bool animate = true, bool overlay = false) override;
  void Close(bool animate = true) override;

 protected:
  virtual game::FpsRecordSource FpsRecordSource() const = 0;

 private:
  Ref<FpsMeter> _fpsMeter;
};
}  // namespace game
