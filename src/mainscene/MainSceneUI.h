#pragma once
#include "engine/core/Event.h"
#include "engine/drawing/Sorting.h"
#include "foundation/scopes/Service.h"
#include "mainscene/pages/PageTriggerSourceType.h"

namespace game {
class FadingAndFloatingText;
class HomePage;
class MainSceneBottomPanel;
class MainSceneTopPanel;
class Pages;

// Everything that is seen on the home screen.
class MainSceneUI final : public ComponentService<MainSceneUI, ServiceScopeType::MainSceneScope> {
 public:
  void Initialize();
  void Destroyed() override;

  game::Pages& Pages() const;
  game::HomePage& HomePage() const;
  MainSceneTopPanel& TopPanel() const;
  MainSceneBottomPanel& BottomPanel() const;

  // Goes to one of the pages that `Pages` numbers. `onComplete` is called exactly once: when the page has arrived, or
  // when something else has interrupted the change.
  void ChangePage(int pageIndex, bool animated, int triggerReason = PageTriggerSourceType::None,
                  Callback<> onComplete = {});
  // The same after a finger has dragged the pages. If the page is the current one, it slides back into place.
  void ChangePageBySwipe(int pageIndex);
  // Stops pages that are moving, so that a finger can take them over. Returns whether they were moving.
  bool TryStopPageTransition();
  void DragPages(float distance);

  // Shows a short message that rises from `position`, in place of the one before. `floatAmount` is how high it rises;
  // the durations are in seconds.
  void ShowFloatingMessageAtPosition(const std::string& message, Vec3 position,
                                     SortingLayer layer = SortingLayer::Dialog);
  void ShowFloatingMessageAtPositionWithDuration(const std::string& message, Vec3 position, SortingLayer layer,
                                                 float floatAmount, float fadeDuration, float floatDuration);
  void DisableFloatingMessage();

 private:
  void PrepareFloatingMessage(const std::string& message, Vec3 position, SortingLayer layer);
  void ShowPage(int pageIndex, bool animated, int triggerReason, Callback<> onComplete);

  Ref<game::Pages> _pages;
  Ref<MainSceneBottomPanel> _bottomPanel;
  Ref<FadingAndFloatingText> _floatingText;
  Subscription _screenChanged;
  FIELDS(Component, _pages, _bottomPanel, _floatingText)
};
}  // namespace game
