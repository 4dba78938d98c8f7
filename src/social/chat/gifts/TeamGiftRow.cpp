/*
 * Turns the chat's gift messages into rows and lets the player claim from them. ShowPassGift and
 * ShowCollectionGift check that the season still runs, then ShowGift builds the data, registers it
 * with TeamGiftService and adds the row. A tap goes through ClaimGift to the service, whose
 * outcome comes back to OnAnswer. Rows are reused, so OnRecycle must undo what Initialize and the
 * animations have left behind.
 */
#include "social/chat/gifts/TeamGiftRow.h"

#include "collection/cards/CardLooks.h"
#include "collection/packs/PackShow.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/data/ServerJson.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/rewards/AnimatedStickerDisplay.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "player/CardPacks.h"
#include "player/PremiumPass.h"
#include "player/RewardUtils.h"
#include "player/UserService.h"
#include "shop/pass/RivetPassEventService.h"
#include "shop/pass/RivetPassPurchaseFlow.h"
#include "social/chat/ChatAction.h"
#include "social/chat/TeamChatView.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamGiftEntryView);
using Source = TeamGiftData::Source;

namespace {
bool Holds(const std::vector<int64_t>& users, int64_t user) {
  return std::ranges::count(users, user) > 0;
}
std::vector<int64_t> UsersOf(const ServerJson& list) {
  std::vector<int64_t> users;
  for (const ServerJson& user : list.Elements()) users.push_back(user.Long());
  return users;
}

void ShowGift(TeamChatView& chat, const ServerJson& action, bool receivedNow, Source from, int sourceId) {
  const ChatSender sender = ChatSender::Of(action);
  // Messages from the history are dropped if their sender is no longer a member; one received just
  // now is shown in any case.
  if (sender.Nickname.empty() || (!receivedNow && !sender.IsMember)) return;
  const ServerJson gift = action["data"];
  const auto data = std::make_shared<TeamGiftData>(sender);
  data->From = from;
  data->SourceId = sourceId;
  if (from == Source::RivetPass) data->Sender.ActivePassId = sourceId;  // only its owner can give it
  data->Stage = gift["prestigeCounter"].Integer();
  data->Timestamp = action["timestamp"].Long();
  // DeserializeRewardData expects other names than those in the gift.
  data->Sent = RewardUtils::DeserializeRewardData(ServerJson::Parse(
      fmt::format(R"({{"reward_type":{},"amount":{}}})", gift["type"].Integer(), gift["amount"].Integer())));
  data->IsRecipient = Holds(UsersOf(gift["recipients"]), UserService::Instance().UserId());
  data->Claimants = UsersOf(gift["claimants"]);
  // A collection's gift is shown only to its recipients. A pass gift is also shown to others,
  // since its row may offer them the pass.
  if (data->Sent.IsNothing() || (from == Source::Collection && !data->IsRecipient)) return;
  // Registering destroys the data of an older gift with the same key, so this comes before the new
  // row is added.
  TeamGiftService::Instance().RegisterGiftRequestEntryData(data);
  const char* const row = from == Source::Collection ? "TeamCollectionGiftEntry" : "TeamRivetGiftEntry";
  chat.AddEntry(*TeamChatView::Row<TeamGiftEntryView>(row), data, receivedNow, Direction::Up);
}
void ShowPassGift(TeamChatView& chat, const ServerJson& action, bool receivedNow) {
  const int pass = action["data"]["passId"].Integer();
  if (RivetPassEventService::Instance().IsLevelRequirementHasPassed() && PremiumPass::IsRunningPass(pass))
    ShowGift(chat, action, receivedNow, Source::RivetPass, pass);
}
void ShowCollectionGift(TeamChatView& chat, const ServerJson& action, bool receivedNow) {
  const auto& collection = CollectionService::Instance();
  const int id = action["data"]["collectionId"].Integer();
  // An id of 0 is refused by itself, as it would otherwise match a current collection id of 0.
  if (id != 0 && id == collection.CurrentCollectionId() && collection.IsLevelRequirementHasPassed())
    ShowGift(chat, action, receivedNow, Source::Collection, id);
}
const Listed<ChatAction> PassGift{{ChatAction::RivetPassGift, &ShowPassGift}};
const Listed<ChatAction> CollectionGift{{ChatAction::CollectionGift, &ShowCollectionGift}};
}  // namespace

void TeamGiftEntryView::Initialize(const std::shared_ptr<TeamGiftData>& data) {
  _data = data;
  _sender->Show(data);
  _claimButton->AssignAction({this, [this] { ClaimGift(); }});
  _passButton->AssignAction([] { BuyPremiumPass("TeamGift"); });
  // The text, the reward and the badge depend on the season, so they are shown now and again after
  // each change of its state.
  const auto showSeason = [this] {
    ShowText();
    ShowReward();
    ShowBadge();
  };
  showSeason();
  _seasonChanged = CollectionService::Instance().StateChanged.Subscribe({this, showSeason});
  ShowState();
}
void TeamGiftEntryView::ShowText() {
  if (_data->From == Source::RivetPass) return _giftText->SetText(FastLocalize::Get("pass_gift"));
  using enum CollectionLocalizationKey;
  const std::string name = CardLooks::Text(_data->Stage == 0 ? CollectionNameFull : CollectionNameGold);
  // The season may still be downloaded.
  _giftText->SetText(FastLocalize::Get("collection_completed", name.empty() ? FastLocalize::Get("collection") : name));
}
void TeamGiftEntryView::ShowReward() {
  _rewardDisplay->SetRewardData(_data->Reward());
}
void TeamGiftEntryView::ShowBadge() {
  // Runs again with each change of the season's state, so a badge that is already there is kept.
  if (_badge || _data->From != Source::Collection) return;
  // There are only two badges: stage 0 takes badge 0, and stages 1, 2 or 3 all take badge 1.
  _badge = CardLooks::Badge(std::min(_data->Stage, 1), _badgePlace->Object());
  if (!_badge) return;  // the season is still to be downloaded
  SortingExtensions::SetSortingLayer(*_badge, _badgePlace->Layer());
  SortingExtensions::AddSortingOffset(*_badge, _badgePlace->Order());
  // The badge may consist of several renderers, and each must follow the mask of the place that it
  // fills.
  for (Renderer* renderer : _badge->GetAllInTree<Renderer>())
    renderer->SetMaskInteraction(_badgePlace->MaskInteraction());
}
void TeamGiftEntryView::ShowState() {
  _claimButton->Object().SetActive(_data->CanClaim());
  // ClaimGift shrinks the button to nothing, so its size must be restored for another try or for
  // the next gift.
  _claimButton->Object().SetLocalScale(Vec3(1));
  _claimButton->SetBusy(false);
  const bool isPassOffered = _data->From == Source::RivetPass && !_data->CanClaim() &&
                             RivetPassEventService::Instance().ShouldShowPurchaseEntry();
  _passButton->Object().SetActive(isPassOffered);
  // The offer to buy the pass takes precedence over the tick, even if the player has claimed this
  // gift.
  _tick->SetActive(_data->IsClaimed() && !isPassOffered);
  _tick->SetLocalScale(Vec3(1));
}
void TeamGiftEntryView::OnRecycle() {
  _opening.Kill();
  _seasonChanged.End();
  _data.reset();
  // ShowBadge keeps a badge that it finds, so the next gift in this row would otherwise show this
  // one's.
  if (_badge) _badge->DestroyNow();
  _sender->Clear();
  ChatRow::OnRecycle();
}

void TeamGiftEntryView::ClaimGift() {
  constexpr float seconds = 0.4f;
  // Blocks further taps until ShowState runs with the answer.
  _claimButton->SetBusy(true);
  _opening = Sequence::Create(this).Append(Tween::ScaleTo(_claimButton->Object(), 0, seconds).SetEase(Ease::InBack));
  TeamGiftService::Instance().ClaimGift(_data, {this, [this, id = InstanceId()](TeamGiftService::Outcome outcome) {
    // The answer may come after the row was recycled. Then _data is empty, or the id differs
    // because the row shows another gift.
    if (InstanceId() == id && _data) OnAnswer(outcome);
  }});
}
void TeamGiftEntryView::OnAnswer(TeamGiftService::Outcome outcome) {
  using enum TeamGiftService::Outcome;
  // Stopped before ShowState, or the animation would go on shrinking the button that ShowState has
  // just restored.
  _opening.Kill();
  ShowState();
  if (outcome != Claimed) {
    // In the middle of the screen's width, a little above the button.
    const Vec3 place(CameraService::Instance().CameraX(), _claimButton->Object().Position().y + 1.25f, 0);
    MainSceneUI::Instance().ShowFloatingMessageAtPosition(
        FastLocalize::Get(outcome == Gone ? "already_claimed" : "no_connection_alert"), place);
    return;
  }
  // ShowState has just shown the tick at full size; it starts again from nothing so that it can
  // pop up.
  _tick->SetLocalScale(Vec3(0));
  _opening = Sequence::Create(this).Append(Tween::ScaleTo(*_tick, 1, 0.4f).SetEase(Ease::OutBack));
  const Vec3 from = _rewardDisplay->Object().Position();
  // Taking the packs here keeps the service from showing them a second time, as it calls
  // Celebrations::ShowPacksOf right after this answer.
  if (auto packs = CardPacks::Instance().TakeOpened(TeamGiftService::ClaimReasonType); !packs.empty()) {
    // The show belongs to the main scene's scope and not to this row, which may be recycled
    // meanwhile.
    ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope,
                                        PackShow::PlayToTheEnd(std::move(packs), from));
    return;
  }
  // Without packs, the reward itself floats up from its place in the row.
  auto& sticker = Instantiate<AnimatedStickerDisplay>("UI/MainScene/Event/AnimatedStickerDisplay",
                                                      _rewardDisplay->Object().Parent());
  sticker.Initialize(_data->Reward(), _rewardDisplay->Object().LocalPosition() + Vec3(0, 1.3f, 0));
  sticker.DoFloatRewardAnimation({});
}
}  // namespace game
