#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

namespace game {
// How much work the device is trusted with.
enum class QualityLevel { QualityVeryLow, QualityLow, QualityMedium, QualityHigh };
}  // namespace game

template <>
struct engine::EnumNames<game::QualityLevel> {
  static constexpr std::string_view Names[] = {"QualityVeryLow", "QualityLow", "QualityMedium", "QualityHigh"};
};
