/*
 * Each method passes one fixed strength on to HapticFeedbackService, which decides whether it is
 * played: nothing happens while haptics are unavailable or switched off, or when the same kind has
 * already pulsed in this frame.
 */
#include "system/HapticAnimationHelper.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(HapticAnimationHelper);
OPERATION(HapticAnimationHelper, PlayLightHaptic);
OPERATION(HapticAnimationHelper, PlaySelectionHaptic);
OPERATION(HapticAnimationHelper, PlayMediumHaptic);

void HapticAnimationHelper::PlayLightHaptic() {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}
void HapticAnimationHelper::PlaySelectionHaptic() {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}
void HapticAnimationHelper::PlayMediumHaptic() {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
}
}  // namespace game
