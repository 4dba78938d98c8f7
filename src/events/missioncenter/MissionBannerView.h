#pragma once
#include <memory>

#include "engine/tweens/Tween.h"
#include "events/missioncenter/MissionBanners.h"

namespace engine {
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace game {
class TypesetterTemplate;

// The banner drops in from above, fills its bar up to the goal, and leaves.
class MissionBannerView final : public Component {
 public:
  // `onShown` is called when the banner has left, but not if it was hidden before.
  void Show(const MissionBanner& banner, Callback<> onShown);
  void Hide();
  bool IsShown() const { return _sequence.IsActive(); }
  void Destroyed() override { _sequence.Kill(); }

 private:
  void SetBar(float progress, int goal);
  void PutAboveDialogs();

  Ref<SceneObject> _edge, _container, _tick;
  Ref<TypesetterTemplate> _text, _ratio;
  Ref<SpriteRenderer> _fill, _icon, _gear, _dark;
  std::vector<std::shared_ptr<Sprite>> _gears;  // by stage
  Sequence _sequence;
  int _sortingOffset = 0;
  FIELDS(Component, _edge, _container, _tick, _text, _ratio, _fill, _icon, _gear, _dark, _gears)
};
}  // namespace game
