/*
 * Plays a banner as one sequence: the screen darkens while the banner drops, the bar fills, the
 * tick pops up, and the banner leaves. Show first puts the parts back to their starting state, so
 * a run that was cut short leaves no trace. The sequence is also what IsShown goes by, and killing
 * it in Hide skips the callback.
 */
#include "events/missioncenter/MissionBannerView.h"

#include <AudioTags.h>

#include <cmath>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/missioncenter/MissionTypes.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/FillbarExtensions.h"
#include "foundation/visuals/SortingExtensions.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/TickingFill.h"
#include "ui/dialogs/DialogService.h"

namespace game {
COMPONENT(MissionBannerView);

void MissionBannerView::Show(const MissionBanner& banner, Callback<> onShown) {
  constexpr float hidden = 1.75f, shown = -0.1f, darkness = 0.5f;
  Hide();
  Object().SetActive(true);
  const auto& camera = CameraService::Instance();
  _edge->SetLocalPosition({0, camera.GetTopPosition(false), 0});
  _dark->SetSize({camera.ScreenWidth() * 1.1f, _dark->Size().y});
  _container->SetLocalPosition({0, hidden, 0});
  _dark->SetAlpha(0);
  _tick->SetActive(false);
  PutAboveDialogs();
  _text->SetText(MissionTypes::Description(banner.Type, banner.To));
  MissionTypes::ShowIcon(*_icon, banner.Type);
  _gear->SetSprite(_gears.at(size_t(banner.Stage)));
  SetBar(float(banner.From), banner.To);

  // The safe offset lowers the resting place: with an offset of 0.4, y is -0.5.
  const float y = shown - camera.TopSafeOffset();
  const auto moveTo = [this](float height, float seconds) {
    return Tween::MoveLocalTo(*_container, Axis::Y, height, seconds).SetEase(Ease::InOutSine);
  };
  // Falls 0.215 too far, springs back to 0.1075 above the resting place and settles, in about 0.42
  // seconds.
  const Sequence drop = Sequence::Create()
                            .Append(moveTo(y - 0.215f, 0.18304f))
                            .Append(moveTo(y + 0.1075f, 0.13312f))
                            .Append(moveTo(y, 0.09984f));
  // The time follows the share of the goal that is gained, but is at least half a second. From 4
  // to 10 of 10 takes 0.63 seconds; from 8 it would be 0.21, so it takes 0.5.
  const float fillSeconds = std::max(float(banner.To - banner.From) / float(banner.To) * 1.05f, 0.5f);
  const auto setBar = [this, goal = banner.To](float now) { SetBar(now, goal); };
  const Tween fill =
      FillWithTicks(*this, {.From = float(banner.From), .To = float(banner.To), .Seconds = fillSeconds}, setBar)
          .SetEase(Ease::InOutSine);
  const auto complete = [this] {
    FillbarExtensions::Fade(*_fill);
    AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Progress_Bar_Tick);
    _tick->SetActive(true);
    _tick->SetLocalScale(0);
  };
  // Hide must come first: onShown may show the next banner on this same view, and a later Hide
  // would remove it.
  const auto leave = [this, onShown = std::move(onShown)] {
    Hide();
    onShown();
  };
  _sequence = Sequence::Create(this)
                  .Append(Tween::FadeTo(*_dark, darkness, 0.215f))
                  .Join(drop)
                  .Interval(0.05f)
                  .Call({this, [this] { FillbarExtensions::Glow(*_fill); }})
                  .Append(fill)
                  .Call({this, complete})
                  .Append(Tween::ScaleTo(*_tick, 1, 0.25f).SetEase(Ease::OutBack))
                  .Interval(0.35f)
                  .Append(Tween::FadeTo(*_dark, 0, 0.365f))
                  .Join(Tween::MoveLocalTo(*_container, Axis::Y, hidden, 0.215f).SetEase(Ease::InBack))
                  .OnComplete({this, leave});
}
void MissionBannerView::Hide() {
  std::exchange(_sequence, {}).Kill();
  Object().SetActive(false);
}

void MissionBannerView::SetBar(float progress, int goal) {
  constexpr float width = 4.1367f, shortest = 0.42f;
  const float share = progress / float(goal);
  // Even 0 of 10 shows a stub of 0.42. The text rounds the moving value, so 3.6 of 10 reads 4/10.
  _fill->SetSize({std::max(width * share, shortest), _fill->Size().y});
  _ratio->SetText(fmt::format("{}/{}", std::lround(progress), goal));
}
void MissionBannerView::PutAboveDialogs() {
  const DialogBase* top = DialogService::Instance().CurrentDialog();
  const int offset = top ? (top->DialogSortingOrder() + 1) * DialogService::DialogMaxRendererCount : 0;
  // The offset is added to what the renderers already have, so just the difference to the last one
  // is passed: from 200 to 300 adds 100, and without a dialog 300 is taken off again.
  SortingExtensions::AddSortingOffset(Object(), offset - std::exchange(_sortingOffset, offset));
}
}  // namespace game
