#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// One of several views between which a page of the home screen changes.
class InnerView : public Component {
 public:
  virtual void Initialize() = 0;
  // The page has that much less height for it than it was drawn with.
  virtual void Resize(float resizeOffset) = 0;
  void Show(bool show);

 protected:
  // Called when the view comes and when it goes.
  virtual void ShowInternal(bool show);

 private:
  bool _currentShownState = false;
};
}  // namespace game
