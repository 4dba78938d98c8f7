#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
class SuperBallItem;
struct BoardThrow;

// The charger beside the boosters: a ring that fills around the next super ball, and throws it onto the board when it
// is full.
class SuperBallGenerator final : public Component {
 public:
  void Initialize();
  bool IsSpawned() const { return _isSpawned; }
  // In a lesson the charger stands above the dark.
  void UpdateViewForTutorial(bool isLifted);
  SceneObject& ViewContainer() const { return *_viewContainer; }
  Event<SuperBallItem&> OnItemThrown;

 private:
  void SetProgress(float charge);
  void SpawnBoosterItem();
  void UpdateGenerator();
  void ThrowBooster();
  BoardThrow NextThrow() const;

  Ref<SpriteRenderer> _boosterProgress, _background;
  Ref<SceneObject> _viewContainer;
  Ref<ParticleSystem> _progressTrail;
  std::vector<Subscription> _charging;
  Ref<SuperBallItem> _superBallItem;
  bool _isSpawned = false, _isLesson = false;  // the next ball is that of the lesson
  int _waitingCount = 0;                       // balls that are due
  float _sinceLastThrow = 0, _shownCharge = 0;
  FIELDS(Component, _boosterProgress, _background, _viewContainer, _progressTrail)
};
}  // namespace game
