#pragma once

namespace engine {
enum class LineBreak {
  Never,
  InsideWord,  // accepted, but a smaller text without it reads better
  Allowed,     // where a reader accepts it
  Good         // between words or phrases
};

// Whether a new line may begin between two characters. Spaces stay at the end of the line before.
LineBreak BreakBetween(char32_t before, char32_t after);
}  // namespace engine
