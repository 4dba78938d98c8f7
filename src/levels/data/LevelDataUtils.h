#pragma once
#include <string>
#include <string_view>

#include "levels/data/LevelMessages.h"

namespace game {
// Names and words of level files.
class LevelDataUtils {
 public:
  // Variant 0 holds the sizes that all variants share, 1 and on are what is played.
  static std::string GetLevelFileName(long levelDataNo, int variant);
  static std::string GetDynamicLevelFileName(int levelDataNo);
  static std::string GetSuperBallLevelFileName(int variant);

  // The difficulty that a word of the level sheet means; 0 for any other word.
  static int GetDifficultyIndex(std::string_view word);
  static std::string_view GetLevelDifficultyName(int difficulty);

  // Why this pair cannot be played, or nothing. Level files also come from outside, and a hostile one must neither fill
  // the memory nor end the game.
  static std::string FindFault(const LevelBaseData& base, const LevelData& variant);
  // The rule of level files that a variant breaks, or nothing.
  static std::string_view FindBrokenRule(const LevelBaseData& base, const LevelData& variant);
  // Why nobody could win this variant, or an empty text.
  static std::string FindTrap(const LevelData& variant);
};
}  // namespace game
