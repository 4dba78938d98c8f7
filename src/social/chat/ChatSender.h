#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "foundation/Namespace.h"
#include "social/profile/ProfileViewModel.h"
#include "ui/scroll/PoolableScrollEntry.h"

namespace card::protobuf::messages {
class TeamMemberData;
}

namespace game {
class ProfileView;
class ServerJson;

// The player behind a chat action: as the team knows him now, or, if he has left, as he was at that time.
struct ChatSender {
  static ChatSender Of(const ServerJson& action);
  static ChatSender OfMember(const card::protobuf::messages::TeamMemberData& member);
  // The player on this device, whom the chat calls "you".
  static ChatSender Player();

  int64_t UserId = 0;
  std::string Nickname = {};
  ProfileViewModel Look = {};
  bool IsPlayer = false;
  bool IsMember = false;       // now
  int ActivePassId = 0;        // the season pass that he has bought last, as the team knows him
  bool HasGoldenName() const;  // whether that pass is the current one
};

// A row of the chat with its sender's name and picture.
struct ChatSenderData : PoolableScrollEntryData {
  explicit ChatSenderData(ChatSender sender) : Sender(std::move(sender)) {}
  ChatSender Sender;
};

// A player who has left the team may have changed his name or picture between two of his rows: all show the latest.
class ChatSenders {
 public:
  void Add(const std::shared_ptr<ChatSenderData>& row);
  void ApplyLatest();
  void SetLook(int64_t userId, const ProfileViewModel& look);
  void Clear() { _rows.clear(); }

 private:
  std::map<int64_t, std::vector<std::weak_ptr<ChatSenderData>>> _rows;  // by their senders, in the order of the chat
};

// The part of a row that shows the sender.
class ChatSenderView final : public Component {
 public:
  void Show(const std::shared_ptr<ChatSenderData>& row);
  // Must be called before the row goes back to its pool.
  void Clear();

 private:
  void ShowPicture(const ProfileViewModel& look);

  Ref<TextRenderer> _nickname;
  OptionalRef<SpriteRenderer> _picture;  // the sender's picture takes over its layer and order
  bool _looksLeft = false;               // if the picture stands to the right of the message
  Ref<ProfileView> _profileView;
  Subscription _changed;
  FIELDS(Component, _nickname, _picture, _looksLeft)
};
}  // namespace game
