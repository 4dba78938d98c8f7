#pragma once
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/text/TextRenderer.h"
#include "foundation/Namespace.h"

namespace engine {
struct Sprite;
class SpriteRenderer;
}  // namespace engine

namespace game {
struct RecolorSpriteModifier : Record {
  Ref<SpriteRenderer> TargetSpriteRenderer;
  std::vector<std::shared_ptr<Sprite>> Sprites;
  FIELDS(Record, TargetSpriteRenderer, Sprites)
};
struct RecolorTextModifier : Record {
  Ref<TextRenderer> TargetTextRenderer;
  std::vector<std::shared_ptr<Material>> Materials;
  FIELDS(Record, TargetTextRenderer, Materials)
};
struct RecolorTextGradientModifier : Record {
  Ref<TextRenderer> TargetTextRenderer;
  std::vector<CornerColours> Gradients;
  FIELDS(Record, TargetTextRenderer, Gradients)
};

// Shows a group of pictures and texts in one of several colours: the tag of an event, the band of a hard level. Each
// list of variants holds one for every colour that is asked for.
class RecolorController : public Component {
 public:
  void ApplyColor(int index);

 private:
  std::vector<RecolorSpriteModifier> _recolorSpriteModifiers;
  std::vector<RecolorTextModifier> _recolorTextModifiers;
  std::vector<RecolorTextGradientModifier> _recolorTextGradientModifiers;
  FIELDS(Component, _recolorSpriteModifiers, _recolorTextModifiers, _recolorTextGradientModifiers)
};

// Two colours of a pale picture in the material FillBarRecolor, and how brightly it glows.
struct GrayScaleRecolorProperties : Record {
  Colour UpColor, DownColor;
  Vec3 UpRgbMultiplier{1}, DownRgbMultiplier{1};
  FIELDS(Record, UpColor, DownColor, UpRgbMultiplier, DownRgbMultiplier)
};
struct RecolorGrayScaleSpriteModifier : Record {
  std::vector<Ref<SpriteRenderer>> TargetSpriteRenderers;
  std::vector<GrayScaleRecolorProperties> RecolorProperties;
  FIELDS(Record, TargetSpriteRenderers, RecolorProperties)
};
// A RecolorController for pictures that are coloured by their material.
class RecolorGrayScaleController : public Component {
 public:
  void ApplyColor(int index);

 private:
  std::vector<RecolorGrayScaleSpriteModifier> _recolorSpriteGroups;
  FIELDS(Component, _recolorSpriteGroups)
};
}  // namespace game
