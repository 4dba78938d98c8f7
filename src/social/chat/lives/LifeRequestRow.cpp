/*
 * Turns the chat's life requests into rows with a bar of helpers and a button to send a life.
 * ShowLifeRequest reads the message, registers its data with LifeRequestService and adds the row.
 * From then on the service changes the data and calls OnDataUpdate, upon which the row draws
 * itself anew through Refresh. SendLife goes to the service as well, and its answer may find the
 * row in use for another request.
 */
#include "social/chat/lives/LifeRequestRow.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/data/ServerJson.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "player/LifeService.h"
#include "player/UserService.h"
#include "social/chat/ChatAction.h"
#include "social/chat/TeamChatView.h"
#include "social/chat/lives/LifeRequestService.h"
#include "social/teams/SocialPage.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamLifeRequestEntryView);

static void ShowLifeRequest(TeamChatView& chat, const ServerJson& action, bool receivedNow) {
  const ChatSender sender = ChatSender::Of(action);
  if (sender.Nickname.empty() || (!receivedNow && !sender.IsMember)) return;
  const ServerJson request = action["data"];
  const bool isPremium = sender.HasGoldenName();
  // Only a sender with a golden name can set his own number, and not above the premium limit. For
  // others, or if the number is 0 or less, the default holds.
  const int wished = isPremium ? request["maxHelpCount"].Integer() : 0;
  const int maxHelpCount =
      wished > 0 ? std::min(wished, LifeService::PremiumMaxLifeAmount) : LifeService::DefaultMaxLifeAmount;
  std::vector<int64_t> helpers;
  for (const ServerJson& helper : request["helpers"].Elements()) helpers.push_back(helper["uid"].Long());
  // A request that has all its helpers gets no row and is not registered.
  if (int(helpers.size()) >= maxHelpCount) return;

  // Chooses one of four rows: the player's own premium request, for example, takes
  // "TeamLifeRequestEntryPlayer_Premium".
  const std::string row = std::string(sender.IsPlayer ? "TeamLifeRequestEntryPlayer" : "TeamLifeRequestEntry") +
                          (isPremium ? "_Premium" : "");
  const auto data = std::make_shared<TeamLifeRequestEntryData>(sender, std::move(helpers), maxHelpCount);
  LifeRequestService::Instance().RegisterLifeRequestEntryData(data);
  chat.AddEntry(*TeamChatView::Row<TeamLifeRequestEntryView>(row), data, receivedNow, Direction::Up);
}
static const Listed<ChatAction> Action{{ChatAction::LifeRequest, &ShowLifeRequest}};
static const Listed<ChatFarewell> Farewell{
    {ChatAction::LifeRequest, [](int64_t userId) { LifeRequestService::Instance().TryRemoveLifeRequest(userId); }}};

bool TeamLifeRequestEntryData::CanHelp() const {
  // A member can help each request only once, and nobody can help his own.
  return !Sender.IsPlayer && int(Helpers.size()) < MaxHelpCount &&
         !std::ranges::count(Helpers, UserService::Instance().UserId());
}

void TeamLifeRequestEntryView::Initialize(const std::shared_ptr<TeamLifeRequestEntryData>& data) {
  _data = data;
  _updated = data->OnDataUpdate.Subscribe({this, [this] { Refresh(); }});
  _sender->Show(data);
  _helpButtons->SetActive(!data->Sender.IsPlayer);
  _helpButtonEnabled->AssignAction({this, [this] { SendLife(); }});
  _helpButtonDisabled->AssignAction({this, [this] { InformAlreadyHelped(); }});
  Refresh();
}
void TeamLifeRequestEntryView::Refresh() {
  constexpr float shortestFill = 0.44f;  // as long as the bar is high
  const int count = std::min(int(_data->Helpers.size()), _data->MaxHelpCount);
  _amountText->SetText(fmt::format("{0}/{1}", count, _data->MaxHelpCount));
  _barFill->Object().SetActive(count > 0);
  // With a full length of 3, one helper of 5 gives 0.6. One of 8 would give 0.375, which the next
  // line raises to the shortest fill of 0.44.
  const float length = _barMaxLength * float(count) / float(_data->MaxHelpCount);
  _barFill->SetSize({std::max(length, shortestFill), _barFill->Size().y});
  ShowHelpButton(_data->CanHelp());
}
void TeamLifeRequestEntryView::OnRecycle() {
  _updated.End();
  _data.reset();
  _sender->Clear();
  ChatRow::OnRecycle();
}

void TeamLifeRequestEntryView::ShowHelpButton(bool canHelp) {
  _helpButtonEnabled->Object().SetActive(canHelp);
  _helpButtonDisabled->Object().SetActive(!canHelp);
}

void TeamLifeRequestEntryView::SendLife() {
  // Switched before the answer comes, so that a second tap can not send another life. If sending
  // fails, Refresh brings the button back as long as CanHelp allows it.
  ShowHelpButton(false);
  const Callback<bool> finish{this, [this, id = InstanceId()](bool isDone) {
    if (InstanceId() != id || !_data) return;  // the row shows another request by now
    if (!isDone) return Refresh();
    // The coins start from the disabled button, because it is the visible one by now.
    if (auto* page = SocialPage::Find())
      page->ShowCoinPanel(_helpButtonDisabled->Object().Position(), LifeRequestService::LifeRequestHelpRewardCoins);
  }};
  LifeRequestService::Instance().HelpLifeRequest(_data->Sender.UserId, finish);
}
void TeamLifeRequestEntryView::InformAlreadyHelped() const {
  const float height = _helpButtonDisabled->Object().Position().y + 1.25f;
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(FastLocalize::Get("already_helped"),
                                                        {CameraService::Instance().CameraX(), height, 0});
}
}  // namespace game
