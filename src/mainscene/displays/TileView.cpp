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

void TileView::PlayHop() {
  constexpr float height = 0.22f;
  const auto jump = [this](float up, float seconds) {
    return Tween::MoveLocalTo(*_icon, Axis::Y, up, seconds).SetRelative();
  };
  _hop.Complete();
  _hop = Sequence::Create(this)
             .Append(Tween::ScaleTo(*_icon, {1.08f, 0.9f, 1}, 0.12f))
             .Append(jump(height, 0.18f).SetEase(Ease::OutQuad))
             .Join(Tween::ScaleTo(*_icon, {0.95f, 1.07f, 1}, 0.18f))
             .Append(jump(-height, 0.16f).SetEase(Ease::InQuad))
             .Append(Tween::ScaleTo(*_icon, {1.06f, 0.93f, 1}, 0.07f))
             .Append(Tween::ScaleTo(*_icon, 1, 0.1f));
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
