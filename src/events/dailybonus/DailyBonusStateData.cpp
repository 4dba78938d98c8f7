/*
 * Turns a daily bonus board into one line of text and back. Commas part the id, the gifts and the
 * rewards, bars part the items of a list, and colons the three numbers of a reward. Reading cuts
 * the text at each level with the same two helpers, and one bad number rejects the whole record.
 * How many gifts or rewards there are is not checked here, so a caller needs IsWhole for that.
 */
#include "events/dailybonus/DailyBonusStateData.h"

#include <fmt/ranges.h>

#include <charconv>

namespace game {
namespace {
// The parts point into `text`, which must outlive them. An empty text gives one empty part, not
// none, and Numbers then fails on it.
std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  parts.push_back(text);
  return parts;
}
// None if one of the parts is not a number.
std::optional<std::vector<int>> Numbers(std::string_view text, char separator) {
  std::vector<int> numbers;
  for (const std::string_view part : Split(text, separator)) {
    // from_chars stops without an error at the first strange character, so "12x" would pass as 12
    // if `end` were not compared too.
    const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), numbers.emplace_back());
    if (error != std::errc() || end != part.data() + part.size()) return {};
  }
  return numbers;
}
}  // namespace

std::string DailyBonusStateData::Serialize() const {
  std::vector<std::string> rewards;
  for (const auto& [reward, weight] : BoardRewards)
    rewards.push_back(fmt::format("{}:{}:{}", int(reward.RewardType), reward.Amount, weight));
  return fmt::format("{},{},{}", Id, fmt::join(RevealedGifts, "|"), fmt::join(rewards, "|"));
}

std::optional<DailyBonusStateData> DailyBonusStateData::Deserialize(std::string_view text) {
  const auto parts = Split(text, ',');
  if (parts.size() < 2) return {};
  const auto id = Numbers(parts[0], '|'), revealed = Numbers(parts[1], '|');
  if (!id || id->size() != 1 || !revealed) return {};
  DailyBonusStateData state{.Id = id->front(), .RevealedGifts = *revealed};
  if (parts.size() == 2) return state;
  for (const std::string_view part : Split(parts[2], '|')) {
    const auto reward = Numbers(part, ':');
    if (!reward || reward->size() != 3) return {};
    state.BoardRewards.push_back({{InventoryType((*reward)[0]), (*reward)[1]}, (*reward)[2]});
  }
  return state;
}
}  // namespace game
