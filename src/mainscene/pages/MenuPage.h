#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Namespace.h"

namespace game {
// A page of the home screen. `Pages` puts it in its place, and calls Resize before Initialize.
class MenuPage : public Component {
 public:
  // Called once, when the home screen opens.
  virtual void Initialize() = 0;
  // Fits the page to the screen as it is now. A second call for the same screen must change nothing.
  virtual void Resize() = 0;
  // The x position of the camera that shows this page.
  float Position() const { return Object().Position().x; }
};

// A page with its name in a bar below the upper edge of the screen.
class MenuPageWithTitle : public MenuPage {
 public:
  void ShowTopPanel(bool show) { _topPanelContainer->SetActive(show); }

 protected:
  // Places the bar. Returns the room of the page between that bar and the buttons below, relative to the page's middle.
  Rect ResizeMainView();
  SceneObject& TopPanelContainer() const { return *_topPanelContainer; }

 private:
  Ref<SceneObject> _topPanelContainer;
  Ref<SpriteRenderer> _topPanelBackground, _background;
  float _topPanelLength = 1.853f;  // of the bar, below the safe area
  FIELDS(MenuPage, _topPanelContainer, _topPanelBackground, _background, _topPanelLength)
};
}  // namespace game
