#pragma once
#include <functional>
#include <optional>

#include "assets/audio/AudioTag.h"
#include "mainscene/displays/CollectProgressTextController.h"

namespace game {
// Lets little things pop up beside a tile and fly into it one after another. The tile owns this controller and calls
// Dispose.
class DisplayCollectSequenceController {
 public:
  struct Parts {
    Ref<Component> Display;
    Ref<SceneObject> Icon;                                  // where they fly to; bounces at each arrival
    std::function<SceneObject&(SceneObject& parent)> Make;  // makes one of them
    AudioTag Sound{};
    Callback<> OnArrival;   // called for each thing
    Callback<> OnCutShort;  // called if the flight ends early, so that the tile shows the final state
  };
  void Initialize(Parts parts) { _parts = std::move(parts); }
  void Dispose();
  // Shows this text beside the things of the next sequence.
  void SetCollectText(CollectProgressTextController text) { _text = std::move(text); }

  // Returns how many seconds of game time the flight takes at the present speed.
  float PlayCollectSequence(int objectCount);
  void PlayHitSequence();
  void SetSpeedMultiplier(float speedMultiplier);

 private:
  static Sequence FlightOf(SceneObject& object, float side, float wait);
  void OnEnd();

  Parts _parts;
  std::optional<CollectProgressTextController> _text;
  Ref<SceneObject> _objects;  // holds all that fly
  Sequence _collectSequence, _hitSequence;
  float _speedMultiplier = 1;
};
}  // namespace game
