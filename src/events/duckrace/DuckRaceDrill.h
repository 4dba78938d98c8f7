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
  // The earth around its mouth.
  void ShowMud(bool show, bool animated);

 private:
  Ref<SpriteRenderer> _hole;
  Ref<SceneObject> _mud;
  FIELDS(Component, _hole, _mud)
};

// Coins that fill the tunnel of whoever has won.
class DuckRaceWinAnimation final : public Component {
 public:
  void Play();

 private:
  Ref<SpriteRenderer> _coin;  // the one that others are copies of, switched off in the template
  Ref<ParticleSystem> _coinParticle;
  FIELDS(Component, _coin, _coinParticle)
};

// Somebody who races, as a duck with a drill. He waits above the ground, dives into it with his first won level, and
// digs on with each other one. The last one sends him out at the bottom.
class DuckRaceDrill final : public Component {
 public:
  // Where the player saw them last.
  void InitializeForPlayer(int progress, int maxStep);
  void InitializeForOpponent(const RaceOpponent& opponent, int progress, int maxStep);
  // Digs down to there, after `delay` seconds. Does nothing while it moves already.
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
