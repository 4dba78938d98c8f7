#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class LoadingAnimationContainer;

// Covers the screen while a request is under way. The code that has opened it must also close it.
class LoadingDialog final : public DialogBase {
 public:
  using DialogBase::Show;
  void Show(bool animate = false, bool overlay = false) override;
  bool CloseByBackButton() override { return false; }

 private:
  Ref<LoadingAnimationContainer> _loadingAnimationContainer;
  FIELDS(DialogBase, _loadingAnimationContainer)
};
}  // namespace game
