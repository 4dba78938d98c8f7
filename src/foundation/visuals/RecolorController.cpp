/*
 * Gives pictures and texts the look with a certain index, either by swapping sprites, materials
 * and gradients or by overriding the colours of the material.
 */
#include "foundation/visuals/RecolorController.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(RecolorController);
COMPONENT(RecolorGrayScaleController);

void RecolorController::ApplyColor(int index) {
  const auto i = size_t(index);
  // at() throws for a negative index too, as it becomes a huge size_t. What came earlier in the
  // lists has then already changed, so each list needs an entry for every index in use.
  for (const auto& [sprite, sprites] : _recolorSpriteModifiers) sprite->SetSprite(sprites.at(i));
  for (const auto& [text, materials] : _recolorTextModifiers) text->SetSharedMaterial(materials.at(i));
  for (const auto& [text, gradients] : _recolorTextGradientModifiers) text->SetGradient(gradients.at(i));
}

void RecolorGrayScaleController::ApplyColor(int index) {
  for (const RecolorGrayScaleSpriteModifier& group : _recolorSpriteGroups) {
    const GrayScaleRecolorProperties& look = group.RecolorProperties.at(size_t(index));
    MaterialValues values;
    values.Set("_ColorUp", look.UpColor);
    values.Set("_ColorDown", look.DownColor);
    values.Set("_UpRgbMultiplier", Vec4(look.UpRgbMultiplier, 0));
    values.Set("_DownRgbMultiplier", Vec4(look.DownRgbMultiplier, 0));
    for (const auto& sprite : group.TargetSpriteRenderers) sprite->SetOverrides(values);
  }
}
}  // namespace game
