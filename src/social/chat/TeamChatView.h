#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Template.h"
#include "foundation/containers/LockCounter.h"
#include "social/chat/ChatSender.h"
#include "ui/InnerView.h"
#include "ui/scroll/PoolableScrollContent.h"

namespace engine {
class RectFrame;
}

namespace game {
class ActionButton;
class ChatBannerView;
class InputField;
class LoadingAnimationContainer;
class TeamBadgeView;
class TeamChatBottomBarController;
class VerticalScrollableArea;

// The chat of the player's team, as a view of the SocialPage. It has a line to the server while it is shown, also when
// the player looks at another page.
class TeamChatView final : public InnerView {
 public:
  void Initialize() override;
  void Resize(float resizeOffset) override;
  void Update() override { ResolveWaiting(); }
  void Destroyed() override;

  // Adds a row at the lower end. If it was received just now and the player sees that end, the row is scrolled into
  // view, and appears from the given side.
  template <class Data>
  void AddEntry(PoolableScrollEntryView<Data>& protoform, std::shared_ptr<std::type_identity_t<Data>> data,
                bool receivedNow, Direction appearsFrom) {
    const bool isSeen = receivedNow && _scrollContent->IsLastEntryVisible();
    Place(_scrollContent->AddChild(protoform, std::move(data), isSeen), isSeen, appearsFrom);
  }
  // The template of a row.
  template <class View>
  static View* Row(const std::string& name) {
    return Template::At("UI/MainScene/Page/SocialPage/" + name).Root->Get<View>();
  }

  // Takes a chat action that the server has written, as JSON. It waits until the team's data is up to date.
  void Resolve(std::string action, bool receivedNow) { _waiting.push_back({std::move(action), receivedNow}); }

 private:
  void ShowInternal(bool show) override;
  void Place(const Ref<PoolableScrollEntry>& row, bool isSeen, Direction appearsFrom);

  // The line to the server. Each step of it may fail, and is then begun anew.
  void Connect();
  void OpenLine();
  void LoseLine();
  void TryReconnect();
  void RequestChatStatus();
  void ShowHistory(std::vector<std::string> newestFirst);

  // The chat.
  void ResolveWaiting();
  void ResolveNow(const std::string& action, bool receivedNow);
  void Clear();
  void ShowLoading(bool show);
  void ShowTeam();
  void ShowBanner();

  // What the player writes.
  void ShowKeyboard();
  void HideKeyboard();
  void SendChatMessage();
  void TakeBackLostMessages();
  void Refuse(const char* term) const;

  Ref<VerticalScrollableArea> _verticalScrollableArea;
  Ref<PoolableScrollContent> _scrollContent;
  Ref<RectFrame> _scrollPane;
  Ref<SceneObject> _topBar, _banners;
  Ref<ActionButton> _teamInfoButton;
  Ref<TextRenderer> _teamName, _description;
  Ref<TeamBadgeView> _teamBadge;
  Ref<LoadingAnimationContainer> _loadingAnimation;
  Ref<TeamChatBottomBarController> _bottomBar;
  Ref<InputField> _inputField;

  // Exists while the view is shown, and owns the callbacks and subscriptions of that time.
  struct Showing : Life {
    int Losses = 0;
    int TeamQuestions = 0;  // that wait for an answer
    std::vector<Subscription> Heard = {};
  };
  std::unique_ptr<Showing> _showing;
  struct Waiting {
    std::string Action;
    bool ReceivedNow;
  };
  std::deque<Waiting> _waiting;
  bool _hasHistoryToShow = false;
  ChatSenders _senders;
  std::vector<Ref<ChatBannerView>> _bannerViews;
  bool _hasBanner = false;
  LockHold _noSwipes;  // while the player writes
  std::vector<Subscription> _heard;
  FIELDS(InnerView, _verticalScrollableArea, _scrollContent, _scrollPane, _topBar, _banners, _teamInfoButton, _teamName,
         _description, _teamBadge, _loadingAnimation, _bottomBar, _inputField)
};
}  // namespace game
