#include "collection/dialogs/PackMoreInformationDialog.h"

#include "engine/scene/RectFrame.h"
#include "engine/texts/Texts.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneUI.h"
#include "tests/collection/CollectionGame.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
namespace {
TEST(PackMoreInformationDialog, TheButtonThatOpensItCoversNoText) {
  const CollectionGame game;
  for (const InventoryType pack : {InventoryType::Pack6, InventoryType::WildCard})
    for (int language = 0; language < LanguageCount; ++language) {
      Texts::Instance().SetCurrent(Language(language));
      const auto& tooltip = PackMoreInformationDialog::CreateTooltip(
          {.Parent = &MainSceneUI::Instance().Object(), .TargetPoint = Vec3(0)}, pack);
      const auto& text = *tooltip.ContentContainer().Object().GetInTree<TypesetterTemplate>();
      const SceneObject& button = text.Object().GetInTree<ActionButton>()->Object();
      const float halfWidth = button.LocalScale().x * button.Get<RectFrame>()->Size().x / 2;
      EXPECT_LT(text.Layout().Ink.Right(), button.LocalPosition().x - halfWidth) << text.Text();
    }
}
}  // namespace
}  // namespace game
