#include "events/itemhunt/ItemHuntRewardDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
COMPONENT(ItemHuntRewardDialog);

void ItemHuntRewardDialog::ShowRank(int rank) {
  static constexpr const char* terms[] = {"rewards", "1st_place_reward", "2nd_place_reward", "3rd_place_reward"};
  SetInfoText(FastLocalize::Get(terms[rank > 0 && size_t(rank) < std::size(terms) ? rank : 0]));
}
}  // namespace game
