/*
 * Draws one racer's lane: the drill, its tunnel, the name above it and the coins of a win.
 * Initialize puts everything where the player last saw it, and MoveDrill then plays one sequence
 * from there to the new progress. RatioOf turns won levels into a share of the way, and DepthAt
 * and TunnelAt turn that share into heights, so drill and hole stay together. Update lets the name
 * follow the drill.
 */
#include "events/duckrace/DuckRaceDrill.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/races/RaceOpponent.h"
#include "foundation/helpers/MathUtils.h"
#include "foundation/texts/GlyphTextUtils.h"
#include "social/reports/ReportableText.h"
#include "system/AudioService.h"
#include "ui/GoldenTextHelper.h"

namespace game {
COMPONENT(DuckRaceTunnel);
COMPONENT(DuckRaceWinAnimation);
COMPONENT(DuckRaceDrill);

// Heights are measured from the ground, and those of a drill at its tip.
namespace {
constexpr float AfterDive = -1.015f, TunnelAfterDive = 1.246f;
// Shares of a race still running stay below 1, so this value cannot be mistaken for one of them.
// RatioOf returns it unchanged, which lets MoveDrill compare with ==.
constexpr float Gone = 2;  // the share of its way at which a drill has left the mine

float DepthAt(float ratio) {
  // Halfway, at 0.5, the tip is at -5.185. TunnelAt gives 5.456 there, so the hole reaches 0.271
  // below the tip, as it does at 0 and 1. Change the ranges of both together.
  return MathUtils::MapValue(ratio, 0, 1, -1.985f, -8.385f);
}
float TunnelAt(float ratio) {
  // Without a won level there is no hole, since the drill still waits above the ground.
  return ratio > 0 ? MathUtils::MapValue(ratio, 0, 1, 2.256f, 8.656f) : 0;
}
}  // namespace

void DuckRaceTunnel::SetLength(float length) {
  _hole->Object().SetActive(length > 0);
  _hole->SetSize({_hole->Size().x, length});
  // The centre sinks by half the length, so the hole grows downwards and its mouth stays in place:
  // length 4 puts the centre at -2.
  _hole->Object().SetLocalPosition({0, -length / 2, 0});
}
void DuckRaceTunnel::ShowMud(bool show, bool animated) {
  _mud->SetActive(show);
  if (!show || !animated) return;
  // Read before the scale is set to zero, because the tween has to grow back to it.
  const Vec3 scale = _mud->LocalScale();
  _mud->SetLocalScale({scale.x, 0, 1});
  Tween::ScaleTo(*_mud, scale, 0.3f).SetEase(Ease::OutBack);
}

void DuckRaceWinAnimation::Play() {
  AudioService::Instance().Play(AudioTag::Mine_Dash_Win_Sequence);
  constexpr size_t most = 500;
  constexpr float width = 1.15f, height = 12.95f, next = 0.0075f;
  auto& random = Random::Instance();
  const auto step = [&] { return random.Float(0.215f, 0.285f); };
  std::vector<Vec3> points{Vec3(0)};
  // Lays the coins in rows from the origin upwards until the height or `most` is reached. What a
  // step goes beyond the width is carried into the next row, so the rows do not line up: 1.1 plus
  // a step of 0.25 is 1.35, which becomes 0.2 one row higher.
  for (Vec3 at{0}; points.size() < most; points.push_back(at)) {
    at.x += step();
    if (at.x <= width) continue;
    at.x -= width;
    at.y += step();
    if (at.y > height) break;
  }
  const auto signedAngle = [&](float from, float to) {
    return random.Float(from, to) * (random.Int(0, 2) ? 1.f : -1.f);
  };
  auto rain = Sequence::Create(this);
  for (size_t i = 0; i < points.size(); ++i) {
    auto& coin = Instantiate(*_coin, &Object());
    SceneObject& object = coin.Object();
    coin.SetOrder(coin.Order() + random.Int(0, 48));
    object.SetLocalPosition(points[i]);
    object.SetLocalRotation(Quat(glm::radians(Vec3(0, 0, signedAngle(0, 15)))));
    // Later coins are smaller: the first keeps factor 1, one halfway gets about 0.84, each times a
    // random 0.72 to 1. The scale must be read before it is zeroed below.
    const float size = object.LocalScale().x * random.Float(0.72f, 1) *
                       MathUtils::MapValue(float(i), 0, float(points.size()), 1, 0.685f);
    object.SetLocalScale(0);
    object.SetActive(true);
    // Coins start in the order of their points, one slot of 0.0075 seconds each, with a random
    // shift inside the slot. Coin 200 appears between 1.5 and 1.5075 seconds.
    const float at = float(i) * next + random.Float(0, next), seconds = random.Float(0.12f, 0.15f);
    rain.Insert(at, Tween::ScaleTo(object, size, seconds).SetEase(Ease::OutBack));
    rain.Insert(at + seconds, Tween::ShakeTurn(object, {.Strength = {0, 0, signedAngle(35, 65)}}, 0.65f));
    // The particles wait until the coin of the last point has grown to its size.
    if (i + 1 == points.size()) rain.CallAt(at + seconds, {this, [this] { _coinParticle->Play(); }});
  }
}

void DuckRaceDrill::InitializeForPlayer(int progress, int maxStep) {
  const RaceMember player = RaceMember::Player(progress);
  GlyphTextUtils::FitTextToWidth(*_nickname, player.Nickname);
  GoldenTextHelper::HandleShiny(*_nickname, player.HasPremiumPass);
  Initialize(progress, maxStep);
}
void DuckRaceDrill::InitializeForOpponent(const RaceOpponent& opponent, int progress, int maxStep) {
  GlyphTextUtils::FitTextToWidth(*_nickname, opponent.Nickname);
  GoldenTextHelper::HandleShiny(*_nickname, opponent.HasPremiumPass);
  // Captures a copy of the id, so the report does not depend on `opponent` living on.
  ReportableText::Make(
      *_nickname, {.GetIdentifier = [id = opponent.Id] { return ReportableContentIdentifier::OfDiviVoriBot(id); }});
  Initialize(progress, maxStep);
}
void DuckRaceDrill::Initialize(int progress, int maxStep) {
  // ShowProgress and RatioOf read `_maxStep`, so it has to be set first.
  _maxStep = maxStep;
  ShowProgress(progress);
  const float ratio = RatioOf(progress);
  _tunnel->SetLength(TunnelAt(ratio));
  _tunnel->ShowMud(ratio > 0, false);
  // Each drill starts somewhere else in its animation, so that they do not move in step.
  _animator->Play(ratio > 0 ? "Idle" : "AppearLoop", 0, Random::Instance().Float(0, 1));
  // With no level won the drill keeps its place from the template, from which it will dive.
  if (ratio > 0) _drillContainer->SetLocalPosition({0, DepthAt(ratio), 0});
  // Places the name at once instead of with the next frame.
  Update();
}
void DuckRaceDrill::ShowProgress(int progress) {
  _progress = progress;
  _level->SetText(fmt::format("{}/{}", progress, _maxStep));
}
float DuckRaceDrill::RatioOf(int progress) const {
  // With 5 steps, 2 won levels give 0.4, a negative progress counts as 0, and 5 or more give Gone.
  return progress < _maxStep ? float(std::max(progress, 0)) / float(_maxStep) : Gone;
}

void DuckRaceDrill::MoveDrill(int progress, float delay, bool isPlayer) {
  // An ignored call leaves `_progress` as it was, so a later call can still make up for the whole
  // way.
  if (_moving.IsActive() || progress <= _progress) return;
  const float ratio = RatioOf(progress);
  const bool isFinishing = ratio == Gone, isFirst = _progress <= 0;
  // On the first move the drill is still above the ground here; AppendDive brings it to AfterDive
  // later, so the way is measured from there.
  const float from = isFirst ? AfterDive : _drillContainer->LocalPosition().y;
  // Time grows with distance, which keeps the speed the same for short and long ways: from 0.4 to
  // 0.6 are 1.28 units, about 0.54 seconds. The way out takes 0.125 seconds per unit.
  const float seconds = (isFinishing ? 0.125f : 0.42f) * std::abs(from - DepthAt(ratio));
  const Ease ease = isFinishing ? Ease::InSine : Ease::Linear;
  _moving = Sequence::Create(this).Interval(delay);
  if (isFirst) AppendDive();
  _moving.Call({this, [this] { StartDigging(); }})
      .Append(Tween::MoveLocalTo(*_drillContainer, Axis::Y, DepthAt(ratio), seconds).SetEase(ease))
      .Join(Tween::To(this, [this] { return _tunnel->Length(); }, [this](float length) { _tunnel->SetLength(length); },
                      TunnelAt(ratio), seconds)
                .SetEase(ease))
      .Call({this, [this] { StopDigging(); }});
  if (isFinishing && isPlayer)
    _moving.Call({this, [this] {
      _nicknameContainer->SetActive(false);  // the coins take its place
      _winAnimation->Play();
    }});
  // Label and `_progress` change at once, even while the delay runs. This has to come after
  // `isFirst` was worked out from the old value.
  ShowProgress(progress);
}
void DuckRaceDrill::AppendDive() {
  const auto dive = [this] {
    _animator->Play("Dive");
    AudioService::Instance().Play(AudioTag::Mine_Dash_Drill_Move_Start);
  };
  const auto openTunnel = [this] {
    _tunnel->ShowMud(true, true);
    _tunnel->SetLength(TunnelAfterDive);
  };
  const auto goBelow = [this] { _drillContainer->SetLocalPosition({0, AfterDive, 0}); };
  // The waits follow the dive animation: the ground opens after 1.03 seconds, and 0.28 seconds
  // later the container moves to AfterDive, where MoveDrill's tween expects it.
  _moving.Call({this, dive}).Interval(1.0333333f).Call({this, openTunnel}).Interval(0.28333333f).Call({this, goBelow});
}
void DuckRaceDrill::StartDigging() {
  _animator->Play("Dig");
  _drillParticle->Play();
  auto& audio = AudioService::Instance();
  audio.PlayExternal(*_drillSound, AudioTag::Mine_Dash_Drill_Move_Loop, true);
  audio.PlayExternal(*_dirtSound, AudioTag::Mine_Dash_Drill_Dirt_Loop, true);
}
void DuckRaceDrill::StopDigging() {
  _animator->Play("Stop");
  _drillParticle->Stop();
  auto& audio = AudioService::Instance();
  // Both loops were started on the drill's own sources and have to be stopped and taken out of the
  // audio service again.
  for (const auto& sound : {_drillSound, _dirtSound}) {
    sound->Stop();
    audio.RemoveExternal(sound);
  }
  audio.Play(AudioTag::Mine_Dash_Drill_Move_End);
}

// Keeps the name above the drill, as far as there is room for it.
void DuckRaceDrill::Update() {
  constexpr float aboveTip = 2.5f, highest = -0.75f, lowest = -7.6f;
  // A tip at -5.185 has its name at -2.685. Near the ground the name is held at -0.75, and once
  // the tip sinks below -10.1 it stays at -7.6.
  const float y = std::clamp(_drillContainer->LocalPosition().y + aboveTip, lowest, highest);
  if (_nicknameContainer->LocalPosition().y != y) _nicknameContainer->SetLocalPosition({0, y, 0});
}
}  // namespace game
