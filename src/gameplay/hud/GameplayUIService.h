#pragma once
#include "engine/tweens/Curve.h"
#include "foundation/scopes/Service.h"

namespace game {
class FadingAndFloatingText;
class GameplayBottomPanel;
class GameplayFreezeEffect;
class GameplayTopPanel;

// The screen of a match level: goals and time above the board, tray and boosters below it. Stands as long as the scene;
// each new try at the level finds it reset.
class GameplayUIService final : public ComponentService<GameplayUIService, ServiceScopeType::GameplayScope> {
 public:
  // Makes the panels that go with the level's difficulty.
  void Initialize();
  void OnLevelStart();
  // Before the level is tried again.
  void ResetService();

  GameplayTopPanel& TopPanel() const;
  GameplayBottomPanel& BottomPanel() const;
  GameplayFreezeEffect& FreezeEffect() const;
  // How far along its way an item is that flies into the tray.
  const Curve& CollectAnimationCurve() const { return _collectAnimationCurve; }

  // Every frame: turns with the camera and keeps above the heap.
  void UpdateView();
  // Floats up from there, above everything on the board and the first dialog.
  void ShowFloatingMessageAtPosition(const std::string& message, Vec2 position);

  // Only while something is left to collect: a level that is won cannot be left.
  void TryShowPauseDialog();
  // One of the two is called once, when the player has bought the offer or has given up.
  void ShowEgoTimeDialog(Callback<> onSuccess, Callback<> onFailure);
  void ShowEgoSpaceDialog(Callback<> onSuccess, Callback<> onFailure);

 private:
  void FitScreen();

  Ref<GameplayTopPanel> _topPanel;
  Ref<GameplayBottomPanel> _bottomPanel;
  Ref<SceneObject> _topPanelContainer, _bottomPanelContainer;
  Ref<GameplayFreezeEffect> _freezeEffect;
  Curve _collectAnimationCurve;
  // Both keep above the heap; the second one waits while items fly to what stands in it.
  Ref<SceneObject> _distanceUpdateContainerAlways, _distanceUpdateContainerWhileItemsAreStatic;
  Ref<FadingAndFloatingText> _floatingText;
  Subscription _screenChanged;
  FIELDS(Component, _topPanelContainer, _bottomPanelContainer, _freezeEffect, _collectAnimationCurve,
         _distanceUpdateContainerAlways, _distanceUpdateContainerWhileItemsAreStatic, _floatingText)
};
}  // namespace game
