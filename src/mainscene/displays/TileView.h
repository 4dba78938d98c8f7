#pragma once
#include <cstdint>
#include <string>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
}

namespace game {
class ActionButton;
class IndicatorView;
class TypesetterTemplate;

// What all tiles look like: a picture, below it the time that is left or a word that asks to be touched, and a badge.
// Kit/Tile carries it.
class TileView : public Component {
 public:
  ActionButton& Button() const;
  // The picture, which bounces and to which things fly.
  SceneObject& Icon() const { return *_icon; }
  // Glitters when something arrives.
  ParticleSystem& HitParticle() const;
  IndicatorView& Indicator() const;

  // The picture jumps a little, to be noticed.
  void PlayHop();
  void Destroyed() override { _hop.Kill(); }

  void ShowText(const std::string& text);
  // In seconds; "finished" when none is left.
  void ShowRemainingTime(int64_t seconds);
  // Shows a call to tap, such as "claim" or "start", on green in place of the time.
  void ShowCall(const std::string& text);

 private:
  Ref<ActionButton> _button;
  Ref<SceneObject> _icon, _time;
  Ref<TypesetterTemplate> _timeText;
  Ref<ParticleSystem> _hitParticle;
  // Wide tiles have none of these.
  OptionalRef<SceneObject> _call;
  OptionalRef<TypesetterTemplate> _callText;
  OptionalRef<IndicatorView> _indicator;
  Sequence _hop;
  FIELDS(Component, _button, _icon, _time, _call, _timeText, _callText, _hitParticle, _indicator)
};
}  // namespace game
