#pragma once
#include "social/chat/ChatRow.h"
#include "social/chat/ChatSender.h"

namespace game {
// What a member has written.
struct TeamChatMessageEntryData final : ChatSenderData {
  // `timestamp` in milliseconds.
  TeamChatMessageEntryData(ChatSender sender, std::string_view message, int64_t timestamp);
  const std::string Message;  // as it is shown
  const int64_t Timestamp;
};
class TeamChatMessageEntryView final : public ChatRow<TeamChatMessageEntryData> {
 public:
  void Initialize(const std::shared_ptr<TeamChatMessageEntryData>& data) override;
  void OnRecycle() override;
  Vec2 GetSize(const TeamChatMessageEntryData& data) const override;

 private:
  void MakeReportable(const std::shared_ptr<TeamChatMessageEntryData>& data);
  void ShowAge(int64_t timestamp);

  Ref<ChatSenderView> _sender;
  Ref<SceneObject> _top;  // holds all but the bubble, at the upper edge of the row
  Ref<RectFrame> _bubble;
  Ref<TextRenderer> _messageText, _dateText;
  int64_t _shownMinutes = 0;
  Subscription _secondPassed;
  FIELDS(ChatRow, _sender, _top, _bubble, _messageText, _dateText)
};

// A line of the game itself: somebody has joined the team, or has left it.
struct TeamBroadcastMessageEntryData final : PoolableScrollEntryData {
  explicit TeamBroadcastMessageEntryData(std::string message) : Message(std::move(message)) {}
  const std::string Message;
};
class TeamBroadcastMessageEntryView final : public ChatRow<TeamBroadcastMessageEntryData> {
 public:
  void Initialize(const std::shared_ptr<TeamBroadcastMessageEntryData>& data) override {
    _messageText->SetText(data->Message);
  }

 private:
  Ref<TextRenderer> _messageText;
  FIELDS(ChatRow, _messageText)
};

class TeamChatView;
// `timestamp` in milliseconds, `receivedNow` as for chat actions.
void AddChatMessage(TeamChatView& chat, ChatSender sender, std::string_view message, int64_t timestamp,
                    bool receivedNow);
}  // namespace game
