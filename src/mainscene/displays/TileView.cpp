#include "mainscene/displays/TileView.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/IndicatorView.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TileView);

ActionButton& TileView::Button() const {
  return *_button;
}
ParticleSystem& TileView::HitParticle() const {
  return *_hitParticle;
}
IndicatorView& TileView::Indicator() const {
  return *_indicator;
}

void TileView::ShowText(const std::string& text) {
  _time->SetActive(true);
  if (_call) _call->SetActive(false);
  _timeText->SetText(text);
}
void TileView::ShowRemainingTime(int64_t seconds) {
  ShowText(seconds > 0 ? TimeUtils::ToShortTimeFormat(seconds) : FastLocalize::Get("finished"));
}
void TileView::ShowCall(const std::string& text) {
  _time->SetActive(false);
  _call->SetActive(true);
  _callText->SetText(text);
}
}  // namespace game
