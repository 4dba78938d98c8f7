#include "events/standings/EventStandings.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/leaderboard/LeaderboardEntryViews.h"
#include "mainscene/rewards/MultipleRewardView.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "player/PremiumPass.h"
#include "player/UserService.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "social/reports/ReportableText.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamBadgeView.h"
#include "ui/GoldenTextHelper.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/dialogs/DialogLatecomer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/LabeledSnappingScrollContent.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
COMPONENT(StandingsRow);
COMPONENT(StandingsHeading);
COMPONENT(EventStandings);

bool StandingsPlayer::IsPlayer() const {
  return TeamBadgeId >= 0 ? TeamId == SocialService::Instance().TeamId() : UserId == UserService::Instance().UserId();
}

void StandingsHeading::Initialize(const std::shared_ptr<StandingsHeadingData>& heading) {
  LiftToDialog(Object());
  _text->SetText(heading->Text);
}

void StandingsRow::Initialize(const std::shared_ptr<StandingsPlayer>& player) {
  _player = player;
  LiftToDialog(Object());
  if (_ownMark) _ownMark->SetActive(player->IsPlayer());
  _rank->Show(player->Rank, false);
  ShowWho();
  _teamNameText->SetText(ForeignText::Shown(player->TeamName, ForeignText::Name));
  _names->SetLocalPosition(Vec3(_names->LocalPosition().x, player->TeamName.empty() ? 0 : 0.26f, 0));
  _scoreText->SetText(_isScoreShort ? LocalizationUtils::ToCompactString(player->Score)
                                    : LocalizationUtils::ToGroupedString(player->Score));
  const bool isPaid = !player->Rewards.empty();
  _rewardButton->Object().SetActive(isPaid);
  _rewardButton->AssignAction({this, [this] { ShowRewards(false); }});
  if (!isPaid) return;
  _gift->SetSprite(nullptr);
  if (_giftSprites.empty() || (_badge && player->Chest < 0)) return LayOutRewards();
  _gift->SetSprite(
      _giftSprites.at(_badge ? size_t(player->Chest) : std::min(size_t(player->Rank), _giftSprites.size()) - 1));
}
void StandingsRow::ShowWho() {
  const auto& player = _player;
  const auto reportTeam = [teamId = player->TeamId](TextRenderer& name) {
    ReportableText::Make(name, {.ReportType = UserGeneratedContentReportType::TeamName,
                                .GetIdentifier = [teamId] { return ReportableContentIdentifier::OfTeam(teamId); }});
  };
  if (_badge) {
    _badge->SetBadge(player->TeamBadgeId);
    _nicknameText->SetText(ForeignText::Shown(player->Nickname, ForeignText::Name));
    return reportTeam(*_nicknameText);
  }
  const auto& look = player->IsPlayer() ? ProfileService::Instance().PlayerProfileViewModel() : player->Look;
  auto& picture = ProfileAssetProvider::Instance().GetProfileViewWithBadge(look, *_picture);
  picture.SetSortingData({_gift->Layer(), _gift->Order() + 1});
  picture.SetMaskInteraction(_gift->MaskInteraction());
  _nicknameText->SetText(UserService::Instance().NameInList(player->UserId, player->Nickname));
  GoldenTextHelper::HandleShiny(*_nicknameText, PremiumPass::HasGoldenName(player->UserId, player->ActivePassId));
  if (player->IsPlayer()) return;
  ReportableText::Make(*_nicknameText,
                       {.ReportType = UserGeneratedContentReportType::Nick,
                        .GetIdentifier = [id = player->UserId] { return ReportableContentIdentifier::OfUser(id); }});
  if (player->TeamId > 0 && !player->TeamName.empty()) reportTeam(*_teamNameText);
}
void StandingsRow::LayOutRewards() {
  std::vector<RewardData> rewards = _player->Rewards;
  Vec2 room = _rewardButton->Object().Get<RectFrame>()->Size();
  float top = room.y / 2;
  if (_coins) {
    const auto coins = std::ranges::find(rewards, InventoryType::Coin, &RewardData::RewardType);
    _coins->SetActive(coins != rewards.end());
    if (coins != rewards.end()) {
      const float height = _coins->Get<RectFrame>()->Size().y;
      _coinsText->SetText(LocalizationUtils::ToGroupedString(coins->Amount));
      rewards.erase(coins);
      _coins->SetLocalPosition({0, rewards.empty() ? 0 : top - height / 2, 0});
      room.y -= height;
      top -= height;
    }
  }
  auto& view = Instantiate<MultipleRewardView>("UI/Shared/MultipleRewardView", &_gift->Object());
  view.Object().SetLocalPosition({0, top - room.y / 2, 0});
  view.Fill(room, rewards, _gift->Order());
  for (Renderer* renderer : view.Object().GetAllInTree<Renderer>())
    renderer->SetMaskInteraction(_gift->MaskInteraction());
}
void StandingsRow::OnRecycle() {
  ReportableText::Remove(*_nicknameText);
  ReportableText::Remove(*_teamNameText);
  if (auto* picture = _picture->GetInTree<ProfileView>()) picture->Object().DestroyNow();
  if (auto* rewards = _gift->Object().GetInTree<MultipleRewardView>()) rewards->Object().DestroyNow();
  PoolableScrollEntryView::OnRecycle();
}

void StandingsRow::ShowRewards(bool isByItself) {
  auto& tooltip = RewardTooltip::InitializeRewardTooltip({.SourceInteractable = _rewardButton.Get(),
                                                          .Parent = &Object(),
                                                          .TargetPoint = _rewardButton->Object().Position(),
                                                          .ArrowPointOffset = {0, 0.5f}},
                                                         _player->Rewards,
                                                         _rewardHint.empty() ? "" : FastLocalize::Get(_rewardHint));
  tooltip.SetSorting(SortingLayer::Dialog, 700);
  if (isByItself) tooltip.SetAppearDuration(GenericTooltipDisplay::AutomaticOpeningTooltipAppearDuration);
  tooltip.Show(true);
}

std::shared_ptr<StandingsPlayer> EventStandings::FindPlayer(const Players& players) {
  const auto own = std::ranges::find_if(players, &StandingsPlayer::IsPlayer);
  return own == players.end() ? nullptr : *own;
}
void EventStandings::Created() {
  _loading->Show(true);
}
void EventStandings::ExplainRewards() {
  const auto explain = [this] {
    if (_rows->EntryCount() == 0) return;
    auto* first = dynamic_cast<StandingsRow*>(_rows->GetEntry(0).View());
    if (first && first->HasRewards()) first->ShowRewards(true);
  };
  Sequence::Create(this).Interval(GenericTooltipDisplay::AutomaticOpeningTooltipAppearDelay).Call({this, explain});
}
// Keeps the player's row, which is added next, in sight, together with the heading above it.
void EventStandings::Pin(const std::shared_ptr<StandingsPlayer>& player,
                         const std::shared_ptr<StandingsHeadingData>& heading, int headingIndex) {
  auto& copy = Instantiate<StandingsRow>(_pinnedRowTemplate, &Object());
  copy.Initialize(player);
  _rows->SetBottomEntry(copy.Frame(), _rows->EntryCount());
  if (!heading) return;
  auto& label = Instantiate<StandingsHeading>(_headingTemplate, &Object());
  label.Initialize(heading);
  constexpr int aboveRows = 20;
  SortingExtensions::AddSortingOffset(label.Object(), aboveRows);
  _rows->SetBottomLabelEntry(label.Frame(), headingIndex);
}
void EventStandings::Show(const Players& players) {
  _loading->Show(false);
  auto& row = *Template::At(_rowTemplate).Root->Get<StandingsRow>();
  auto& ownRow = *Template::At(_ownRowTemplate).Root->Get<StandingsRow>();
  std::shared_ptr<StandingsHeadingData> heading;
  int headingIndex = -1;
  for (const auto& player : players) {
    if (!player->Heading.empty()) {
      heading = std::make_shared<StandingsHeadingData>(player->Heading);
      headingIndex = _rows->EntryCount();
      _rows->AddChild(*Template::At(_headingTemplate).Root->Get<StandingsHeading>(), heading);
    }
    if (player->IsPlayer()) Pin(player, heading, headingIndex);
    _rows->AddChild(player->IsPlayer() ? ownRow : row, player);
  }
  _rows->GetScrollableArea()->ScrollContentToStart();
  for (int i = 0; i < _rows->EntryCount(); ++i) {
    constexpr float between = 0.05f, seconds = 0.25f;
    auto* const view = _rows->GetEntry(i).View();
    if (!view) break;
    view->Object().SetLocalScale(0);
    Sequence::Create(view)
        .Interval(between * float(i))
        .Append(Tween::ScaleTo(view->Object(), 1, seconds).SetEase(Ease::OutBack));
  }
}
}  // namespace game
