#pragma once
#include "engine/tweens/Curve.h"
#include "foundation/scopes/Service.h"

namespace game {
class FadingAndFloatingText;
class GameplayBottomPanel;
class GameplayFreezeEffect;
class GameplayTopPanel;

// The screen of a match level: goals and time above the board, tray and boosters below it. Lives as long as the scene
// and is reset before each new try.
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
  // The easing with which an item flies into the tray.
  const Curve& CollectAnimationCurve() const { return _collectAnimationCurve; }

  // Every frame: turns with the camera and keeps above the heap.
  void UpdateView();
  // The text floats up from `position`, above everything on the board and the first dialog.
  void ShowFloatingMessageAtPosition(const std::string& message, Vec2 position);

  // Does nothing when everything has been collected: a won level cannot be left.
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
  // Both stay above the heap; the second one stands still while items fly to what it holds.
  Ref<SceneObject> _distanceUpdateContainerAlways, _distanceUpdateContainerWhileItemsAreStatic;
  Ref<FadingAndFloatingText> _floatingText;
  Subscription _screenChanged;
  FIELDS(Component, _topPanelContainer, _bottomPanelContainer, _freezeEffect, _collectAnimationCurve,
         _distanceUpdateContainerAlways, _distanceUpdateContainerWhileItemsAreStatic, _floatingText)
};
}  // namespace game
