#pragma once
#include "engine/core/Event.h"
#include "engine/drawing/Sorting.h"
#include "foundation/scopes/Service.h"

namespace game {
class FadingAndFloatingText;
class HomePage;
class MainSceneTopPanel;

// Everything that is seen on the home screen.
class MainSceneUI final : public ComponentService<MainSceneUI, ServiceScopeType::MainSceneScope> {
 public:
  void Initialize();
  // PENDING(mainscene): Pages, BottomPanel, and the changes of page, as soon as there is another one than this

  game::HomePage& HomePage() const;
  MainSceneTopPanel& TopPanel() const;

  // A short message that rises from there; a new one takes the place of the last. `floatAmount` is how high, the
  // durations are seconds.
  void ShowFloatingMessageAtPosition(const std::string& message, Vec3 position,
                                     SortingLayer layer = SortingLayer::Dialog);
  void ShowFloatingMessageAtPositionWithDuration(const std::string& message, Vec3 position, SortingLayer layer,
                                                 float floatAmount, float fadeDuration, float floatDuration);
  void DisableFloatingMessage();

 private:
  void PrepareFloatingMessage(const std::string& message, Vec3 position, SortingLayer layer);

  Ref<game::HomePage> _homePage;
  Ref<FadingAndFloatingText> _floatingText;
  Subscription _screenChanged;
  FIELDS(Component, _homePage, _floatingText)
};
}  // namespace game
