#pragma once
#include <array>
#include <optional>

#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "ui/dialogs/DialogBase.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/ScrollableDialogArea.h"

namespace game {
// A dialog with any number of pages, of which the player sees one. Swipes and two arrows lead to the neighbouring
// pages, and from the last page to the first. Three views are enough, because they show other pages as those come into
// sight.
class ScrollableDialogBase : public DialogBase {
 public:
  void Close(bool animate = true) override;
  // Raised with the new page and the one before.
  Event<int, int> OnViewChanged;

 protected:
  // Called by the dialog's own Initialize.
  void Initialize(int viewIndex);
  // At least 1.
  virtual int ViewCount() const = 0;
  // Fills a copy of the view template, which may have shown another page before.
  virtual void SetViewData(SceneObject& view, int index) = 0;

 private:
  struct View {
    Ref<RectFrame> Frame;
    std::optional<int> Offset{};  // of its page, counted from the first page shown
  };
  int PageAt(int offset) const;
  void ChangeView(int step);
  void SlideToTarget();
  void PlaceViews(float containerX);
  void UpdateIndexText();

  Ref<RectFrame> _scrollableDialogViewProtoform;  // switched off in the template
  Ref<ImpassableActionButton> _leftButton, _rightButton;
  Ref<TextRenderer> _indexText;
  Ref<ScrollableDialogArea> _scrollableDialogArea;
  Ref<SceneObject> _scrollableDialogAreaContainer;  // slides with the views

  std::array<View, 3> _views;
  float _distanceBetweenViews = 1;
  int _viewIndex = 0, _targetViewOffset = 0;  // the first page shown, and how many pages further the dialog is now
  std::optional<bool> _followsFinger;         // set when a swipe begins; a swipe during a slide does not move the pages
  Tween _moveSequence;
  FIELDS(DialogBase, _scrollableDialogViewProtoform, _leftButton, _rightButton, _indexText, _scrollableDialogArea,
         _scrollableDialogAreaContainer)
};
}  // namespace game
