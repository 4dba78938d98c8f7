#pragma once
#include "engine/core/Single.h"

namespace engine {
// Whoever measures frames derives from this and is told of their phases while it lives.
class FrameProbe : public Single<FrameProbe> {
 public:
  // Called with the name of each phase as it begins, and with null when the frame has ended.
  virtual void Begin(const char* phase) = 0;

 protected:
  ~FrameProbe() = default;
};
}  // namespace engine
