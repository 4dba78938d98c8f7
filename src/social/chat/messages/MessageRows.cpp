#include "social/chat/messages/MessageRows.h"

#include "backend/GameBackendService.h"
#include "database/dao/GeneralDao.h"
#include "engine/core/Unicode.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/texts/EmojiUtils.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/TimeUtils.h"
#include "player/TimeService.h"
#include "social/chat/blocking/UserChatBlockConfirmationDialog.h"
#include "social/reports/ReportCommands.h"
#include "social/reports/ReportableText.h"
#include "social/reports/UserGeneratedContentReportService.h"
#include "social/teams/SocialService.h"

namespace game {
COMPONENT(TeamChatMessageEntryView);
COMPONENT(TeamBroadcastMessageEntryView);

// For a message with one line.
static constexpr float EntryHeight = 1.985f, BubbleHeight = 1.815f, DateHeight = -0.49f;

static std::string AgeOf(int64_t timestamp) {
  constexpr int64_t oldestNow = 5999;
  const int64_t now = TimeService::Instance().CurrentTimeInMilliseconds();
  const int64_t age = now - std::clamp<int64_t>(timestamp, 0, now);
  return age <= oldestNow ? FastLocalize::Get("now") : TimeUtils::ToShortTimeFormat(age / 1000);
}
// Removes emoji that the game cannot draw. A message without anything else becomes a smile.
static std::string ShownText(std::string_view message) {
  constexpr char32_t smile = 0xE001;
  std::u32string text = ToCharacters(EmojiUtils::ParseEmojis(ForeignText::Shown(message, ForeignText::ChatMessage)));
  const size_t typed = text.size();
  std::erase_if(text, [](char32_t c) {
    return (c >= 0x1F000 && c < 0x20000) || (c >= 0x2600 && c < 0x27C0) || c == 0xFE0F || c == 0x200D || c == 0x20E3;
  });
  if (text.size() < typed && text.find_first_not_of(U' ') == text.npos) text = smile;
  return engine::ToText(text);
}

TeamChatMessageEntryData::TeamChatMessageEntryData(ChatSender sender, std::string_view message, int64_t timestamp)
    : ChatSenderData(std::move(sender)), Message(ShownText(message)), Timestamp(timestamp) {}

// By how much the text is higher than one line.
static float MoreHeightOf(const TextLayout& layout) {
  if (layout.Lines.empty()) return 0;
  const TextLine& first = layout.Lines.front();
  return std::max(layout.Area.Height - (first.Ascender - first.Descender), 0.f);
}
Vec2 TeamChatMessageEntryView::GetSize(const TeamChatMessageEntryData& data) const {
  return {Frame().Size().x, EntryHeight + MoreHeightOf(_messageText->LayoutOf(data.Message))};
}
void TeamChatMessageEntryView::Initialize(const std::shared_ptr<TeamChatMessageEntryData>& data) {
  _messageText->SetText(data->Message);
  const float more = MoreHeightOf(_messageText->Layout());
  Frame().SetSize({Frame().Size().x, EntryHeight + more});
  _top->SetLocalPosition({0, more / 2, 0});
  _bubble->SetSize({_bubble->Size().x, BubbleHeight + more});
  _bubble->Object().SetLocalPosition({_bubble->Object().LocalPosition().x, -more / 2, 0});
  _shownMinutes = -1;
  ShowAge(data->Timestamp);
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe(
      {this, [this, timestamp = data->Timestamp] { ShowAge(timestamp); }});
  SceneObject& date = _dateText->Object();
  date.SetLocalPosition({date.LocalPosition().x, DateHeight - more, 0});
  _sender->Show(data);
  if (!data->Sender.IsPlayer) MakeReportable(data);
}

// The text does not count seconds.
void TeamChatMessageEntryView::ShowAge(int64_t timestamp) {
  constexpr int64_t minute = 60'000;
  const int64_t minutes =
      std::max<int64_t>(TimeService::Instance().CurrentTimeInMilliseconds() - timestamp, 0) / minute;
  if (std::exchange(_shownMinutes, minutes) != minutes) _dateText->SetText(AgeOf(timestamp));
}

// Reporting a message also blocks its sender. The message vanishes when the server has blocked him. While there is no
// page for reports, it is reported and vanishes at once, and the player is only asked about its sender.
void TeamChatMessageEntryView::MakeReportable(const std::shared_ptr<TeamChatMessageEntryData>& data) {
  constexpr auto type = UserGeneratedContentReportType::Chat;
  const int64_t userId = data->Sender.UserId;
  const auto identifier =
      ReportableContentIdentifier::OfChat(userId, SocialService::Instance().TeamId(), data->Timestamp);
  const auto report = [data, identifier] {
    GameBackendService::Instance().Send(
        std::make_shared<ReportChatMessageCommand>(identifier.UserId, identifier.TeamId, identifier.Timestamp));
    if (GeneralDao::Instance().UGCEnabled())
      UserGeneratedContentReportService::ShowReportPage(type, identifier, data->Message);
    data->DestroyData();
  };
  const Callback<> ask{this, [userId, name = data->Sender.Nickname, report] {
    const bool waits = GeneralDao::Instance().UGCEnabled();
    UserChatBlockConfirmationDialog::Open(UserChatBlockConfirmationDialog::Type::Block, userId, name,
                                          waits ? Callback<>{&GameBackendService::Instance(), report} : Callback<>());
    if (!waits) report();
  }};
  ReportableText::Rules rules{
      .ReportType = type, .GetIdentifier = [identifier] { return identifier; }, .ReportAction = ask};
  if (!GeneralDao::Instance().UGCEnabled()) rules.SideButtons.push_back({"report", ask, "Kit/ButtonRedSmall"});
  ReportableText::Make(*_messageText, std::move(rules)).SetPreciseColliderSize();
}
void TeamChatMessageEntryView::OnRecycle() {
  _secondPassed.End();
  _sender->Clear();
  ReportableText::Remove(*_messageText);
  ChatRow::OnRecycle();
}
}  // namespace game
