#include "startup/scenes/LoadingScreen.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/texts/FastLocalize.h"
#include "startup/CameraService.h"

namespace game {
COMPONENT(LoadingScreen);

namespace {
constexpr float LoadingFadeTime = 0.3f;
}

void LoadingScreen::Initialize() {
  _splashArtwork = Resources::Instance().Load<Sprite>("Backgrounds/SplashArtwork");
  _sceneChangeArtwork = Resources::Instance().Load<Sprite>("Backgrounds/LoadingBackground");
  const auto& camera = CameraService::Instance();
  _backgroundRenderer->SetSprite(_splashArtwork);
  BackgroundUtils::UpdateTransform(*_backgroundRenderer, camera.ScreenWidth(), camera.ScreenHeight(), camera.Ratio());
  const Vec3 place = _loadingText->Object().LocalPosition();
  _loadingText->Object().SetLocalPosition({0, camera.GetBottomPosition(true) + 1.5f, place.z});
  SetVisible(false);
}

void LoadingScreen::SetVisible(bool visible) {
  _backgroundRenderer->SetEnabled(visible);
  _loadingText->SetEnabled(visible);
  _touchBlockArea->SetActive(visible);
  _isShown = visible;
}

Routine LoadingScreen::Show(bool fadeIn, std::string textKey) {
  const auto artwork = textKey.empty() ? LoadingArtworkType::SceneChange : LoadingArtworkType::Splash;
  return Show(fadeIn, artwork, std::move(textKey));
}
Routine LoadingScreen::Show(bool fadeIn, LoadingArtworkType artwork, std::string textKey) {
  _loadingText->SetText(textKey.empty() ? "" : FastLocalize::Get(textKey));
  // PENDING(social): the button to the customer support, when the start takes longer than 7 s
  // PENDING(modes/rescue), PENDING(events): their own pictures for a rescue level and the treasure cave
  _backgroundRenderer->SetSprite(artwork == LoadingArtworkType::Splash ? _splashArtwork : _sceneChangeArtwork);
  SetVisible(true);
  if (fadeIn) {
    _loadingText->SetAlpha(0);
    _backgroundRenderer->SetAlpha(0);
    Tween::FadeTo(*_loadingText, 1, LoadingFadeTime);
    co_await Tween::FadeTo(*_backgroundRenderer, 1, LoadingFadeTime);
  }
  _loadingText->SetAlpha(1);
  _backgroundRenderer->SetAlpha(1);
  co_await EndOfFrame();
}

Routine LoadingScreen::Hide(bool fadeOut) {
  if (fadeOut) {
    Tween::FadeTo(*_loadingText, 0, LoadingFadeTime);
    co_await Tween::FadeTo(*_backgroundRenderer, 0, LoadingFadeTime);
  }
  SetVisible(false);
  co_await EndOfFrame();
}
}  // namespace game
