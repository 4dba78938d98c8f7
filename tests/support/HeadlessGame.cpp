#include "tests/support/HeadlessGame.h"

#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/desk/Desk.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/text/TextRenderer.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "player/InventoryService.h"
#include "shop/catalogue/ShopDataService.h"
#include "social/account/ConsentUtils.h"
#include "startup/scenes/SceneManager.h"
#include "ui/dialogs/DialogService.h"

using namespace game;

static EngineOptions Options(const GameStart& start) {
  std::vector<std::filesystem::path> content{CONTENT_MADE, CONTENT_SOURCES};
  if (start.HasDownloads) content = {std::filesystem::path(CONTENT_MADE) / "../online/game"};
  return {.Width = start.Width, .Height = start.Height, .Data = start.Data, .Content = content};
}

HeadlessGame::HeadlessGame(GameStart start) : World(std::move(start.Files), Options(start)) {
  _listening = Audio::Instance().Heard.Subscribe(
      {&Root(), [this](const AudioClip& clip) { _sounds.push_back(clip.Path().substr(clip.Path().rfind('/') + 1)); }});
  Desk::Instance().SetPrices(ShopDataService::GetDefaultPrice);
  for (const std::string& error : start.ExpectedErrors) ExpectError(error);
  if (start.HasConsent) ConsentUtils::OnConsentAccepted();
  KeyPrefsUtils::DidAcceptVppa.Set(true);  // asked only in the United States, where headless devices are
  Scene::Instance().Open("Scenes/Startup");
  RunUntil([] { return SceneManager::Find(); }, 1);
  _initialized = SceneManager::Instance().OnGameInitialized.Subscribe({&Root(), [level = start.Level] {
    if (level) InventoryService::Instance().SetCurrentLevel(level);
  }});
  if (start.HasConsent) RunUntilSceneIsOpen();
}

void HeadlessGame::RunUntilSceneIsOpen() {
  RunUntil([] {
    const auto& scenes = SceneManager::Instance();
    return scenes.ActiveScene() && scenes.ActiveScene()->IsInitialized() && !scenes.SceneChangeInProgress();
  });
}

void HeadlessGame::Tap(SceneObject& object) {
  const auto* area = object.GetInTree<BoxCollider>(false);
  ASSERT_TRUE(area) << object.Path() << " cannot be touched";
  Tap(area->Object().ToWorld(area->Center()));
}
void HeadlessGame::Tap(Vec3 point) {
  const Vec2 pixel = Camera::Main()->WorldToScreen(point);
  Input::Instance().Feed(1, TouchPhase::Began, pixel);
  Frame();
  Input::Instance().Feed(1, TouchPhase::Moved, pixel + Vec2(1, 0));  // no finger keeps quite still
  Frame();
  Input::Instance().Feed(1, TouchPhase::Ended, pixel + Vec2(1, 0));
  Frame();
}
void HeadlessGame::TapInDialog(const std::string& path) {
  Run(1.2);
  const DialogBase* dialog = DialogService::Instance().CurrentDialog();
  SceneObject* button = dialog ? dialog->Object().Find(path) : nullptr;
  ASSERT_TRUE(button) << path << " is not there";
  Tap(*button);
  Run(0.1);
}
std::string HeadlessGame::TextInDialog(const std::string& path) {
  return DialogService::Instance().CurrentDialog()->Object().Find(path)->Get<TextRenderer>()->Text();
}
void HeadlessGame::PressBack() {
  Input::Instance().Feed(Key::Back);
  Frame();
}

std::vector<Device::Vibration> HeadlessGame::Pulses() {
  const auto& all = DeskDevice::Instance().Vibrations();
  return {all.begin() + long(std::exchange(_knownPulses, all.size())), all.end()};
}
std::vector<std::string> HeadlessGame::Links() {
  const auto& all = DeskDevice::Instance().OpenedLinks();
  return {all.begin() + long(std::exchange(_knownLinks, all.size())), all.end()};
}
