#include "abtest/services/LightningTargetLogicAbService.h"

#include "abtest/services/AbData.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"

namespace game {
// The booster skips unknown numbers. It needs at least one known number, or it would be spent for nothing.
void LightningTargetLogicAbService::Initialize(const std::string& data) {
  Reset();
  if (IsOneOf(data, {"not-available", "control"})) return;
  std::vector<int> read;
  for (const auto& piece : Split(data, ",")) read.push_back(ParseSafe(piece, 0));
  if (std::ranges::any_of(read, [](int index) { return index >= 1 && index <= 4; })) _indexes = read;
  if (std::ranges::find(read, 0) != read.end())
    throw std::runtime_error("Couldn't parse LightningTargetLogicAbService data! Data: " + data);
}
}  // namespace game
