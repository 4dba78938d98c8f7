#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class RectFrame;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class MarathonKeyIcon;
struct RewardData;
class StickerRewardDisplay;
class VerticalDefaultScrollContent;
class VerticalScrollableMaskArea;

// One step of the key challenge: its number, what it gives, and a tick when it is done.
class MarathonInfoEntry final : public Component {
 public:
  void Initialize(int number, const RewardData& reward, bool isClaimed);

 private:
  Ref<TextRenderer> _number;
  Ref<StickerRewardDisplay> _reward;
  Ref<SceneObject> _tick;
  FIELDS(Component, _number, _reward, _tick)
};

// How far the player has come in the key challenge, and the whole road of rewards, the greatest one on top.
class MarathonInfoDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();

 private:
  void CreateEntries();
  void UpdateRemainingTime();

  Ref<ActionButton> _closeButton;
  Ref<VerticalScrollableMaskArea> _scrollableArea;
  Ref<VerticalDefaultScrollContent> _scrollContent;
  Ref<SpriteRenderer> _barFill;
  Ref<TextRenderer> _infoText, _remainingTimeText;
  Ref<StickerRewardDisplay> _currentReward;
  Ref<MarathonKeyIcon> _keyIcon;
  Subscription _secondPassed;
  FIELDS(DialogBase, _closeButton, _scrollableArea, _scrollContent, _barFill, _infoText, _remainingTimeText,
         _currentReward, _keyIcon)
};
}  // namespace game
