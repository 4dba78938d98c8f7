/*
 * Lends the Shine material to pictures and moves its distortion from 0.9 to -0.9 within 0.475
 * seconds, after the delay. When the sequence is killed, each picture gets its usual material
 * back.
 */
#include "foundation/visuals/PassingLight.h"

#include "engine/files/Resources.h"

namespace game {
Sequence PassLight(Component& owner, std::vector<Ref<SpriteRenderer>> pictures, float delay) {
  constexpr float outside = 0.9f;
  std::erase_if(pictures, [](const auto& picture) { return !picture || !picture->Sprite(); });
  std::vector<std::shared_ptr<Material>> usual;
  for (const auto& picture : pictures) {
    // If an earlier sequence still ran, this would record Shine as the usual material, and the
    // restoring would keep it.
    usual.push_back(picture->SharedMaterial());
    picture->SetSharedMaterial(Resources::Instance().Load<Material>("Materials/Shine"));
  }
  const auto shine = [pictures](float place) {
    static const Property distortion("_Distortion");
    for (const auto& picture : pictures) picture->OwnMaterial().Set(distortion, place);
  };
  const auto restore = [pictures, usual = std::move(usual)] {
    for (size_t i = 0; i < pictures.size(); ++i) pictures[i]->SetSharedMaterial(usual[i]);
  };
  shine(outside);
  return Sequence::Create(&owner)
      .Interval(delay)
      .Append(Tween::To(&owner, [] { return outside; }, shine, -outside, 0.475f).SetEase(Ease::InOutSine))
      .OnKill({&owner, restore});
}
}  // namespace game
