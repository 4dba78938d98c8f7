/*
 * Builds a scrolling grid of team badges and reports the one that the player taps. Open passes the
 * callback through the dialog service to Initialize, which makes one row for each group of Slots
 * badges and gives all rows the same `select`. That callback reports the badge first and closes
 * the dialog after it.
 */
#include "social/teams/BadgeSelectDialog.h"

#include "engine/scene/ComponentClass.h"
#include "social/teams/TeamBadgeView.h"
#include "system/ResourcesService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(BadgeSelectDialog);
COMPONENT(BadgeSelectRowView);

void BadgeSelectDialog::Open(Callback<int> onBadgeSelected) {
  DialogService::Instance().OpenDialog<BadgeSelectDialog>("UI/MainScene/Page/SocialPage/BadgeSelectDialog",
                                                          std::move(onBadgeSelected));
}
void BadgeSelectDialog::Initialize(Callback<int> onBadgeSelected) {
  _closeButton->AssignAction({this, [this] { Close(); }});
  const Callback<int> select{this, [this, onBadgeSelected](int badgeId) {
    onBadgeSelected(badgeId);
    Close();
  }};
  const int count = ResourcesService::GetTeamBadgeSpriteCount();
  for (int first = 0; first < count; first += BadgeSelectRowView::Slots) {
    auto& row =
        Instantiate<BadgeSelectRowView>("UI/MainScene/Page/SocialPage/BadgeSelectRowView", &_scrollContent->Object());
    row.Initialize(first, count, *_scrollableArea, select);
    _scrollContent->AddChild(row.RectFrame());
  }
}

void BadgeSelectRowView::Initialize(int first, int end, InteractableObject& list, const Callback<int>& onBadgeClick) {
  for (int slot = 0; slot < Slots; ++slot) {
    const int badgeId = first + slot;
    ActionButton& button = *_badgeButtons.at(size_t(slot));
    // A row has Slots buttons even if fewer badges are left. With 10 badges the last row starts at
    // 8: slots 0 and 1 show badges 8 and 9, slots 2 and 3 are switched off and get no action.
    button.Object().SetActive(badgeId < end);
    if (badgeId >= end) continue;
    _badgeViews.at(size_t(slot))->SetBadge(badgeId);
    button.SetTargetMask(&list);
    button.AssignAction({this, [onBadgeClick, badgeId] { onBadgeClick(badgeId); }});
  }
}
}  // namespace game
