#pragma once
#include "assets/audio/AudioTag.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/DisplayCollectSequenceController.h"

namespace game {
// The tile of a live event to which a won level brings something: that flies into it, piece by piece.
class EventDisplayBase : public DisplayBase {
 public:
  void Initialize(int order) override;
  void Destroyed() override { _collectSequenceController.Dispose(); }

  // Something can be claimed as soon as the pieces have arrived, so that the play button waits for them.
  virtual bool IsReadyToClaim() = 0;
  // Returns how many seconds of game time it takes, unless it is hurried.
  virtual float PlayCollectSequence(int collectCount);
  virtual void PlayFailEffect() {}
  // Also hurries what flies already.
  virtual void SetSpeedMultiplier(float speedMultiplier);

 protected:
  // Shows how far the event has come: after each piece, and when they go early.
  virtual void UpdateView() = 0;
  // Below `parent`, whose middle it will fly to.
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
