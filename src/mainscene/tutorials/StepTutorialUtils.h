#pragma once
#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// The explanations of events in three pictures, which their lessons and info buttons open.
class StepTutorialUtils {
 public:
  // Opens the explanation of that event. Its lesson does not come by itself any more.
  static void ShowEventTutorial(int eventType, Callback<> onClose = {});
  static void SetEventTutorialAsShown(int eventType);
};
}  // namespace game
