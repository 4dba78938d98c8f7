#pragma once
#include "engine/scene/RectFrame.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class InteractableObject;
class TeamBadgeView;
class VerticalDefaultScrollContent;
class VerticalScrollableArea;

// Lets the player choose a badge for the team that he founds or leads.
class BadgeSelectDialog final : public DialogBase {
 public:
  // `onBadgeSelected` is not called when the dialog is closed without a choice.
  static void Open(Callback<int> onBadgeSelected);
  void Initialize(Callback<int> onBadgeSelected);

 private:
  Ref<ActionButton> _closeButton;
  Ref<VerticalDefaultScrollContent> _scrollContent;
  Ref<VerticalScrollableArea> _scrollableArea;
  FIELDS(DialogBase, _closeButton, _scrollContent, _scrollableArea)
};

class BadgeSelectRowView final : public Component {
 public:
  static constexpr int Slots = 4;
  // Shows the badges from `first` up to, but not including, `end`. Their buttons react only inside `list`.
  void Initialize(int first, int end, InteractableObject& list, const Callback<int>& onBadgeClick);
  engine::RectFrame& RectFrame() const { return *_rectFrame; }

 private:
  Ref<engine::RectFrame> _rectFrame;
  std::vector<Ref<ActionButton>> _badgeButtons;
  std::vector<Ref<TeamBadgeView>> _badgeViews;  // on the buttons
  FIELDS(Component, _rectFrame, _badgeButtons, _badgeViews)
};
}  // namespace game
