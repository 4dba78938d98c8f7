#pragma once
#include "engine/core/Single.h"

namespace engine {
// Base of classes that measure frames. While the object lives, the engine tells it of each phase.
class FrameProbe : public Single<FrameProbe> {
 public:
  // Called with the name of each phase as it begins, and with null when the frame has ended.
  virtual void Begin(const char* phase) = 0;

 protected:
  ~FrameProbe() = default;
};
}  // namespace engine
