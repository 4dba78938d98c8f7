#pragma once
#include <memory>

#include "engine/core/Math.h"
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace engine {
struct Sprite;
}

namespace game {
// A family of colours, which several sets of cards share. Each is a file in content/Collections/Colours.
struct SetColors : Record {
  std::shared_ptr<Sprite> SetFillBarSprite;
  Colour SetForegroundColor, SetForegroundOutline;
  Colour SetBackgroundGradientTop, SetBackgroundGradientBottom;
  Colour SetBackgroundOuterOutlineGradientTop, SetBackgroundOuterOutlineGradientBottom;
  Colour SetBackgroundInnerOutlineGradientTop, SetBackgroundInnerOutlineGradientBottom;
  FIELDS(Record, SetFillBarSprite, SetForegroundColor, SetForegroundOutline, SetBackgroundGradientTop,
         SetBackgroundGradientBottom, SetBackgroundOuterOutlineGradientTop, SetBackgroundOuterOutlineGradientBottom,
         SetBackgroundInnerOutlineGradientTop, SetBackgroundInnerOutlineGradientBottom)

  static std::shared_ptr<SetColors> Read(const std::string& path);
};
}  // namespace game
