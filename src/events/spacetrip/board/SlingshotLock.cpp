/*
 * Switches two colliders together and plays the matching animation, from its start if animated and
 * otherwise straight at its end. Closing also plays a sound, animated or not.
 */
#include "events/spacetrip/board/SlingshotLock.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/physics2d/Collider2D.h"
#include "engine/scene/ComponentClass.h"
#include "system/AudioService.h"

namespace game {
COMPONENT(SlingshotLock);

void SlingshotLock::SetEnabled(bool enable, bool animated) {
  _floor->SetEnabled(enable);
  _field->SetEnabled(enable);
  _animator->Play(enable ? "Close" : "Open", 0, animated ? 0 : 1);
  if (enable) AudioService::Instance().Play(AudioTag::SlingShot_Lock_Lock);
}
}  // namespace game
