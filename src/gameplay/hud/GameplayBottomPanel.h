#pragma once
#include <array>
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
enum class InventoryType;
class ContainerCleanerBooster;
class GameplayBoosterButton;
class ItemContainer;
class SuperBallGenerator;
class UndoBoosterButton;

// The panel below the board: the tray and the boosters.
class GameplayBottomPanel : public Component {
 public:
  void Initialize();
  void FitScreen();
  void OnLevelStart();
  void Reset();

  // From left to right.
  ItemContainer& Cell(int index) const;
  ItemContainer& FindClosestItemContainer(float x) const;
  void UpdateItemContainerShadows(bool smoothUpdate);
  // Marks the one free cell that is left.
  void PlayLastSpaceWarning();
  void StopLastSpaceWarning();
  // Call when the player's stock has changed.
  void UpdateBoosterCounts();
  UndoBoosterButton& UndoBooster() const;
  GameplayBoosterButton& BoosterButton(InventoryType booster) const;
  // Sweeps everything out of the tray, back onto the board.
  void ClearBottomPanel(float speedMultiplier);
  // The charger of the super ball; null without one.
  game::SuperBallGenerator* SuperBallGenerator() const;

 private:
  std::array<GameplayBoosterButton*, 4> Boosters() const;
  void AddSuperBallGenerator();

  std::vector<Ref<ItemContainer>> _itemContainers;
  Ref<GameplayBoosterButton> _magnetBoosterButton, _twisterBoosterButton, _freezeBoosterButton;
  Ref<UndoBoosterButton> _undoBoosterButton;
  Ref<ContainerCleanerBooster> _containerCleanerBooster;
  Ref<SceneObject> _boosterContainer, _inGameBoosterContainer;  // the second one makes room for the charger
  Ref<game::SuperBallGenerator> _superBallGenerator;
  Sequence _superBallGeneratorAnimation;
  FIELDS(Component, _itemContainers, _magnetBoosterButton, _undoBoosterButton, _twisterBoosterButton,
         _freezeBoosterButton, _containerCleanerBooster, _boosterContainer, _inGameBoosterContainer)
};
}  // namespace game
