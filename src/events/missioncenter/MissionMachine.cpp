#include "events/missioncenter/MissionMachine.h"

#include <AudioTags.h>

#include "engine/audio/AudioSource.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(MissionMachine);

void MissionMachine::Initialize(int gears, int gearCount) {
  for (size_t i = 0; i < _sockets.size(); ++i) _sockets[i]->SetActive(int(i) < gears);
  _sockets.resize(size_t(gearCount));
  _taken = _gears = gears;
  for (int i = 0; i < gears; ++i) Turn(*_sockets[size_t(i)]);
  _idle = Tween::ScaleTo(*_top, {1.04f, 0.95f, 1}, 0.6f).SetEase(Ease::InOutSine).SetLoops(-1, Loop::ThereAndBack);
  _hum = &Object().Add<AudioSource>();
  Enabled();
}
// Also called when a dialog that covered the machine has closed.
void MissionMachine::Enabled() {
  if (_hum) AudioService::Instance().PlayExternal(*_hum, AudioTag::Mission_Center_Machine_Base, true);
}
void MissionMachine::Destroyed() {
  for (const Tween& each : {_move, _shake, _idle}) each.Kill();
  for (const Tween& each : _turning) each.Kill();
}

void MissionMachine::Turn(SceneObject& gear) {
  const float direction = _turning.size() % 2 ? 1.f : -1.f;
  _turning.push_back(
      Tween::TurnAbout(gear, {0, 0, 1}, 360 * direction, 4).SetEase(Ease::Linear).SetLoops(-1, Loop::Restart));
}
void MissionMachine::Shake(float strength, float seconds) {
  _shake.Complete();
  _shake = Tween::Shake(*_body, {.Strength = Vec3(strength, strength, 0), .Vibrato = 24}, seconds);
}

float MissionMachine::Enter() {
  constexpr float seconds = 0.7f;
  AudioService::Instance().Play(_enterSound);
  const Vec3 place = Object().LocalPosition();
  Object().SetLocalPosition(place + Vec3(0, Height, 0));
  // The machine is heavy: it does not bounce, but gives way.
  constexpr float landing = seconds * Landing, squash = 0.09f, sinking = 0.24f;
  const float height = _body->LocalPosition().y;
  _move = Sequence::Create(this)
              .Append(Tween::MoveLocalTo(Object(), place, landing).SetEase(Ease::InQuad))
              .Append(Tween::ScaleTo(*_body, {1.06f, 0.87f, 1}, squash).SetEase(Ease::OutQuad))
              .Join(Tween::MoveLocalTo(*_body, Axis::Y, height - sinking, squash).SetEase(Ease::OutQuad))
              .Append(Tween::ScaleTo(*_body, 1, seconds - landing - squash).SetEase(Ease::OutBack))
              .Join(Tween::MoveLocalTo(*_body, Axis::Y, height, seconds - landing - squash).SetEase(Ease::OutBack));
  return seconds;
}
float MissionMachine::Leave() {
  constexpr float way = 13, seconds = 0.5f;
  AudioService::Instance().Play(_leaveSound);
  _move = Tween::MoveLocalTo(Object(), Axis::X, -way, seconds).SetEase(Ease::InBack);
  return seconds;
}

Vec3 MissionMachine::TakeSocket() {
  return _sockets.at(size_t(_taken++))->Position();
}
void MissionMachine::AddGear(int socket) {
  SceneObject& gear = *_sockets.at(size_t(socket));
  gear.SetActive(true);
  Turn(gear);
  ++_gears;
  _hit->Object().SetPosition(gear.Position());
  _hit->Play();
  Shake(0.12f, 0.35f);
  AudioService::Instance().Play(_gearSound);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
}
float MissionMachine::MakeChest() {
  constexpr float seconds = 1.1f, popSeconds = 0.3f;
  Shake(0.16f, seconds);
  AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Lights);
  _chest->SetActive(true);
  const Vec3 scale = _chest->LocalScale();
  _chest->SetLocalScale(0);
  const auto playDoorSound = [] { AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Door); };
  _move = Sequence::Create(this)
              .Interval(seconds - popSeconds)
              .Call(playDoorSound)
              .Append(Tween::ScaleTo(*_chest, scale, popSeconds).SetEase(Ease::OutBack));
  return seconds;
}
}  // namespace game
