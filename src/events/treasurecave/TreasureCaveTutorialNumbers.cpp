/*
 * Fills two texts of the lesson with the cave's prize and its number of steps, once, when the
 * component is created; a later change in the event service does not reach them.
 */
#include "events/treasurecave/TreasureCaveTutorialNumbers.h"

#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"

namespace game {
COMPONENT(TreasureCaveTutorialNumbers);

void TreasureCaveTutorialNumbers::Created() {
  const auto& cave = TreasureCaveEventService::Instance();
  _grandPrizeText->SetText(
      FastLocalize::Get("treasure_cave_tutorial_2", LocalizationUtils::ToGroupedString(cave.RewardAmount())));
  _stepText->SetText(FastLocalize::Get("treasure_cave_tutorial_3", cave.TotalStepCount()));
}
}  // namespace game
