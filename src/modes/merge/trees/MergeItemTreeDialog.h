#pragma once
#include "engine/core/Event.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class GridScrollContent;
class TypesetterTemplate;
class VerticalScrollableMaskArea;

// All items of one tree of the merge event, from the smallest to the last one. Things, energy and gifts have each their
// own template.
class MergeItemTreeDialog final : public DialogBase {
 public:
  // Shows the tree of that item, and marks the item. In the lesson of the chests the back button does not close it.
  static MergeItemTreeDialog& Open(int itemId, bool isForLesson = false);
  void Initialize(int itemId, bool isForLesson);
  bool CloseByBackButton() override { return !_isForLesson && DialogBase::CloseByBackButton(); }

  void ScrollToEnd() { Start(WaitAndScroll()); }
  // The player scrolls or closes the dialog.
  Event<> AnyInputTriggered;

 private:
  Routine WaitAndScroll();
  void Fill(int itemId);

  Ref<TypesetterTemplate> _title;
  Ref<ActionButton> _closeButton;
  Ref<VerticalScrollableMaskArea> _scrollableArea;
  Ref<GridScrollContent> _gridScrollContent;
  std::string _entry;  // the path of its template
  int _columns = 1;
  bool _isForLesson = false;
  Subscription _scrolled;
  FIELDS(DialogBase, _title, _closeButton, _scrollableArea, _gridScrollContent, _entry, _columns)
};
}  // namespace game
