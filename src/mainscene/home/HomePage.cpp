#include "mainscene/home/HomePage.h"

#include <AudioTags.h>

#include <algorithm>

#include "LevelData.pb.h"
#include "ads/AdService.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/app/ApplicationStateService.h"
#include "levels/NextLevel.h"
#include "levels/data/LevelDataService.h"
#include "levels/packs/PackJourneyService.h"
#include "mainscene/flow/FlowSpeedService.h"
#include "mainscene/home/HomePageCrateController.h"
#include "mainscene/home/LevelWonAnimationFlowTask.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/pages/HomePageEntry.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(HomePage);
static const Listed<HomePageEntry> Entry{
    {.At = Pages::HomePageIndex, .Template = "UI/MainScene/Page/HomePage", .Icon = "Kit/NavHome", .Term = "page_home"}};

static int LevelDifficulty() {
  const Data::Level::LevelData* level = LevelDataService::Instance().LevelData();
  return level ? level->difficulty() : 0;
}

static HomePageCrateType CrateTypeOf(int level) {
  if (NextLevel::Ready() == LevelKind::Rescue) return HomePageCrateType::RescueLevel;
  return PackJourneyService::Instance().ShouldShowLevelItemPackTutorialLevel(level)
             ? HomePageCrateType::PackIntroduction
             : HomePageCrateType::Default;
}

static HomePageCrateData CurrentCrate() {
  const int level = InventoryService::Instance().CurrentLevel();
  return {.Difficulty = LevelDifficulty(),
          .CrateType = CrateTypeOf(level),
          .LevelIndex = level,
          .TryCount = UserService::Instance().TryCount()};
}

void HomePage::Initialize() {
  _playButton->Initialize(LevelDifficulty());
  TryShowOtherPlayButton();
  PrepareCrate();
}
void HomePage::TryShowOtherPlayButton() {
  const auto& buttons = Listed<LevelPlayButton>::All();
  const auto other = std::ranges::find(buttons, NextLevel::Ready(), &LevelPlayButton::At);
  if (other == buttons.end()) return;
  _otherPlayButton = &Instantiate<PlayButtonContainerBase>(other->Template, &Object());
  _otherPlayButton->Initialize();
  _otherPlayButton->Object().SetLocalPosition(_playButton->Object().LocalPosition());
  _playButton->Object().SetActive(false);
}
void HomePage::OnOtherLevelSkipped() {
  if (!_otherPlayButton) return;
  std::exchange(_otherPlayButton, nullptr)->Object().Destroy();
  _playButton->Object().SetActive(true);
  HomePageCrateData data = CurrentCrate();
  ApplicationStateService::Instance().LastShownCrateData = data;
  _crate->Initialize(data, data);
}

void HomePage::PrepareCrate() {
  const HomePageCrateData current = CurrentCrate();
  std::optional<HomePageCrateData>& lastShown = ApplicationStateService::Instance().LastShownCrateData;
  HomePageCrateData previous = current;
  if (const auto levelWon = LevelWonAnimationFlowTask::Find()) {
    // What was collected falls into the crate of the won level, and the counter waits for its coins.
    previous = lastShown.value_or(HomePageCrateData{.LevelIndex = current.LevelIndex - 1});
    levelWon->DelayCoins();
    AdService::Instance().TryShowInterstitialAd("level_win", {});
  } else if (lastShown && lastShown->CrateType != HomePageCrateType::RescueLevel) {
    AdService::Instance().TryShowInterstitialAd("level_fail", {});
  }
  _crate->Initialize(previous, current);
  SetCrateAnimationMultiplier(FlowSpeedService::BaseSpeedMultiplier());
  lastShown = current;
}

float HomePage::PlayButtonY() {
  return 0.717f * MainSceneBottomPanel::GetSafePoint();
}
void HomePage::Resize() {
  const auto& camera = CameraService::Instance();
  // The picture is not scaled down, so that its outlines look alike on all screens.
  const Vec2 picture = _background->Sprite()->Size;
  _scaleRatio = std::max(camera.ScreenHeight() / picture.y, 1.f);
  const float width = camera.ScreenWidth() / _scaleRatio;
  _backgroundContainer->SetLocalScale(_scaleRatio);
  // No wider than the page, or it would be visible on the next one.
  _background->SetSize({std::min(width, picture.x), picture.y});
  _backgroundSides->SetSize({width, picture.y});
  _backgroundSides->Object().SetActive(width > picture.x);

  const Vec3 place(0, PlayButtonY(), 0);
  _playButton->Object().SetLocalPosition(place);
  if (_otherPlayButton) _otherPlayButton->Object().SetLocalPosition(place);
}

void HomePage::PlayNextLevelSequence() {
  const auto play = [](AudioTag sound) { AudioService::Instance().Play(sound); };
  const auto fall = [this] {
    _crate->PlayHoleAnimation();
    _crate->PlayFallAnimation();
  };
  const auto appear = [this] {
    _crate->UpdateCrate();
    _crate->PlayAppearAnimation();
  };
  const auto spin = [play] { play(AudioTag::HomePage_Crate_Spin); };
  const auto land = [this, play] {
    play(AudioTag::HomePage_Crate_Land);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Heavy);
    _smokeParticle->Play();
  };
  _nextLevelSequence.Kill();
  _nextLevelSequence = Sequence::Create(this)
                           .SetTimeScale(_crateAnimationMultiplier)
                           .CallAt(0.2f, {this, fall})
                           .CallAt(0.46666667f, {this, [play] { play(AudioTag::HomePage_Crate_Fall); }})
                           .CallAt(0.7f, {this, [play] { play(AudioTag::HomePage_Gate_Close); }})
                           .CallAt(1.05f, {this, appear})
                           .CallAt(1.28333333f, {this, spin})
                           .CallAt(1.63666667f, {this, land});
}
void HomePage::SetCrateAnimationMultiplier(float multiplier) {
  _crateAnimationMultiplier = multiplier;
  _nextLevelSequence.SetTimeScale(multiplier);
  _crate->SetMultiplier(multiplier);
}

MainSceneTopPanel& HomePage::TopPanel() const {
  return *_topPanel;
}
PlayButtonContainerBase& HomePage::PlayButton() const {
  if (_otherPlayButton) return *_otherPlayButton;
  return *_playButton;
}
DefaultPlayButtonContainer& HomePage::MatchPlayButton() const {
  return *_playButton;
}
HomePageCrateController& HomePage::Crate() const {
  return *_crate;
}
Vec3 HomePage::GetPlayButtonPosition() const {
  return _playButton->Object().Position();
}
}  // namespace game
