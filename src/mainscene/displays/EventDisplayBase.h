#pragma once
#include "assets/audio/AudioTag.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/DisplayCollectSequenceController.h"

namespace game {
// The tile of a live event. What a won level has brought for the event flies into the tile, piece by piece.
class EventDisplayBase : public DisplayBase {
 public:
  void Initialize(int order) override;
  void Destroyed() override { _collectSequenceController.Dispose(); }

  // Whether something can be claimed as soon as the pieces have arrived. The play button waits for them then.
  virtual bool IsReadyToClaim() = 0;
  // Returns how many seconds of game time the flight takes at the present speed.
  virtual float PlayCollectSequence(int collectCount);
  virtual void PlayFailEffect() {}
  // Also speeds up the pieces that fly already.
  virtual void SetSpeedMultiplier(float speedMultiplier);

 protected:
  // Shows the progress of the event. Called after each piece, and when their flight ends early.
  virtual void UpdateView() = 0;
  // Makes a piece as a child of `parent`, to whose middle it will fly.
  virtual SceneObject& InstantiateCollectObject(SceneObject& parent);
  virtual void PlayHitEffect();
  virtual void PlayHitSequence() { _collectSequenceController.PlayHitSequence(); }
  DisplayCollectSequenceController& CollectSequence() { return _collectSequenceController; }

 private:
  void OnPieceArrived();

  std::string _collectObject;  // the template of a piece, below UI/MainScene/MenuDisplay/CollectObjects
  AudioTag _collectSound{};    // of its arrival
  DisplayCollectSequenceController _collectSequenceController;
  FIELDS(DisplayBase, _collectObject, _collectSound)
};
}  // namespace game
