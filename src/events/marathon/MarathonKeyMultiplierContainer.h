#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class MarathonKeyIcon;
class TypesetterTemplate;

// Says that keys count twice, and for how long: on the play button, and below the dialog before a level.
class MarathonKeyMultiplierContainer final : public Component {
 public:
  void Created() override;
  // In seconds, without rewards that still fly to the play button.
  static int64_t VisibleTime();

 private:
  void UpdateTimerText();

  Ref<MarathonKeyIcon> _keyIcon;
  Ref<TypesetterTemplate> _keyAmountText, _timerText;
  Subscription _secondPassed;
  FIELDS(Component, _keyIcon, _keyAmountText, _timerText)
};
}  // namespace game
