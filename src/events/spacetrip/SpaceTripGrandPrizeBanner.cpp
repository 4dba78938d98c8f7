#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/GoldenTextHelper.h"

namespace game {
namespace {
// The coins that wait at the end of the trip. Their number is known once the player has joined, because it depends on
// his segment.
class SpaceTripGrandPrizeBanner final : public Component {
 public:
  void Created() override {
    const auto& event = SpaceTripEventService::Instance();
    const RewardData prize = event.GetGrandPrizeReward();
    Object().SetActive(event.CurrentSyncId() >= 0 && prize.RewardType == InventoryType::Coin);
    _grandPrizeCoinAmount->SetText("<sprite name=\"coin\"> " + LocalizationUtils::ToGroupedString(prize.Amount));
    GoldenTextHelper::HandleShiny(*_grandPrizeCoinAmount, true);
  }

 private:
  Ref<TypesetterTemplate> _grandPrizeCoinAmount;
  FIELDS(Component, _grandPrizeCoinAmount)
};
COMPONENT(SpaceTripGrandPrizeBanner);
}  // namespace
}  // namespace game
