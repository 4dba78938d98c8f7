#include "startup/scenes/LoadingScreen.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/scopes/LoadingPicture.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "social/support/HelpshiftService.h"
#include "system/CameraService.h"
#include "ui/input/InputListener.h"
#include "ui/input/SceneInputService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(LoadingScreen);

namespace {
constexpr float LoadingFadeTime = 0.3f, SupportButtonAppearDelay = 7;
constexpr float TextHeight = 1.5f, ButtonHeight = 0.5f;  // above the lower edge of the safe area

std::shared_ptr<Sprite> FindFeaturePicture() {
  for (const LoadingPicture& feature : Listed<LoadingPicture>::All())
    if (auto picture = feature.Find()) return picture;
  return nullptr;
}
}  // namespace

// Touches while no scene is there to hear them.
class SplashScreenInputService final : public SceneInputService {
 public:
  explicit SplashScreenInputService(Life& owner) { ListenAs(owner); }

 private:
  bool BackButtonPressed() override { return false; }
};

LoadingScreen::LoadingScreen() = default;
LoadingScreen::~LoadingScreen() = default;

void LoadingScreen::Initialize() {
  _artworkSprite = Resources::Instance().Load<Sprite>("Backgrounds/SplashArtwork");
  _backgroundRenderer->SetSprite(_artworkSprite);
  _cameraSizeChanged = CameraService::Instance().OnCameraSizeChanged.Subscribe({this, [this] { FitScreen(); }});
  _restartButton->AssignAction([] { ScopeManager::Instance().Restart(); });
  FitScreen();
  SetVisible(false);
}
void LoadingScreen::FitScreen() {
  const auto& camera = CameraService::Instance();
  _backgroundRenderer->Object().SetLocalPosition(Vec3(0));  // UpdateTransform shifts it from here
  BackgroundUtils::UpdateTransform(*_backgroundRenderer, camera.ScreenWidth(), camera.ScreenHeight(), camera.Ratio());
  const float bottom = camera.GetBottomPosition(true);
  _loadingText->Object().SetLocalPosition({0, bottom + TextHeight, 0});
  _supportButtonContainer->SetLocalPosition({0, bottom + ButtonHeight, 0});
}

void LoadingScreen::SetVisible(bool visible) {
  _backgroundRenderer->SetEnabled(visible);
  _loadingText->SetEnabled(visible);
  _touchBlockArea->SetActive(visible);
  _gears->SetActive(false);
  _isShown = visible;
  _backButtonHold = visible ? InputListener::Instance().BackButtonLock.Hold() : LockHold();
}

Routine LoadingScreen::Show(bool fadeIn, std::string textKey) {
  const auto artwork = textKey.empty() ? LoadingArtworkType::SceneChange : LoadingArtworkType::Splash;
  return Show(fadeIn, artwork, std::move(textKey), false);
}
Routine LoadingScreen::Show(bool fadeIn, LoadingArtworkType artwork, std::string textKey, bool withSupportButton) {
  _loadingText->SetText(textKey.empty() ? "" : FastLocalize::Get(textKey));
  _restartButtonContainer->SetActive(false);
  SetVisible(true);
  if (withSupportButton) {
    HearTouches();
    _supportButtonTask = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, EnableSupportButton());
  }
  auto picture = artwork == LoadingArtworkType::Splash ? _artworkSprite : FindFeaturePicture();
  const bool hasGears = !picture;
  if (!picture) picture = Resources::Instance().Load<Sprite>("Backgrounds/LoadingBackground");
  _backgroundRenderer->SetSprite(picture);
  // With a scale of 0 the gears are drawn, but not seen: during the start this brings all pictures of later changes to
  // the graphics card, so that the way into the first level begins smoothly.
  _gears->SetActive(true);
  _gears->SetLocalScale(hasGears && !fadeIn ? 1 : 0);
  if (fadeIn) {
    _loadingText->SetAlpha(0);
    _backgroundRenderer->SetAlpha(0);
    Tween::FadeTo(*_loadingText, 1, LoadingFadeTime);
    if (hasGears) Tween::ScaleTo(*_gears, 1, LoadingFadeTime).SetEase(Ease::OutBack);
    co_await Tween::FadeTo(*_backgroundRenderer, 1, LoadingFadeTime);
  }
  _loadingText->SetAlpha(1);
  _backgroundRenderer->SetAlpha(1);
  co_await EndOfFrame();
}

void LoadingScreen::HearTouches() {
  if (!_inputService) _inputService = std::make_unique<SplashScreenInputService>(*this);
}
Routine LoadingScreen::EnableSupportButton() {
  co_await Seconds(SupportButtonAppearDelay);
  // The service comes only after the player has accepted the terms.
  co_await Until([] {
    const auto* support = HelpshiftService::Find();
    return support && support->IsHelpshiftInstalled();
  });
  _supportButton->AssignAction([] { HelpshiftService::Instance().ShowHelpshift(); });
  _supportButton->AssignLockCheck([] { return false; });
  _supportButtonContainer->SetActive(true);
}

Routine LoadingScreen::Hide(bool fadeOut) {
  _supportButtonContainer->SetActive(false);
  _supportButtonTask.Destroy();
  _inputService = nullptr;
  if (fadeOut) {
    Tween::FadeTo(*_loadingText, 0, LoadingFadeTime);
    Tween::ScaleTo(*_gears, 0, LoadingFadeTime / 2).SetEase(Ease::InSine);
    co_await Tween::FadeTo(*_backgroundRenderer, 0, LoadingFadeTime);
  }
  SetVisible(false);
  co_await EndOfFrame();
}

void LoadingScreen::OfferRestart() {
  _loadingText->SetText(FastLocalize::Get("scene_open_failed"));
  _restartButtonContainer->SetActive(true);
  HearTouches();
}
}  // namespace game
