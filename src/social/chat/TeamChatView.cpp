#include "social/chat/TeamChatView.h"

#include <Socket/chatActionNotification.pb.h>
#include <Socket/getChatStatusResponse.pb.h>
#include <teamData.pb.h>

#include "database/dao/GeneralDao.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/EmojiUtils.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/InvisibleCharacterUtils.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "social/chat/ChatAction.h"
#include "social/chat/TeamChatBottomBarController.h"
#include "social/chat/blocking/UserChatBlockService.h"
#include "social/chat/lives/LifeRequestService.h"
#include "social/chat/messages/MessageRows.h"
#include "social/chat/messages/SentMessages.h"
#include "social/chat/socket/GameSocketService.h"
#include "social/chat/socket/SocketService.h"
#include "social/chat/wordfilter/BadWordFilterService.h"
#include "social/profile/ProfileService.h"
#include "social/reports/ReportableText.h"
#include "social/teams/SocialPage.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamBadgeView.h"
#include "social/teams/TeamEvents.h"
#include "system/CameraService.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/InputField.h"
#include "ui/scroll/VerticalScrollableArea.h"
#include "ui/tooltips/GenericTooltipDisplay.h"

namespace game {
COMPONENT(TeamChatView);

void TeamChatView::Initialize() {
  _topBar->SetActive(false);
  _inputField->Object().SetActive(false);
  _teamInfoButton->AssignAction({this, [] { SocialPage::Find()->ShowTeam(SocialService::Instance().TeamId()); }});
  _inputField->SetText(SentMessages::Instance().Draft);
  _bottomBar->Initialize({this, [this] { ShowKeyboard(); }}, {this, [this](const std::string& request) {
    _verticalScrollableArea->ScrollContentToBottom();
    Resolve(request, true);
  }});
  _heard.push_back(_inputField->OnWritingEnded.Subscribe({this, [this] { HideKeyboard(); }}));
  _heard.push_back(_inputField->OnSubmitted.Subscribe({this, [this] { SendChatMessage(); }}));
  _heard.push_back(ProfileService::Instance().OnModelChange.Subscribe(
      {this, [this](const ProfileViewModel& look) { _senders.SetLook(UserService::Instance().UserId(), look); }}));
  // The chat also jumps behind other pages, whose tooltips stay.
  _heard.push_back(_verticalScrollableArea->OnInstantScrolled.Subscribe({this, [this] {
    if (auto* bubble = _scrollContent->Object().GetInTree<GenericTooltipDisplay>()) bubble->DestroyTooltip();
  }}));
  for (const ChatBanner& banner : Listed<ChatBanner>::All()) {
    auto& view = Instantiate<ChatBannerView>(banner.Template, _banners.Get());
    view.Object().SetActive(false);
    _bannerViews.push_back(&view);
    _heard.push_back(view.Changed.Subscribe({this, [this] { ShowBanner(); }}));
  }
}
void TeamChatView::Resize(float resizeOffset) {
  const Vec3 down(0, resizeOffset, 0);
  _topBar->SetLocalPosition(_topBar->LocalPosition() - down);
  _banners->SetLocalPosition(_banners->LocalPosition() - down);
  SceneObject& pane = _scrollPane->Object();
  _scrollPane->SetSize({CameraService::Instance().ScreenWidth(), _scrollPane->Size().y - resizeOffset});
  pane.SetLocalPosition(pane.LocalPosition() - down / 2.f);
  if (_showing) _verticalScrollableArea->ScrollContentToBottom();
}

void TeamChatView::ShowInternal(bool show) {
  InnerView::ShowInternal(show);
  _showing.reset();  // so that no handler hears of the disconnect
  SocketService::Instance().Disconnect();
  if (!show) return Clear();

  _showing = std::make_unique<Showing>();
  const auto hear = [this](auto& event, auto handler) {
    _showing->Heard.push_back(event.Subscribe({_showing.get(), std::move(handler)}));
  };
  auto& socket = SocketService::Instance();
  hear(socket.OnTeamConnect, [this] { RequestChatStatus(); });
  hear(socket.OnConnectionTimeout, [this] { TryReconnect(); });
  hear(socket.OnConnectionError, [this] { TryReconnect(); });
  hear(socket.OnTeamDisconnect, [this] { TryReconnect(); });
  hear(GameSocketService::Instance().OnChatActionNotificationReceive,
       [this](const socketpb::ChatActionNotification& news) { Resolve(news.action(), true); });
  hear(UserChatBlockService::Instance().OnBlockedUsersListUpdated, [this] {
    if (!SocketService::Instance().IsConnected()) return;
    ShowLoading(true);  // the history would lack what the player writes meanwhile
    RequestChatStatus();
  });
  hear(SocialService::Instance().OnTeamDataChanged, [this] { ShowTeam(); });
  hear(SocialService::Instance().OnTeamDataReceived, [this](int status, const pb::TeamData& team) {
    const bool isKnown = SocialService::Instance().IsTeamDataFocusValid();
    const bool isGone = team.teammetadata().teamid() == 0;
    if ((status != SocialService::ResultSuccess || isGone) && !isKnown) LoseLine();
  });
  ShowLoading(true);
  ShowTeam();
  ShowBanner();
  Connect();
}
void TeamChatView::Destroyed() {
  _showing.reset();
  if (auto* socket = SocketService::Find()) socket->Disconnect();
  if (auto* messages = SentMessages::Find()) messages->Draft = _inputField->Text();
}

void TeamChatView::Connect() {
  if (SocketService::Instance().AuthenticationDataExist()) return OpenLine();
  SocialService::Instance().GetSocialInfo({_showing.get(), [this](int status, int64_t teamId) {
    if (status != SocialService::ResultSuccess) return TryReconnect();
    if (teamId == 0) return SocialService::Instance().UpdateSocialPageView(true);
    OpenLine();
  }});
}
// Somebody may have joined since the server last told who is in the team. The history leaves out what strangers ask for,
// so it waits for the answer. If none comes, the team counts as it was known.
void TeamChatView::OpenLine() {
  auto& social = SocialService::Instance();
  // What he has begun to write is for one team alone, and he may have changed it on another phone.
  if (SentMessages::Instance().ChangeTeam(social.TeamId())) _inputField->SetText("");
  SocketService::Instance().Connect();
  ++_showing->TeamQuestions;
  social.GetTeamInfo(social.TeamId(),
                     {_showing.get(), [this](int, const pb::TeamData&) { --_showing->TeamQuestions; }});
}
// Ends a connection that may still stand, but is of no use.
void TeamChatView::LoseLine() {
  auto& socket = SocketService::Instance();
  const bool wasConnected = socket.IsConnected();
  socket.Disconnect();  // leads to TryReconnect if there was a connection
  if (!wasConnected) TryReconnect();
}
void TeamChatView::TryReconnect() {
  constexpr int mostLosses = 3;  // in one showing
  LogManager::LogInfo(LogTag::Socket, "Team socket connection has ended! Reconnecting...");
  if (++_showing->Losses >= mostLosses) return SocialService::Instance().UpdateSocialPageView(false);
  ShowLoading(true);
  Connect();
}

void TeamChatView::RequestChatStatus() {
  GameSocketService::Instance().RequestChatStatus(
      {_showing.get(), [this](const socketpb::GetChatStatusResponse* status) {
    if (!status) return LoseLine();
    _bottomBar->SetNextRequestData(status->nextliferequesttime(), status->nextcardrequesttime(),
                                   status->cooldowncollectionid());
    ShowHistory({status->chat().begin(), status->chat().end()});
    LifeRequestService::Instance().ConsumeInbox();
  }});
}
void TeamChatView::ShowHistory(std::vector<std::string> newestFirst) {
  constexpr size_t most = 1000;
  Clear();
  if (newestFirst.size() > most) newestFirst.resize(most);
  for (std::string& action : newestFirst | std::views::reverse) _waiting.push_back({std::move(action), false});
  _hasHistoryToShow = true;
}
void TeamChatView::Clear() {
  _waiting.clear();
  _hasHistoryToShow = false;
  _senders.Clear();
  _scrollContent->RemoveAllChildren();
}

// Spreads a long history over several frames, so that none of them is late.
void TeamChatView::ResolveWaiting() {
  constexpr int mostInOneFrame = 100;
  if (_waiting.empty() && !_hasHistoryToShow) return;
  if (_showing->TeamQuestions > 0 || !SocialService::Instance().IsTeamDataFocusValid()) return;
  for (int i = 0; i < mostInOneFrame && !_waiting.empty(); ++i) {  // an action can clear _waiting
    const Waiting next = std::move(_waiting.front());
    _waiting.pop_front();
    ResolveNow(next.Action, next.ReceivedNow);
  }
  if (!_hasHistoryToShow) return;
  if (!_waiting.empty()) return _loadingAnimation->Show(true);
  _hasHistoryToShow = false;
  LogManager::LogInfo(LogTag::Social, "Team chat history loaded.");
  _senders.ApplyLatest();
  _verticalScrollableArea->ScrollContentToBottom();
  ShowLoading(false);
  TakeBackLostMessages();
  MainSceneUI::Instance().BottomPanel().UpdateMarks();  // others may have helped meanwhile
}
void TeamChatView::ResolveNow(const std::string& action, bool receivedNow) {
  const auto json = ServerJson::Parse(action);
  const int type = json["type"].Integer(-1);
  if (receivedNow) LogManager::LogInfo(LogTag::Social, "Chat action arrived! Type: {}", type);
  SentMessages::Instance().Hear(json);
  const auto& known = Listed<ChatAction>::All();
  const auto found = std::ranges::find(known, type, &ChatAction::At);
  if (found == known.end())
    return LogManager::LogWarning(LogTag::Social, "Unexpected chat action notification received from socket! Type: {0}",
                                  type);
  Guarded("chat action", [&] { found->Resolve(*this, json, receivedNow); });
}
void TeamChatView::Place(const Ref<PoolableScrollEntry>& row, bool isSeen, Direction appearsFrom) {
  if (!row) return;  // it has nothing to show
  if (auto sender = std::dynamic_pointer_cast<ChatSenderData>(row->Data())) _senders.Add(sender);
  if (!isSeen) return;
  _verticalScrollableArea->ScrollContentToBottom();
  if (row->View()) row->View()->PlayAppearAnimation(appearsFrom);
}

void TeamChatView::ShowLoading(bool show) {
  _loadingAnimation->Show(show);
  _teamInfoButton->Object().SetActive(!show);
  _bottomBar->ShowButtons(!show && !_inputField->Object().IsActive());
}
void TeamChatView::ShowTeam() {
  const pb::TeamData* team = SocialService::Instance().Team();
  _topBar->SetActive(team);
  if (!team) return;
  const pb::TeamMetaData& meta = team->teammetadata();
  constexpr float aboveDescription = 0.42f, alone = 0.07f;
  SceneObject& name = _teamName->Object();
  name.SetLocalPosition({name.LocalPosition().x, meta.teamtext().empty() ? alone : aboveDescription, 0});
  const auto show = [id = meta.teamid()](TextRenderer& text, const std::string& written,
                                         UserGeneratedContentReportType type) {
    text.SetText(EmojiUtils::ParseEmojis(written));
    if (written.empty()) return ReportableText::Remove(text);
    const auto identify = [id] { return ReportableContentIdentifier::OfTeam(id); };
    ReportableText::Make(text, {.ReportType = type, .GetIdentifier = identify}).SetPreciseColliderSize();
  };
  show(*_teamName, meta.name(), UserGeneratedContentReportType::TeamName);
  show(*_description, meta.teamtext(), UserGeneratedContentReportType::TeamInfo);
  _teamBadge->SetBadge(meta.badgeid());
}
// Shows the banner of the first event that has something to say.
void TeamChatView::ShowBanner() {
  constexpr float height = 2.25f;
  const auto due = std::ranges::find_if(_bannerViews, [](const auto& banner) { return banner && banner->IsDue(); });
  for (const auto& banner : _bannerViews)
    if (banner) banner->Object().SetActive(due != _bannerViews.end() && banner == *due);
  const bool hasBanner = due != _bannerViews.end();
  if (hasBanner) (*due)->Refresh();
  if (std::exchange(_hasBanner, hasBanner) == hasBanner) return;
  const float more = hasBanner ? -height : height;
  _scrollPane->SetSize(_scrollPane->Size() + Vec2(0, more));
  _scrollPane->Object().SetLocalPosition(_scrollPane->Object().LocalPosition() + Vec3(0, more / 2, 0));
  _verticalScrollableArea->ScrollContentToBottom();
}

void TeamChatView::ShowKeyboard() {
  const float x = CameraService::Instance().CameraX();
  if (!SocialService::Instance().TeamChatEnabled()) {
    const char* why = GeneralDao::Instance().IsTeamChatProhibited() ? "team_chat_prohibited" : "team_chat_off";
    return MainSceneUI::Instance().ShowFloatingMessageAtPosition(FastLocalize::Get(why),
                                                                 {x, _bottomBar->Object().Position().y + 1.45f, 0});
  }
  _noSwipes = MainSceneStateService::Instance().PageSwipeLock.Hold();
  _bottomBar->ShowButtons(false);
  _inputField->Object().SetActive(true);
  _inputField->Focus();
}
void TeamChatView::HideKeyboard() {
  _noSwipes.Release();
  _inputField->Object().SetActive(false);
  _bottomBar->ShowButtons(_teamInfoButton->Object().IsActive());
}
// Takes as many whole words from the beginning of a text as one message holds.
static std::string TakeMessage(std::string& text) {
  std::string message = ForeignText::Shown(text, ForeignText::ChatMessage);
  const size_t space = text.rfind(' ', message.size());
  if (message.size() < text.size() && space != text.npos && space > text.find_first_not_of(' ')) message.resize(space);
  text.erase(0, text.find_first_not_of(' ', message.size()));
  return message;
}
void TeamChatView::SendChatMessage() {
  const std::string written = _inputField->Text();
  if (InvisibleCharacterUtils::GetVisibleLength(written) == 0) return _inputField->SetText("");
  // While the chat reconnects, the message could not be sent, so it stays in the field.
  if (!_teamInfoButton->Object().IsActive()) return Refuse("no_connection_alert");
  _inputField->SetText("");
  if (!BadWordFilterService::Instance().IsMessageValid(written, true)) {
    LogManager::LogInfo(LogTag::Social, "Inappropriate word exist in chat message!");
    return Refuse("inappropriate_chat");
  }
  _verticalScrollableArea->ScrollContentToBottom();
  // Together with a message that has come back, the text may be too long for one.
  for (std::string rest = ForeignText::Shown(written, written.size()); !rest.empty();) {
    const std::string message = TakeMessage(rest);
    SentMessages::Instance().Send(message, {_showing.get(), [this] { LoseLine(); }});
    AddChatMessage(*this, ChatSender::Player(), message, TimeService::Instance().CurrentTimeInMilliseconds(), true);
  }
}
// Puts what nobody has got in front of what the player has begun to write.
void TeamChatView::TakeBackLostMessages() {
  const std::string lost = SentMessages::Instance().TakeLost();
  if (lost.empty()) return;
  _inputField->SetText(_inputField->Text().empty() ? lost : lost + " " + _inputField->Text());
  Refuse("no_connection_alert");
}
void TeamChatView::Refuse(const char* term) const {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(FastLocalize::Get(term), {Object().Position().x, 0, 0});
}
}  // namespace game
