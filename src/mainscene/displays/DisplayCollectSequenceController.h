#pragma once
#include <functional>
#include <optional>

#include "assets/audio/AudioTag.h"
#include "mainscene/displays/CollectProgressTextController.h"

namespace game {
// Lets little things pop up beside a tile and fly into it one after another. Its tile owns it and disposes of it.
class DisplayCollectSequenceController {
 public:
  struct Parts {
    Ref<Component> Display;
    Ref<SceneObject> Icon;                                  // where they fly to; bounces at each arrival
    std::function<SceneObject&(SceneObject& parent)> Make;  // one of them
    AudioTag Sound{};
    Callback<> OnArrival;   // of each
    Callback<> OnCutShort;  // those that still flew are gone: the tile shows the end at once
  };
  void Initialize(Parts parts) { _parts = std::move(parts); }
  void Dispose();
  // Tells beside the next ones how much they bring.
  void SetCollectText(CollectProgressTextController text) { _text = std::move(text); }

  // Returns how many seconds of game time it takes, unless it is hurried.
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
