#pragma once
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
struct Sprite;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
enum class LoadingArtworkType { Splash, SceneChange };

// Hides the start and every change of scenes behind a picture, and swallows touches meanwhile.
class LoadingScreen : public Component {
 public:
  void Initialize();
  // With a term the splash picture and that text, else the picture of scene changes.
  Routine Show(bool fadeIn, std::string textKey);
  Routine Show(bool fadeIn, LoadingArtworkType artwork, std::string textKey);
  Routine Hide(bool fadeOut);
  // From the start of a show to the end of the next hide.
  bool IsLoadingViewTaskRunning() const { return _isShown; }

 private:
  void SetVisible(bool visible);

  Ref<TextRenderer> _loadingText;
  Ref<SpriteRenderer> _backgroundRenderer;
  Ref<SceneObject> _touchBlockArea;
  std::shared_ptr<Sprite> _splashArtwork, _sceneChangeArtwork;
  bool _isShown = false;
  FIELDS(Component, _loadingText, _backgroundRenderer, _touchBlockArea)
};
}  // namespace game
