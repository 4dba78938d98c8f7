#include "engine/text/Fonts.h"

#include "engine/core/Log.h"
#include "engine/drawing/Material.h"
#include "engine/files/Resources.h"
#include "engine/text/Markup.h"

namespace engine {
const std::shared_ptr<Material>& Fonts::DefaultMaterial() {
  if (!_defaultMaterial) _defaultMaterial = Resources::Instance().Load<Material>("Fonts/AguBlack_Default");
  if (!_defaultMaterial) {
    Log::Warning("no font material at Fonts/AguBlack_Default: texts cannot be seen");
    _defaultMaterial = std::make_shared<Material>("Text");
  }
  return _defaultMaterial;
}

std::shared_ptr<Font> Fonts::FontOf(const Material& material) {
  const std::string& own = material.Font();
  return Resources::Instance().Load<Font>(own.empty() ? DefaultMaterial()->Font() : own);
}

const InlineSprites& Fonts::Sprites() {
  if (!_sprites) _sprites = Resources::Instance().Load<InlineSprites>("Fonts/Sprites");
  if (!_sprites) _sprites = std::make_shared<InlineSprites>();
  return *_sprites;
}
}  // namespace engine
