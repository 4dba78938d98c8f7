#pragma once
#include "engine/core/Event.h"
#include "engine/scene/RectFrame.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class AutoScrollCenterAttractScrollableArea;
class TypesetterTemplate;
class VerticalDefaultScrollContent;
class VerticalScrollableArea;
struct InboxEntity;

// One life that somebody has sent, or that was found in a chest.
class InboxLifeEntry final : public Component {
 public:
  void Initialize(const InboxEntity& life, VerticalScrollableArea& list, Callback<> onGet);
  engine::RectFrame& RectFrame() const { return *_rectFrame; }
  // As a finger does.
  void Get();
  Vec3 HeartPosition() const { return _heartTransform->Position(); }

 private:
  Ref<engine::RectFrame> _rectFrame;
  Ref<TypesetterTemplate> _senderText, _sendMessageText;
  Ref<ActionButton> _getButton;
  Ref<SceneObject> _heartTransform;
  FIELDS(Component, _rectFrame, _senderText, _sendMessageText, _getButton, _heartTransform)
};

// The lives that the player was given and has not used. Each flies up to his others when he takes it.
class InboxDialog final : public DialogBase {
 public:
  // For a player who could have a team, and has none, with the way to one.
  static void Open();
  void Initialize();

 protected:
  void OnCloseAnimationCompleted() override;

 private:
  void CreateEntries();
  void GetLife(int id, InboxLifeEntry& entry);
  void UpdateCount(int count);

  Ref<ActionButton> _closeButton;
  OptionalRef<ActionButton> _teamButton;
  Ref<VerticalScrollableArea> _scrollableArea;
  Ref<VerticalDefaultScrollContent> _scrollContent;
  Ref<SceneObject> _emptyText;
  Ref<TypesetterTemplate> _infoText;
  Ref<AutoScrollCenterAttractScrollableArea> _offers;
  bool _isRowMovingOut = false;  // no other one is taken meanwhile
  std::vector<Subscription> _subscriptions;
  FIELDS(DialogBase, _closeButton, _teamButton, _scrollableArea, _scrollContent, _emptyText, _infoText, _offers)
};
}  // namespace game
