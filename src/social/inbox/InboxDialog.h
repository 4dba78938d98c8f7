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
  // Does what a tap on the button does.
  void Get();
  Vec3 HeartPosition() const { return _heartTransform->Position(); }

 private:
  Ref<engine::RectFrame> _rectFrame;
  Ref<TypesetterTemplate> _senderText, _sendMessageText;
  Ref<ActionButton> _getButton;
  Ref<SceneObject> _heartTransform;
  FIELDS(Component, _rectFrame, _senderText, _sendMessageText, _getButton, _heartTransform)
};

// Shows the lives that the player was given and has not used. When he takes one, it flies up to his others.
class InboxDialog final : public DialogBase {
 public:
  // If the player could have a team but has none, the dialog also leads to the teams.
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
  bool _isRowMovingOut = false;  // no other life can be taken meanwhile
  std::vector<Subscription> _subscriptions;
  FIELDS(DialogBase, _closeButton, _teamButton, _scrollableArea, _scrollContent, _emptyText, _infoText, _offers)
};
}  // namespace game
