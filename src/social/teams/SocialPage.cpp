/*
 * Switches the page between its views and holds one more layer above them, the team that the
 * player looks at. Initialize hides the views, subscribes to the events of teams, premium and
 * pages, and picks the first view. From then on changes go through SetPageView, which
 * SocialService calls once it knows the result of a request; the page itself gives up on Loading
 * after a while. The mark on the page's button is worked out from services alone, without the
 * page.
 */
#include "social/teams/SocialPage.h"

#include <teamMetaData.pb.h>

#include "backend/GameBackendService.h"
#include "collection/cards/CollectionCardService.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingServices.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/HomePageEntry.h"
#include "player/InventoryService.h"
#include "player/PremiumPass.h"
#include "social/chat/cards/CardRequestService.h"
#include "social/chat/gifts/TeamGiftService.h"
#include "social/chat/lives/LifeRequestService.h"
#include "social/teams/SocialCoinPanel.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamInfoMainSceneView.h"
#include "system/CameraService.h"
#include "ui/IndicatorView.h"
#include "ui/InnerView.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SocialPage);
using enum SocialPageViewType;

// The first case that applies wins. What the player can ask for himself comes before the requests
// of others, and those before gifts. With 2 requests for lives and 1 for cards the mark shows 3,
// and waiting gifts are not counted in it.
static IndicatorData GetChatMark() {
  const auto& lives = LifeRequestService::Instance();
  const auto& cards = CardRequestService::Instance();
  if (lives.IsLifeRequestAvailable()) return IndicatorData::GreenExclamation();
  if (cards.IsCardRequestAvailable() && CollectionCardService::AreThereAnyAvailableForRequestCards())
    return IndicatorData::GreenExclamation();
  const int requests = lives.GetAvailableToHelpLifeRequestCount() + cards.GetAvailableToHelpCardRequestCount();
  if (requests > 0) return {.Count = requests};
  const int gifts = TeamGiftService::Instance().GetAvailableToClaimGiftCount();
  return gifts > 0 ? IndicatorData::GreenCount(gifts) : IndicatorData::Off();
}
// The mark on the page's button. A player who has just unlocked teams is not reminded at once that he has none.
static IndicatorData GetMark() {
  constexpr int firstReminder = 21;
  const auto& social = SocialService::Instance();
  if (!social.IsOpen()) return IndicatorData::Off();
  if (social.TeamId() != 0) return GetChatMark();
  // Until the server has answered once, a stored team id of 0 may just mean that the team is not
  // known yet, so the level alone is not enough for the reminder.
  const bool isReminded = InventoryService::Instance().CurrentLevel() >= firstReminder &&
                          UserPropertiesDao::Instance().SocialInfoReceivedBefore();
  return isReminded ? IndicatorData::RedExclamation() : IndicatorData::Off();
}
static const Listed<HomePageEntry> Entry{{.At = Pages::SocialPageIndex,
                                          .Template = "UI/MainScene/Page/SocialPage",
                                          .Icon = "Kit/NavSocial",
                                          .Term = "teams",
                                          .Mark = &GetMark}};

void SocialPage::Created() {
  ScopeManager::Instance().HomeOf(typeid(SocialPage), ServiceScopeType::MainSceneScope).RegisterService(*this);
}
// As many rows as can be seen at once.
static void FillPools() {
  auto& pools = MainScenePoolingService::Instance();
  const auto fill = [&pools](const char* row, int count) {
    pools.InitializePool(std::string("UI/MainScene/Page/SocialPage/") + row, count);
  };
  fill("TeamMemberEntry", 7);
  fill("TeamMemberEntryPlayer", 1);
  // Only a player without a team gets the list of teams to join, so others are spared these
  // entries. Their number follows the screen: a height of 21 gives 10.
  if (SocialService::Instance().TeamId() == 0)
    fill("TeamSearchEntry", int(CameraService::Instance().ScreenHeight() / 2));
  fill("TeamChatEntry", 7);
  fill("TeamChatEntryPlayer", 3);
  fill("TeamBroadcastMessageEntry", 2);
  fill("TeamLifeRequestEntry", 2);
  fill("TeamLifeRequestEntryPlayer", 1);
  fill("TeamLifeRequestEntry_Premium", 2);
  fill("TeamLifeRequestEntryPlayer_Premium", 1);
  fill("TeamRivetGiftEntry", 2);
  fill("CardRequestEntry", 2);
  fill("CardRequestEntryPlayer", 1);
  fill("TeamCollectionGiftEntry", 2);
}
void SocialPage::Initialize() {
  for (const auto& view : _views) {
    view->Initialize();
    view->Object().SetActive(false);  // the template has it active, but Show takes it for hidden
  }
  _coinPanel->Initialize();
  _closeButton->AssignAction({this, [this] { SetPageView(SearchTeam); }});

  auto& social = SocialService::Instance();
  _subscriptions.push_back(social.OnTeamJoin.Subscribe({this, [](int triggerReason) {
    if (triggerReason == PageTriggerSourceType::Leaderboard)
      MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true);
  }}));
  _subscriptions.push_back(social.OnTeamChatStateChanged.Subscribe({this, [this] { RefreshTeamPage(); }}));
  _subscriptions.push_back(PremiumPass::Instance().Changed.Subscribe({this, [this] { RefreshTeamPage(); }}));
  // Arriving at the page sets both reasons to the one for the change of page. Later SetFoundIn may
  // replace the second, but the first stays as it is until the next arrival.
  _subscriptions.push_back(
      MainSceneUI::Instance().Pages().OnPageChangeStart.Subscribe({this, [this](int page, int triggerReason) {
    if (page != Pages::SocialPageIndex) return;
    _pageTriggerReason = triggerReason;
    _teamInfoTriggerReason = triggerReason;
  }}));
  if (social.IsOpen()) FillPools();
  // `_currentViewType` is still None here, so SetPageView does not take this first call for a
  // repetition.
  SetPageView(!social.IsOpen() ? Locked : GameBackendService::IsThereServer() ? Loading : NoConnection);
}

void SocialPage::Resize() {
  const Rect room = ResizeMainView();
  _contentContainer->SetLocalPosition({0, room.Y, 0});
  // The views get the change in height, old minus new, and not the height itself: going from 20 to
  // 18 passes 2. Storing the new height only after the loop keeps this right, and a second call
  // with the same room passes 0.
  for (const auto& view : _views) view->Resize(_viewHeight - room.Height);
  _viewHeight = room.Height;
  if (_team) _team->Resize();
}

void SocialPage::SetPageView(SocialPageViewType type) {
  if (type == _currentViewType) return;
  _currentViewType = type;
  // None is -1 and matches no index, so it hides every view. The other values must keep the order
  // of `_views`.
  for (size_t i = 0; i < _views.size(); ++i) _views[i]->Show(int(i) == int(type));
  // Must happen for each new view. Otherwise the timer of an earlier Loading would put
  // NoConnection over a view that has arrived in the meantime.
  _loadingTimeout.Stop();
  if (type == Loading) _loadingTimeout = Start(WaitForAnswer());
  LogManager::LogInfo(LogTag::Social, "Setting social page view type: {0}", EnumText(type));
  ShowTopPanel(type != Locked);
  _closeButton->Object().SetActive(type == CreateTeam);
  if (type != CreateTeam && type != None)
    _titleText->SetText(FastLocalize::Get(type == TeamPage ? "my_team" : "teams"));
}
Routine SocialPage::WaitForAnswer() {
  co_await Seconds(30);
  SetPageView(NoConnection);  // a later answer still shows the team
}
void SocialPage::ReloadTeamPage() {
  if (_currentViewType != TeamPage) return;
  // SetPageView ignores the type that is shown already, so the way to rebuild the view leads
  // through None.
  SetPageView(None);
  SetPageView(TeamPage);
}
// Asks the server for nothing. It leaves the team's view for Loading and lets SocialService choose
// again at once, which ends at TeamPage, or at NoConnection if the device is offline by now.
void SocialPage::RefreshTeamPage() {
  if (_currentViewType != TeamPage) return;
  SetPageView(Loading);
  SocialService::Instance().UpdateSocialPageView(true);
}

Callback<int> SocialPage::WaitForOutcome(Callback<int> onRefused) {
  SetPageView(Loading);
  return {this, [onRefused](int status) {
    auto& social = SocialService::Instance();
    // Without an answer nobody knows whether the command took effect, so `onRefused` is not called
    // and the page shows NoConnection. After any other status, a refusal included, the social info
    // is requested anew, and its answer replaces the loading wheel.
    if (status == SocialService::ResultConnectionFailure) return social.UpdateSocialPageView(false);
    social.TryConnectToSocial();
    if (status != SocialService::ResultSuccess) onRefused(status);
  }};
}

void SocialPage::ShowTeam(const pb::TeamMetaData& team, bool returnToLeaderboard) {
  // Only one team can be open, so looking at another replaces the first.
  if (_team) _team->Object().Destroy();
  _team = &Instantiate<TeamInfoMainSceneView>("UI/MainScene/Page/SocialPage/TeamInfoMainSceneView", &Object());
  _team->Resize();
  _team->Initialize(team, returnToLeaderboard);
}
void SocialPage::ShowTeam(int64_t teamId) {
  // Only the id is known here; the view has to request the rest.
  pb::TeamMetaData unknown;
  unknown.set_teamid(teamId);
  ShowTeam(unknown);
}
bool SocialPage::TryCloseTeam() {
  if (!_team) return false;
  // Empties `_team` before the view is destroyed, so that Resize and a second call find nothing
  // open.
  std::exchange(_team, nullptr)->Object().Destroy();
  return true;
}
void SocialPage::SetFoundIn(int triggerReason) {
  if (_pageTriggerReason == PageTriggerSourceType::None) _teamInfoTriggerReason = triggerReason;
}

void SocialPage::ShowCoinPanel(Vec3 coinsFrom, int coins) {
  _coinPanel->Collect(coinsFrom, coins);
}
}  // namespace game
