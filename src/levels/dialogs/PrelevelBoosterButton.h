#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/InventoryType.h"

namespace engine {
struct Sprite;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class DialogTimer;

// Chooses a booster that is taken along into the next level. A player who has none left can buy some here.
class PrelevelBoosterButton final : public Component {
 public:
  void Initialize(InventoryType boosterType);
  void Enabled() override;
  // The player wants to spend one on the next level.
  bool IsSelected() const { return _isSelected; }

  // The lesson about this booster gives one away. `onUse` follows when the player takes it.
  void EnableTutorialMode(Callback<> onUse);

 private:
  enum class View { Locked, Count, Plus, Tick, Unlimited, Tutorial };
  void UpdateView();
  void SetInnerView(View view);
  void Toggle();
  void PlayHop();

  Ref<ActionButton> _actionButton;
  Ref<TextRenderer> _countText, _lockedText;
  Ref<SpriteRenderer> _iconSpriteRenderer, _infoSpriteRenderer;
  std::shared_ptr<Sprite> _tickSprite, _plusSprite, _enabledSprite, _disabledSprite;
  Ref<SceneObject> _bubbleOrange, _bubbleGreen, _locked, _free, _selectedFrame, _unselectedFrame;
  Ref<DialogTimer> _timerContainer;
  InventoryType _boosterType{};
  bool _isSelected = false, _showsAmount = false;
  Sequence _hop;
  FIELDS(Component, _actionButton, _countText, _lockedText, _iconSpriteRenderer, _infoSpriteRenderer, _tickSprite,
         _plusSprite, _enabledSprite, _disabledSprite, _bubbleOrange, _bubbleGreen, _locked, _free, _selectedFrame,
         _unselectedFrame, _timerContainer)
};
}  // namespace game
