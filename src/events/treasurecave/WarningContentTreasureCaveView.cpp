/*
 * Shows the player's progress in a level warning, and registers that warning with a condition that
 * holds while the cave is being played.
 */
#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "gameplay/dialogs/WarningContentView.h"

namespace game {
// Warns the player that leaving the level also throws him out of the treasure cave.
class WarningContentTreasureCaveView final : public WarningContentView {
 public:
  void Initialize() override {
    const auto& event = TreasureCaveEventService::Instance();
    const int count = event.TotalStepCount();
    // Counts the step being played from 1: CurrentStep 2 of 7 shows "3 / 7". At the end of the
    // path, min keeps it at "7 / 7".
    _progressText->SetText(fmt::format("{} / {}", std::min(event.CurrentStep() + 1, count), count));
  }

 private:
  Ref<TypesetterTemplate> _progressText;
  FIELDS(WarningContentView, _progressText)
};
COMPONENT(WarningContentTreasureCaveView);

static const Listed<LevelWarning> Warning{{LevelWarning::Place::TreasureCave, "TreasureCave",
                                           [] { return TreasureCaveEventService::Instance().IsPlaying(); }}};
}  // namespace game
