/*
 * Sets up the tray cells, the four booster buttons and the cleaner that empties the tray, and
 * passes calls on to them. Initialize comes first; OnLevelStart then adds the charger if the super
 * ball is active, either at once or with an animation. Reset takes all of this back, so that
 * OnLevelStart can run again for the next try.
 */
#include "gameplay/hud/GameplayBottomPanel.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "gameplay/boosters/ContainerCleanerBooster.h"
#include "gameplay/boosters/GameplayBoosterButton.h"
#include "gameplay/boosters/UndoBoosterButton.h"
#include "gameplay/tray/ItemContainer.h"
#include "superball/SuperBallService.h"
#include "superball/level/SuperBallGenerator.h"
#include "system/AudioService.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(GameplayBottomPanel);

// Where the booster buttons stand when the charger takes up room next to them.
static constexpr Vec3 BesideCharger{0.94f, 0, 0};

void GameplayBottomPanel::FitScreen() {
  Object().SetLocalPosition({0, CameraService::Instance().GetBottomPosition(true), 0});
  _containerCleanerBooster->FitScreen();
}
void GameplayBottomPanel::Initialize() {
  FitScreen();
  // A cell's index is its place in the list, which Cell uses as well.
  for (size_t i = 0; i < _itemContainers.size(); ++i) _itemContainers[i]->Initialize(int(i));
  _magnetBoosterButton->Initialize(InventoryType::MagnetBooster);
  _undoBoosterButton->Initialize(InventoryType::UndoBooster);
  _twisterBoosterButton->Initialize(InventoryType::ShuffleBooster);
  _freezeBoosterButton->Initialize(InventoryType::FreezeBooster);
}
// Without an active super ball the buttons stay where they are. If the activation animation need
// not be shown, the final layout is set directly.
void GameplayBottomPanel::OnLevelStart() {
  auto& superBall = SuperBallService::Instance();
  if (!superBall.IsSuperBallActive()) return;
  if (!superBall.ShouldShowGameplayActivationAnimation()) {
    _inGameBoosterContainer->SetLocalPosition(BesideCharger);
    return AddSuperBallGenerator();
  }
  superBall.OnShowActivationAnimation();
  // After a pause of 0.3 the sound plays and the buttons slide aside for 0.5. The charger is added
  // at 0.35, when they have just begun to move.
  _superBallGeneratorAnimation =
      Sequence::Create(this)
          .Interval(0.3f)
          .Call({this, [] { AudioService::Instance().Play(AudioTag::Super_Ball_Charger_Appear); }})
          .Append(Tween::MoveLocalTo(*_inGameBoosterContainer, BesideCharger, 0.5f))
          .CallAt(0.35f, {this, [this] { AddSuperBallGenerator(); }});
}
game::SuperBallGenerator* GameplayBottomPanel::SuperBallGenerator() const {
  return _superBallGenerator.Get();
}
void GameplayBottomPanel::AddSuperBallGenerator() {
  _superBallGenerator =
      &Instantiate<game::SuperBallGenerator>("UI/Gameplay/Boosters/SuperBallGeneratorView", _boosterContainer.Get());
  _superBallGenerator->Initialize();
}
void GameplayBottomPanel::Reset() {
  for (const auto& cell : _itemContainers) cell->Reset();
  for (GameplayBoosterButton* button : Boosters()) button->Reset();
  _containerCleanerBooster->Reset();
  // Killed before the buttons are moved back; a running sequence would push them aside again and
  // could still add a charger.
  _superBallGeneratorAnimation.Kill();
  _inGameBoosterContainer->SetLocalPosition(Vec3(0));
  if (_superBallGenerator) _superBallGenerator->Object().DestroyNow();  // the super ball was lost with the level
}

ItemContainer& GameplayBottomPanel::Cell(int index) const {
  return *_itemContainers.at(size_t(index));
}
// Needs at least one cell. If two are equally near, the one further left in the list wins.
ItemContainer& GameplayBottomPanel::FindClosestItemContainer(float x) const {
  return **std::ranges::min_element(_itemContainers, {},
                                    [x](const auto& cell) { return std::abs(cell->PositionX() - x); });
}
void GameplayBottomPanel::UpdateItemContainerShadows(bool smoothUpdate) {
  for (const auto& cell : _itemContainers) cell->UpdateShadow(smoothUpdate);
}
void GameplayBottomPanel::PlayLastSpaceWarning() {
  // The last cell in the list stands for the last free space, so this relies on the tray filling
  // up from the front.
  if (!_itemContainers.empty()) _itemContainers.back()->StartWarningLoopSequence();
}
void GameplayBottomPanel::StopLastSpaceWarning() {
  if (!_itemContainers.empty()) _itemContainers.back()->StopWarningLoopSequence();
}
std::array<GameplayBoosterButton*, 4> GameplayBottomPanel::Boosters() const {
  return {_freezeBoosterButton.Get(), _magnetBoosterButton.Get(), _twisterBoosterButton.Get(),
          _undoBoosterButton.Get()};
}
UndoBoosterButton& GameplayBottomPanel::UndoBooster() const {
  return *_undoBoosterButton;
}
// The type must be one of the four assigned in Initialize, since the result of the search is used
// directly.
GameplayBoosterButton& GameplayBottomPanel::BoosterButton(InventoryType booster) const {
  const auto all = Boosters();
  return **std::ranges::find(all, booster, &GameplayBoosterButton::BoosterType);
}
void GameplayBottomPanel::UpdateBoosterCounts() {
  for (GameplayBoosterButton* button : Boosters()) button->UpdateCount();
}
void GameplayBottomPanel::ClearBottomPanel(float speedMultiplier) {
  _containerCleanerBooster->Play(speedMultiplier);
}
}  // namespace game
