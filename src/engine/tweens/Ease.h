#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

namespace engine {
// How the speed of a tween changes on its way.
enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce
};
template <>
struct EnumNames<Ease> {
  static constexpr std::string_view Names[] = {
      "Linear",    "InSine",     "OutSine",    "InOutSine",    "InQuad",     "OutQuad",   "InOutQuad",  "InCubic",
      "OutCubic",  "InOutCubic", "InQuart",    "OutQuart",     "InOutQuart", "InQuint",   "OutQuint",   "InOutQuint",
      "InExpo",    "OutExpo",    "InOutExpo",  "InCirc",       "OutCirc",    "InOutCirc", "InBack",     "OutBack",
      "InOutBack", "InElastic",  "OutElastic", "InOutElastic", "InBounce",   "OutBounce", "InOutBounce"};
};

constexpr float UsualOvershoot = 1.70158f;  // a tenth of the way

// The progress at a time from 0 to 1, which goes from 0 to 1 as well. `overshoot` says how far the Back eases go beyond
// their ends.
float Eased(Ease ease, float time, float overshoot = UsualOvershoot);
}  // namespace engine
