#include "engine/scene/ComponentClass.h"
#include "events/crownrush/CrownRushEventService.h"
#include "events/crownrush/CrownRushViewContainer.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "gameplay/dialogs/WarningContentView.h"

namespace game {
// Warns a player who leaves the level that he loses the jewels of his crown.
class WarningContentCrownRushView final : public WarningContentView {
 public:
  void Initialize() override { _crown->ShowStage(CrownRushEventService::Instance().CurrentStage()); }

 private:
  Ref<CrownRushViewContainer> _crown;
  FIELDS(WarningContentView, _crown)
};
COMPONENT(WarningContentCrownRushView);

static const Listed<LevelWarning> Warning{
    {LevelWarning::Place::CrownRush, "CrownRush", [] { return CrownRushEventService::Instance().CurrentStage() > 0; }}};
}  // namespace game
