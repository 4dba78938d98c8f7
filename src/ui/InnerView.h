#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// One of several views between which a page of the home screen changes.
class InnerView : public Component {
 public:
  virtual void Initialize() = 0;
  // Shortens the view by `resizeOffset`, the height that the page has lost since the last call.
  virtual void Resize(float resizeOffset) = 0;
  void Show(bool show);

 protected:
  // Called when the view is shown or hidden, but not when Show changes nothing.
  virtual void ShowInternal(bool show);

 private:
  bool _currentShownState = false;
};
}  // namespace game
