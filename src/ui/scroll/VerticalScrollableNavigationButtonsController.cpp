#include "ui/scroll/VerticalScrollableNavigationButtonsController.h"

#include "engine/scene/ComponentClass.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(VerticalScrollableNavigationButtonsController);

namespace {
constexpr Colour SpriteColour{0.85f, 0.85f, 0.85f, 0.85f};
constexpr float AlmostEqualThreshold = 0.005f, ScrollTime = 0.8f, HideDelay = 2, FadeTime = 0.2f;
}  // namespace

void VerticalScrollableNavigationButtonsController::Initialize(VerticalScrollableArea& area, ScrollContent& content,
                                                               std::function<int()> tryGetCenteredEntryIndex,
                                                               float line) {
  _scrollableArea = &area;
  _scrollContent = &content;
  _tryGetCenteredEntryIndex = std::move(tryGetCenteredEntryIndex);
  _line = line;
  // Hidden until the player scrolls, so that they do not flash when the list is filled.
  for (const auto& button : {_topButton, _bottomButton}) button->Object().SetActive(false);
  for (const auto& sprite : _topBottomSprites) sprite->SetAlpha(0);
  for (const auto& text : _topBottomTexts) text->SetAlpha(0);
  _topButton->AssignAction({this, [this] { Navigate(!_isOnReverseView); }});
  _bottomButton->AssignAction({this, [this] { Navigate(_isOnReverseView); }});
  _subscriptions.clear();
  _subscriptions.push_back(area.OnScrollStarted.Subscribe({this, [this] { Show(); }}));
  _subscriptions.push_back(area.OnScroll.Subscribe({this, [this](float, bool isElastic) { OnScroll(isElastic); }}));
  _subscriptions.push_back(area.OnScrollFinished.Subscribe({this, [this] {
    _hiding.Stop();
    _hiding = Start(HideLater());
  }}));
}

void VerticalScrollableNavigationButtonsController::Show() {
  _isShown = true;
  _hiding.Stop();
  _buttonDisableSequence.Kill();
  for (const auto& sprite : _topBottomSprites) sprite->SetColour(SpriteColour);
  for (const auto& text : _topBottomTexts) text->SetColour({1, 1, 1, 1});
}
void VerticalScrollableNavigationButtonsController::OnScroll(bool isElastic) {
  if (!_isShown) return;  // a button that nobody sees would take the touches of the rows
  _topButton->Object().SetActive(!isElastic || _scrollableArea->IsElasticOnTop());
  _bottomButton->Object().SetActive(!isElastic || _scrollableArea->IsElasticOnBottom());
}
Routine VerticalScrollableNavigationButtonsController::HideLater() {
  co_await Seconds(HideDelay);
  Hide();
}
void VerticalScrollableNavigationButtonsController::Hide() {
  _isShown = false;
  _hiding.Stop();
  _buttonDisableSequence.Kill();
  _buttonDisableSequence = Sequence::Create(this);
  for (const auto& sprite : _topBottomSprites) _buttonDisableSequence.Insert(0, Tween::FadeTo(*sprite, 0, FadeTime));
  for (const auto& text : _topBottomTexts) _buttonDisableSequence.Insert(0, Tween::FadeTo(*text, 0, FadeTime));
  _buttonDisableSequence.OnComplete({this, [this] {
    _topButton->Object().SetActive(false);
    _bottomButton->Object().SetActive(false);
  }});
}

void VerticalScrollableNavigationButtonsController::Navigate(bool isTopButton) {
  const int count = _scrollContent->EntryCount(), centred = _tryGetCenteredEntryIndex();
  if (centred >= 0 && centred < count) {
    const float target = _line - _scrollContent->EntryPosition(count - 1 - centred).y;
    const float distance = _scrollContent->Object().LocalPosition().y - target;
    if (isTopButton ? distance > AlmostEqualThreshold : distance < -AlmostEqualThreshold)
      return _scrollableArea->ScrollContentToPosition(ScrollTime, target);
  }
  _scrollableArea->ScrollContentToSide(ScrollTime, isTopButton);
}
}  // namespace game
