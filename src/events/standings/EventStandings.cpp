#include "events/standings/EventStandings.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/leaderboard/LeaderboardEntryViews.h"
#include "mainscene/rewards/MultipleRewardView.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "player/GoldenTextHelper.h"
#include "player/PremiumPass.h"
#include "player/UserService.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "social/reports/ReportableText.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/LabeledSnappingScrollContent.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
COMPONENT(StandingsRow);
COMPONENT(EventStandings);

bool StandingsPlayer::IsPlayer() const {
  return UserId == UserService::Instance().UserId();
}

void StandingsRow::Initialize(const std::shared_ptr<StandingsPlayer>& player) {
  _player = player;
  // Rows come into sight when their dialog has its place already.
  if (const auto* dialog = Object().GetInParents<DialogBase>())
    SortingExtensions::AddSortingOffset(Object(), dialog->DialogSortingOrder() * DialogService::DialogMaxRendererCount);
  if (_ownMark) _ownMark->SetActive(player->IsPlayer());
  _rank->Show(player->Rank, false);
  const auto& look = player->IsPlayer() ? ProfileService::Instance().PlayerProfileViewModel() : player->Look;
  auto& picture = ProfileAssetProvider::Instance().GetProfileViewWithBadge(look, *_picture);
  picture.SetSortingData({_gift->Layer(), _gift->Order() + 1});
  picture.SetMaskInteraction(_gift->MaskInteraction());
  _nicknameText->SetText(player->Nickname.empty() ? fmt::format("Player{}", player->UserId) : player->Nickname);
  GoldenTextHelper::HandleShiny(*_nicknameText, PremiumPass::HasGoldenName(player->UserId, player->ActivePassId));
  _teamNameText->SetText(player->TeamName);
  _names->SetLocalPosition(Vec3(_names->LocalPosition().x, player->TeamName.empty() ? 0 : 0.26f, 0));
  _scoreText->SetText(_isScoreShort ? LocalizationUtils::ToCompactString(player->Score)
                                    : LocalizationUtils::ToGroupedString(player->Score));
  if (!player->IsPlayer()) {
    ReportableText::Make(*_nicknameText,
                         {.ReportType = UserGeneratedContentReportType::Nick,
                          .GetIdentifier = [id = player->UserId] { return ReportableContentIdentifier::OfUser(id); }});
    if (player->TeamId > 0 && !player->TeamName.empty())
      ReportableText::Make(
          *_teamNameText, {.ReportType = UserGeneratedContentReportType::TeamName,
                           .GetIdentifier = [id = player->TeamId] { return ReportableContentIdentifier::OfTeam(id); }});
  }
  const bool isPaid = !player->Rewards.empty();
  _rewardButton->Object().SetActive(isPaid);
  _rewardButton->AssignAction({this, [this] { ShowRewards(false); }});
  if (!isPaid) return;
  if (_giftSprites.empty()) return LayOutRewards();
  _gift->SetSprite(_giftSprites.at(std::min(size_t(player->Rank), _giftSprites.size()) - 1));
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
      _coinsText->SetText(std::to_string(coins->Amount));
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
                                                         _player->Rewards);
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
void EventStandings::Show(const Players& players) {
  _loading->Show(false);
  auto& row = *Template::At(_rowTemplate).Root->Get<StandingsRow>();
  auto& ownRow = *Template::At(_ownRowTemplate).Root->Get<StandingsRow>();
  for (const auto& player : players) _rows->AddChild(player->IsPlayer() ? ownRow : row, player);
  if (const auto own = FindPlayer(players)) {
    auto& copy = Instantiate<StandingsRow>(_pinnedRowTemplate, &Object());
    copy.Initialize(own);
    _rows->SetBottomEntry(copy.Frame(), own->Rank - players.front()->Rank);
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
