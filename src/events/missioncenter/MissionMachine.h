#pragma once
#include "assets/audio/AudioTag.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class AudioSource;
class ParticleSystem;
}  // namespace engine

namespace game {
// The machine of one stage. Each claimed mission brings it a gear, and with the last one it makes a chest.
class MissionMachine final : public Component {
 public:
  // `gearCount` of the sockets are used, and the first `gears` are filled.
  void Initialize(int gears, int gearCount);
  void Enabled() override;
  void Destroyed() override;

  static constexpr float Height = 14;     // from which it drops in
  static constexpr float Landing = 0.5f;  // the share of Enter's time after which it touches the ground
  // The machine drops in, or leaves to the side. Both return how many seconds that takes.
  float Enter();
  float Leave();
  // Where the next gear flies to. Each gear has a socket of its own.
  Vec3 TakeSocket();
  // Called when the gear of that socket has arrived.
  void AddGear(int socket);
  int NextSocket() const { return _taken; }
  bool IsFull() const { return _gears == int(_sockets.size()); }
  // Shakes until the chest stands in the machine's door. Returns how many seconds that takes.
  float MakeChest();
  SceneObject& Chest() const { return *_chest; }

 private:
  void Turn(SceneObject& gear);
  void Shake(float strength, float seconds);

  Ref<SceneObject> _body, _top, _chest;
  std::vector<Ref<SceneObject>> _sockets;  // their gears, from the left
  int _taken = 0, _gears = 0;
  Tween _move, _shake, _idle;
  std::vector<Tween> _turning;
  Ref<engine::ParticleSystem> _hit;  // where a gear has arrived
  AudioTag _enterSound{}, _gearSound{}, _leaveSound{};
  Ref<engine::AudioSource> _hum;
  FIELDS(Component, _body, _top, _chest, _sockets, _hit, _enterSound, _gearSound, _leaveSound)
};
}  // namespace game
