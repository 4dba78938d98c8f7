#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimatorController.h"
#include "engine/scene/Component.h"

namespace engine {
class LayerPlayer;

enum class AnimatorMode { Frame, PhysicsStep };
template <>
struct EnumNames<AnimatorMode> {
  static constexpr std::string_view Names[] = {"Frame", "PhysicsStep"};
};

// Plays clips on its object and all objects below it. Names that its controller does not know are logged once and
// change nothing. A disabled animator leaves everything as it stands, and goes on from there when it is enabled again;
// after its object was inactive, it begins anew. A clip that has ended writes no more, so that other code may move the
// same objects.
class Animator : public Component {
 public:
  Animator();
  ~Animator() override;

  void SetController(std::shared_ptr<AnimatorController> controller);

  // Jumps to a state. `at` is the place in its clip, from 0 (start) to 1 (end).
  void Play(std::string_view state, int layer = 0, float at = 0);
  // Stays set until a transition has used it.
  void SetTrigger(std::string_view name);
  void ResetTrigger(std::string_view name);
  bool IsTriggerSet(std::string_view name) const { return _triggers.contains(name); }
  void SetBool(std::string_view name, bool value) { SetInt(name, value); }
  void SetInt(std::string_view name, int value);

  float Speed() const { return _speed; }
  void SetSpeed(float speed) { _speed = speed; }
  AnimatorMode Mode() const { return _mode; }
  void SetMode(AnimatorMode mode) { _mode = mode; }

  struct StateInfo {
    std::string_view Name;
    float Length = 0;  // in seconds, at speed 1
    float At = 0;      // the share that has passed; above 1 after the first round
  };
  StateInfo Current(int layer = 0) const;
  // The state that the layer is blending into; none unless it is blending.
  std::optional<StateInfo> Next(int layer = 0) const;
  // -1 if no layer has this name.
  int LayerIndex(std::string_view name) const;

  // Moves the animation on by that many seconds at once. With 0 it only takes over the states and values that were set,
  // and shows the result.
  void Advance(float seconds);

  void Enabled() override;
  void Disabled() override;
  bool IsListed = false;  // for AwakeList

 private:
  friend class LayerPlayer;
  void Reset();
  LayerPlayer* Player(int layer) const;
  bool Holds(const AnimatorCondition& condition) const;
  // Logs a mistake the first time only.
  void Complain(std::string mistake);
  void Check(std::string_view valueName);

  std::vector<std::unique_ptr<LayerPlayer>> _players;
  std::map<std::string, int, std::less<>> _numbers;
  std::set<std::string, std::less<>> _triggers, _complaints;
  bool _beginsAnew = true;

  std::shared_ptr<AnimatorController> _controller;
  float _speed = 1;
  AnimatorMode _mode = AnimatorMode::Frame;
  FIELDS(Component, _controller, _speed, _mode)
};
}  // namespace engine
