#pragma once
#include "engine/scene/RectFrame.h"
#include "social/chat/ChatSender.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class InteractableObject;
class VerticalDefaultScrollContent;
class VerticalScrollableArea;

// A team mate who could get the card.
class CollectionSendCardTeamMemberEntryView final : public Component {
 public:
  void Initialize(const ChatSender& member, InteractableObject& list, Callback<> onSend);
  engine::RectFrame& RectFrame() const { return *_rectFrame; }

 private:
  Ref<engine::RectFrame> _rectFrame;
  Ref<ChatSenderView> _member;
  Ref<ActionButton> _sendButton;
  std::shared_ptr<ChatSenderData> _data;
  FIELDS(Component, _rectFrame, _member, _sendButton)
};

// Asks which team mate gets a second copy of a card.
class CollectionSendCardDialog final : public DialogBase {
 public:
  // `onSent` is called when the card has left the album, before this closes.
  static void Open(int cardId, Callback<> onSent);
  void Initialize(int cardId, const Callback<>& onSent);

 private:
  void Ask(int cardId, const ChatSender& member, const Callback<>& onSent);

  Ref<ActionButton> _closeButton;
  Ref<VerticalDefaultScrollContent> _scrollContent;
  Ref<VerticalScrollableArea> _scrollableArea;
  Ref<SceneObject> _noMembersInfo;
  FIELDS(DialogBase, _closeButton, _scrollContent, _scrollableArea, _noMembersInfo)
};
}  // namespace game
