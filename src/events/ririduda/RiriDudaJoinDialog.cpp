#include "events/ririduda/RiriDudaJoinDialog.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/ririduda/RiriDudaDialogs.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/RecolorController.h"
#include "mainscene/rewards/EventStageChestReward.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RiriDudaJoinDialogStage);
COMPONENT(RiriDudaJoinDialog);

void RiriDudaJoinDialogStage::Initialize(int look, int stage, const std::string& duration) {
  const auto& race = RiriDudaEventService::Instance();
  const int current = race.CurrentStage();
  const bool isActive = stage == current, isComplete = stage < current;
  _stageText->SetText(fmt::format("{} {}", FastLocalize::Get("stage"), look + 1));
  _durationText->SetText(duration);
  _time->SetActive(!isComplete);
  _completeText->SetActive(isComplete);
  _tickIcon->SetActive(isComplete);
  _lockIcon->SetActive(stage > current);
  _selected->SetActive(isActive);
  _eventStageChestReward->Object().SetActive(!isComplete);
  _eventStageChestReward->Object().Get<RecolorController>()->ApplyColor(look);
  _eventStageChestReward->Initialize(race.CurrentEventData()->Rewards(stage), Direction::Up);
  if (!isActive) SetAlpha(0.5f);
}
void RiriDudaJoinDialogStage::SetAlpha(float alpha) {
  for (const auto& sprite : _alphaChangeSpriteRenderers) sprite->SetAlpha(alpha);
  for (const auto& text : {_stageText, _durationText}) text->SetAlpha(alpha);
}

void RiriDudaJoinDialog::Initialize() {
  const auto& race = RiriDudaEventService::Instance();
  const auto& data = *race.CurrentEventData();
  // The last place stands for all later stages. An event with fewer stages leaves places empty.
  const int last = int(_ririDudaStages.size()) - 1;
  const auto stageAt = [&](int look) { return look < last ? look : std::max(race.CurrentStage(), last); };
  int longOnes = 0;
  for (int look = 0; look <= last; ++look)
    if (const int stage = stageAt(look); stage <= data.LastStage()) longOnes += data.DurationInSeconds(stage) >= 3600;
  for (int look = 0; look <= last; ++look) {
    const int stage = stageAt(look);
    auto& place = *_ririDudaStages[size_t(look)];
    place.Object().SetActive(stage <= data.LastStage());
    if (stage > data.LastStage()) continue;
    const int64_t seconds = data.DurationInSeconds(stage);
    place.Initialize(
        look, stage,
        longOnes > 1 ? TimeUtils::ToShortTimeFormat(seconds) : TimeUtils::ToShortTimeFormatMinutes(seconds));
  }

  _gift->SetActive(race.IsEligibleForFirstEnterReward());
  _timer->Initialize([] { return RiriDudaEventService::Instance().RemainingTime(); }, {});
  _closeButton->AssignAction({this, [this] { Close(); }});
  _joinButton->AssignAction({this, [this] { RiriDudaDialogs::JoinStage({this, [this] { Close(); }}); }});
}
}  // namespace game
