#include "levels/dialogs/CoinRewardTag.h"

#include "abtest/services/LevelDifficultyCoinAbService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "levels/dialogs/DialogSlots.h"
#include "levels/packs/PackJourneyService.h"

namespace game {
COMPONENT(CoinRewardTag);

// The reward of the level whose crate stands on the home screen.
static int CoinReward() {
  const auto& crate = ApplicationStateService::Instance().LastShownCrateData;
  if (!crate) return 0;
  if (crate->CrateType == HomePageCrateType::PackIntroduction)
    return PackJourneyService::Instance().GetPackLevelCoinAmount();
  return LevelDifficultyCoinAbService::Instance()
      .GetDifficultyCoinAmount(crate->Difficulty, crate->LevelIndex, crate->TryCount)
      .Amount;
}

static const Listed<PrelevelTag> Tag{
    {PrelevelTag::Place::Coin, [] { return CoinReward() > 0 ? "Dialogs/CoinRewardTag" : nullptr; }}};

void CoinRewardTag::Created() {
  _amountText->SetText(fmt::format("+{}", CoinReward()));  // a plain number below "Play" would look like its price
}
}  // namespace game
