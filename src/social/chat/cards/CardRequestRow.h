#pragma once
#include "social/chat/ChatRow.h"
#include "social/chat/ChatSender.h"

namespace game {
class ActionButton;
class CardViewBase;
class DeactivatableActionButton;
class SendCardAreYouSureDialog;

// A member asks for a card.
struct TeamCardRequestEntryData final : ChatSenderData {
  TeamCardRequestEntryData(ChatSender sender, int cardId, int64_t timestamp, int64_t requestEndingTime)
      : ChatSenderData(std::move(sender)), CardId(cardId), Timestamp(timestamp), RequestEndingTime(requestEndingTime) {}
  // The player always keeps one copy.
  bool DoesHaveEnoughCardsToSend() const;
  bool CanSend() const;

  const int CardId;
  const int64_t Timestamp;          // of the message, by which the server knows the request
  const int64_t RequestEndingTime;  // in the server's seconds
};

// Shows the card that a member is missing. A player who has it twice can send him one.
class TeamCardRequestEntryView final : public ChatRow<TeamCardRequestEntryData> {
 public:
  void Initialize(const std::shared_ptr<TeamCardRequestEntryData>& data) override;
  void OnRecycle() override;

 private:
  void Refresh();
  void TryShowSendCardDialog();

  Ref<ChatSenderView> _sender;
  Ref<CardViewBase> _card;
  Ref<TextRenderer> _infoText, _timerText;
  Ref<DeactivatableActionButton> _sendButton;
  std::shared_ptr<TeamCardRequestEntryData> _data;
  Ref<SendCardAreYouSureDialog> _dialog;
  std::vector<Subscription> _heard;
  FIELDS(ChatRow, _sender, _card, _infoText, _timerText, _sendButton)
};
}  // namespace game
