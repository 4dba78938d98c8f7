/*
 * Swaps a label's font material, colour and gradient for the golden look and puts the old ones
 * back on demand. The old look is kept in a component on the label's own object, and its presence
 * is also the mark that the label is golden. The nickname helpers first put the text in, then make
 * it golden.
 */
#include "ui/GoldenTextHelper.h"

#include "engine/core/Unicode.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "foundation/texts/FontMaterialUtil.h"
#include "player/UserService.h"

namespace game {
namespace {
// Remembers on the text's object how the text looked before it became golden. Removed when the text is plain again.
class PlainLook : public Component {
 public:
  std::shared_ptr<Material> Look;
  engine::Colour Colour;
  bool HasGradient = false;
};
COMPONENT(PlainLook);

bool TakeNickname(TextRenderer& label) {
  const std::string nickname = UserService::Instance().Nickname();
  const size_t length = ToCharacters(nickname).size();
  if (length < 3 || length > 6) return false;
  label.SetText(nickname);
  return true;
}
}  // namespace

// Asking twice for the same look changes nothing; otherwise a second golden call would save gold
// as the plain look.
void GoldenTextHelper::HandleShiny(TextRenderer& text, bool shouldUseShinyText) {
  auto* plain = text.Object().Get<PlainLook>();
  if (shouldUseShinyText && !plain) {
    plain = &text.Object().Add<PlainLook>();
    plain->Look = text.SharedMaterial();
    plain->Colour = text.Colour();
    plain->HasGradient = text.HasGradient();
    const bool isMasked = text.MaskInteraction() == MaskInteraction::VisibleInsideMask;
    text.SetSharedMaterial(FontMaterialUtil::Get("AguBlack_Shiny_Gold", isMasked));
    text.SetColour({});
    text.SetHasGradient(false);
  } else if (!shouldUseShinyText && plain) {
    text.SetSharedMaterial(plain->Look);
    text.SetColour(plain->Colour);
    text.SetHasGradient(plain->HasGradient);
    SceneObject::DestroyNow(*plain);
  }
}

void PassGoldenNameUtils::HandleGoldenName(TextRenderer& label) {
  // A nickname of unfit length leaves the old text, which still turns golden.
  TakeNickname(label);
  GoldenTextHelper::HandleShiny(label, true);
}
void PassGoldenNameUtils::HandleGoldenNameWithParticle(TextRenderer& label, SceneObject& particles) {
  if (TakeNickname(label)) {
    // Measured after the nickname is in the label: ink twice as wide as that of "Bob" gives scale
    // 2.
    const float growth = label.Layout().Ink.Width / label.LayoutOf("Bob").Ink.Width;
    particles.SetLocalScale({growth, growth, 1});
  }
  GoldenTextHelper::HandleShiny(label, true);
}
}  // namespace game
