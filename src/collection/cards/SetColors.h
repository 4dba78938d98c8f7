#pragma once
#include <memory>

#include "engine/core/Math.h"
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// A family of colours, which several sets of cards share. Each is a file in content/Collections/Colours.
struct SetColors : Record {
  Colour SetForegroundColor;  // of frames
  // The colours of ribbons and tiles, and of the lower parts of cards.
  Colour SetBackgroundGradientTop, SetBackgroundGradientBottom;
  FIELDS(Record, SetForegroundColor, SetBackgroundGradientTop, SetBackgroundGradientBottom)

  static std::shared_ptr<SetColors> Read(const std::string& path);
};
}  // namespace game
