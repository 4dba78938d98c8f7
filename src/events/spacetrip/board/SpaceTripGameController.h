#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "events/spacetrip/board/Bumper.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/helpers/Direction.h"

namespace game {
class Ball;
class BallCountContainer;
class BallMultiplierButton;
class FadingAndFloatingText;
class MultiplierArea;
class PlayAreaChecker;
class ScoreView;
class Slingshot;
class SlingshotLock;
class SpaceTripBoardEffectController;
class SpaceTripProgressContainer;
class SpaceTripSimulationDataManager;

// The board of the space trip. The player pulls a ball down and lets it go; it flies up, scores on bumpers, and falls
// into one of seven fields, which multiplies the score. Then the next ball pops up.
class SpaceTripGameController final : public Component {
 public:
  // `data` must outlive the board.
  void Initialize(SpaceTripSimulationDataManager& data);
  // A ball is on its way.
  bool IsPlaying() const { return _isPlaying; }
  int CurrentBallMultiplier() const;
  // `pullAmount` is from 0 to Slingshot::MaxPullAmount.
  void ShootBall(float pullAmount);

  SpaceTripProgressContainer& Progress() const;
  // For the lesson.
  SceneObject& SlingshotButton() const;
  SceneObject& MultiplierButton() const;
  SceneObject& BallCounter() const;

  void SetBallBaseSortingOrder(int order);
  // While another dialog hides the board, the ball stands still, and the player needs the input to leave that dialog.
  void Enabled() override { SetFlying(_isPlaying); }
  void Disabled() override { SetFlying(false); }
  void Destroyed() override;

 private:
  void ToggleBallMultiplier();
  // Lowers the multiplier to the highest one for which the player has enough balls.
  void UpdateBallMultiplier();
  void ShowBallMultiplier();
  void SetBumpers(Bumper::State state);
  void ShowWarning();
  void ShowBallInfo();
  void Say(const std::string& term);

  void SetFlying(bool isFlying);
  void OnBumperHit();
  void AddScore(int score);
  void EndShoot(int multiplier, Direction direction);
  void ResetBoard();

  Ref<Ball> _ball;
  Ref<Slingshot> _slingshot;
  Ref<SlingshotLock> _slingshotLock;
  std::vector<Ref<Blocker>> _walls, _blockers;
  std::vector<Ref<Bumper>> _bumpers;  // a fresh ball always meets the sixth or the seventh
  std::vector<Ref<MultiplierArea>> _multiplierAreas;
  Ref<PlayAreaChecker> _playAreaChecker;
  Ref<BallCountContainer> _ballCountContainer;
  Ref<BallMultiplierButton> _ballMultiplierButton;
  Ref<SpaceTripBoardEffectController> _boardEffectController;
  Ref<ScoreView> _scoreView;
  Ref<SpaceTripProgressContainer> _progressContainer;
  Ref<FadingAndFloatingText> _floatingText;

  SpaceTripSimulationDataManager* _data = nullptr;
  bool _isPlaying = false;
  int _ballMultiplierIndex = 0;
  int _totalScore = 0, _bumperHitCount = 0;  // of this shot
  int _warningCounter = 0;
  float _lastShootForce = 0;
  double _shootStartTime = 0;
  LockHold _input;
  Sequence _startShoot, _endShoot;
  FIELDS(Component, _ball, _slingshot, _slingshotLock, _walls, _blockers, _bumpers, _multiplierAreas, _playAreaChecker,
         _ballCountContainer, _ballMultiplierButton, _boardEffectController, _scoreView, _progressContainer,
         _floatingText)
};
}  // namespace game
