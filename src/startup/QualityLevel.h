#pragma once

namespace game {
// How much work the device is trusted with.
enum class QualityLevel { QualityVeryLow, QualityLow, QualityMedium, QualityHigh };
}  // namespace game
