#pragma once
#include <memory>

#include "engine/tweens/Tween.h"
#include "events/missioncenter/MissionCenterStages.h"
#include "foundation/Namespace.h"

namespace engine {
class Animator;
class ParticleSystem;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace game {
class ActionButton;
class TypesetterTemplate;

enum class MissionEntryState { Locked, LockedAndCompleted, Default, Claimable, Claimed };

// A mission in the dialog: what is to be done in one stage, how much of it is done, and the gear that it brings.
class MissionEntryView final : public Component {
 public:
  // `onClaimed` is called when the player takes its gear.
  void Initialize(const MissionEntry& mission, int stage, bool isLocked, bool isClaimed, Callback<> onClaimed);
  void Destroyed() override;

  // Takes the gear without a tap of the player. False if there is none to take.
  bool TryClaim();
  void Appear(float delay);
  // The lock opens and shows the gear.
  void Unlock();
  Vec3 GearPosition() const { return _gear->Position(); }

 private:
  void OnClicked();
  void Claim();
  void ShowState();
  void ShowTooltip(const std::string& text, const SceneObject& target);

  Ref<SceneObject> _default, _claimable, _claimed, _gear, _bar, _call;
  Ref<TypesetterTemplate> _text, _progressText;
  Ref<SpriteRenderer> _fill, _icon, _gearPicture;
  Ref<ActionButton> _button;
  Ref<Animator> _lock;
  Ref<ParticleSystem> _glitter;
  std::vector<std::shared_ptr<Sprite>> _gears;  // by stage

  MissionEntry _mission;
  int _stage = 0;
  MissionEntryState _state{};
  Callback<> _onClaimed;
  Tween _appear, _unlock, _pulse;
  FIELDS(Component, _default, _claimable, _claimed, _gear, _bar, _call, _text, _progressText, _fill, _icon,
         _gearPicture, _button, _lock, _glitter, _gears)
};
}  // namespace game
