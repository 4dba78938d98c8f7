#pragma once
#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class Animator;
class AudioSource;
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
struct RaceOpponent;

// The hole below a drill.
class DuckRaceTunnel final : public Component {
 public:
  float Length() const { return _hole->Size().y; }
  void SetLength(float length);
  // Shows the earth around the mouth of the hole.
  void ShowMud(bool show, bool animated);

 private:
  Ref<SpriteRenderer> _hole;
  Ref<SceneObject> _mud;
  FIELDS(Component, _hole, _mud)
};

// Coins that fill the player's tunnel when he has won.
class DuckRaceWinAnimation final : public Component {
 public:
  void Play();

 private:
  Ref<SpriteRenderer> _coin;  // all others are copies of it; switched off in the template
  Ref<ParticleSystem> _coinParticle;
  FIELDS(Component, _coin, _coinParticle)
};

// One of the racers, as a duck with a drill. It waits above the ground, dives in with the first won level, and digs on
// with each other one. The last one sends it out at the bottom.
class DuckRaceDrill final : public Component {
 public:
  // `progress` is what the player saw last.
  void InitializeForPlayer(int progress, int maxStep);
  void InitializeForOpponent(const RaceOpponent& opponent, int progress, int maxStep);
  // Digs down to `progress` after `delay` seconds. Does nothing while the drill is still moving.
  void MoveDrill(int progress, float delay, bool isPlayer);

  void Update() override;
  void Destroyed() override { _moving.Kill(); }

 private:
  void Initialize(int progress, int maxStep);
  void ShowProgress(int progress);
  float RatioOf(int progress) const;
  void StartDigging();
  void StopDigging();
  void AppendDive();

  Ref<DuckRaceTunnel> _tunnel;
  Ref<DuckRaceWinAnimation> _winAnimation;
  Ref<SceneObject> _drillContainer, _nicknameContainer;
  Ref<Animator> _animator;
  Ref<ParticleSystem> _drillParticle;
  Ref<TextRenderer> _nickname, _level;
  Ref<AudioSource> _drillSound, _dirtSound;
  int _progress = 0, _maxStep = 1;
  Sequence _moving;
  FIELDS(Component, _tunnel, _winAnimation, _drillContainer, _nicknameContainer, _animator, _drillParticle, _nickname,
         _level, _drillSound, _dirtSound)
};
}  // namespace game
