/*
 * Draws frost whose cover follows a ratio. FitScreen lays out the two halves of the screen, the
 * flakes and the timer's frost from the camera and the top panel; PlayFade then moves the screen's
 * and the timer's ratio together from wherever they stand. SetRatio and SetTimerRatio store what
 * they apply, so a fade can start midway and a new layout can repeat the present state.
 */
#include "gameplay/timer/GameplayFreezeEffect.h"

#include "engine/scene/ComponentClass.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(GameplayFreezeEffect);

namespace {
const Property DissolveRatio("_DissolveRatio");
constexpr float FadeInTime = 1.85f, TimerFadeTime = 0.65f;
constexpr float ParticleMargin = 0.375f, ParticleWidth = 0.75f;
}  // namespace

void GameplayFreezeEffect::Initialize() {
  FitScreen();
  SetTimerRatio(1);
}
void GameplayFreezeEffect::FitScreen() {
  const auto& camera = CameraService::Instance();
  _width = camera.ScreenWidth();
  _height = camera.ScreenHeight();
  _timerContainer->SetPosition(GameplayUIService::Instance().TopPanel().GetTimerPosition());
  // The halves meet in the middle: at a width of 8 they are 4 wide and centred on -2 and 2.
  _freezeLeft->SetSize({_width / 2, _height});
  _freezeLeft->Object().SetLocalPosition({-_width / 4, 0, 0});
  _freezeRight->SetSize({_width / 2, _height});
  _freezeRight->Object().SetLocalPosition({_width / 4, 0, 0});
  _particleContainer->SetLocalPosition({0, _height / 2, 0});
  _particleUp->Object().SetLocalScale({_width / 2, 1, 1});
  // The place and length of the flakes depend on the size, so the present ratio is applied again.
  SetRatio(_ratio);
}

void GameplayFreezeEffect::PlayFadeIn() {
  for (const auto& particles : {_particleUp, _particleLeft, _particleRight}) particles->Play();
  PlayFade(0, FadeInTime);
}
void GameplayFreezeEffect::PlayFadeOut(float seconds) {
  for (const auto& particles : {_particleUp, _particleLeft, _particleRight}) particles->Stop();
  PlayFade(1, seconds);
}

void GameplayFreezeEffect::PlayFade(float target, float seconds) {
  // The old fade must go first, or two would write the same ratios. The timer's frost takes 0.65
  // seconds at most, so in a fade-in of 1.85 it is done before the edges are.
  _sequence.Kill();
  _sequence =
      Sequence::Create(this)
          .Append(Tween::To(this, [this] { return _ratio; }, [this](float ratio) { SetRatio(ratio); }, target, seconds)
                      .SetEase(_fadeEase))
          .Join(Tween::To(this, [this] { return _timerRatio; }, [this](float ratio) { SetTimerRatio(ratio); }, target,
                          std::min(seconds, TimerFadeTime))
                    .SetEase(Ease::OutSine))
          .SetTimeScale(GameplaySpeedService::Instance().FreezeBoosterSpeedMultiplier());
}

void GameplayFreezeEffect::SetRatio(float ratio) {
  _ratio = ratio;
  for (const auto& frost : {_freezeLeft, _freezeRight}) {
    frost->OwnMaterial().Set(DissolveRatio, ratio);
    frost->SetEnabled(ratio < 1);
  }
  // Flakes fall off the edges as far down as there is frost.
  const float frosted = (1 - ratio) * _height;
  // The container sits at the top edge. At a ratio of 0.25 and a height of 10, 7.5 is frosted: the
  // side emitters are centred 3.75 below that edge and are 7.5 long.
  const float x = _width / 2 - ParticleMargin;
  _particleLeft->Object().SetLocalPosition({-x, -frosted / 2, 0});
  _particleRight->Object().SetLocalPosition({x, -frosted / 2, 0});
  for (const auto& particles : {_particleLeft, _particleRight})
    particles->Object().SetLocalScale({ParticleWidth, frosted, 1});
}
void GameplayFreezeEffect::SetTimerRatio(float ratio) {
  _timerRatio = ratio;
  for (const auto& frost : {_timerFreezeLeft, _timerFreezeRight}) {
    frost->OwnMaterial().Set(DissolveRatio, ratio);
    frost->SetEnabled(ratio < 1);
  }
}

void GameplayFreezeEffect::Reset() {
  // Ends the running fade and its flakes first; the fade of zero seconds then brings both ratios
  // back to 1.
  _sequence.Complete();
  for (const auto& particles : {_particleUp, _particleLeft, _particleRight}) particles->Clear();
  PlayFadeOut(0);
}
}  // namespace game
