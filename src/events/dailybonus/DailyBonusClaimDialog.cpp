#include "events/dailybonus/DailyBonusClaimDialog.h"

#include "analytics/InventoryRecords.h"
#include "collection/packs/PackShow.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/EventType.h"
#include "events/dailybonus/DailyBonusAnalytics.h"
#include "events/dailybonus/DailyBonusGift.h"
#include "events/dailybonus/DailyBonusService.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(DailyBonusClaimDialog);

void DailyBonusClaimDialog::Open(bool isForceShown) {
  DialogService::Instance().OpenDialog<DailyBonusClaimDialog>("Dialogs/DailyBonus/DailyBonusClaimDialog", isForceShown);
}
void DailyBonusClaimDialog::Initialize(bool isForceShown) {
  auto& bonus = DailyBonusService::Instance();
  _closeButton->AssignAction({this, [this] { Close(); }});
  _infoButton->AssignAction({this, [] { StepTutorialUtils::ShowEventTutorial(EventType::DailyBonus); }});
  _rewardsChanged = bonus.OnRewardsChanged.Subscribe({this, [this] {
    if (!_isWinPlaying) ShowBoard(DailyBonusService::Instance().OpenBoard(false));
  }});
  ShowBoard(bonus.OpenBoard(isForceShown));
}
bool DailyBonusClaimDialog::CloseByBackButton() {
  return !_isWinPlaying && DialogBase::CloseByBackButton();
}

// The same day shuffles the same way, so that the gifts that were opened earlier hold what they held then.
void DailyBonusClaimDialog::ShowBoard(DailyBonusStateData board) {
  _board = std::move(board);
  _found = {};
  for (size_t i = 0; i < _contents.size(); ++i) _contents[i] = i / DailyBonusStateData::MatchCount;
  auto random = DailyBonusService::GetDailyBonusRandom(_board.Id);
  for (size_t left = _contents.size(); left > 1; --left)
    std::swap(_contents[left - 1], _contents[size_t(random.Next(0, int(left)))]);

  for (size_t i = 0; i < _dailyBonusGifts.size(); ++i) {
    const bool isOpen = _board.RevealedGifts[i] == 1;
    if (isOpen) ++_found[_contents[i]];
    _dailyBonusGifts[i]->Initialize(_board.BoardRewards[_contents[i]].RewardData,
                                    isOpen ? Callback<>() : Callback<>(this, [this, i] { OnGiftOpened(i); }));
  }
}

// The third gift of a kind is never stored as open: either the claim is stored, or nothing.
void DailyBonusClaimDialog::OnGiftOpened(size_t gift) {
  if (_isWinPlaying) return;
  _won = _contents[gift];
  _clicks.push_back(int(gift));
  if (++_found[_won] < DailyBonusStateData::MatchCount) {
    _board.RevealedGifts[gift] = 1;
    return DailyBonusService::StoreBoard(_board);
  }
  const RewardData reward = _board.BoardRewards[_won].RewardData;
  LogManager::LogInfo(LogTag::DailyBonus, "Won Daily Bonus reward: {0}", reward.GetRewardName());
  if (!DailyBonusService::Instance().ClaimDailyBonus(reward)) {
    Close();
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("already_claimed"));
  }
  TellAnalytics(reward);
  _isWinPlaying = true;
  SetInteractionsActive(false);
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Celebrate(this, reward));
}

void DailyBonusClaimDialog::TellAnalytics(const RewardData& reward) const {
  std::vector<std::string_view> types;
  for (const size_t place : _contents)
    types.push_back(GetInventoryItemName(_board.BoardRewards[place].RewardData.RewardType));
  GameAnalytics::SendDailyBonusClaimData(_board.Id, DailyBonusService::Settings().FeatureVariantData, types, _clicks,
                                         reward);
}

// Runs on if something else closes all dialogs, and this one with them: the reward flies all the same.
Routine DailyBonusClaimDialog::Celebrate(Ref<DailyBonusClaimDialog> dialog, RewardData reward) {
  constexpr float rest = 0.95f, betweenTwo = 0.25f, size = 2;
  const auto buttons = MainSceneStateService::Instance().HoldAllButtons();
  const Ref flight = &RewardCollectAnimationController::Create();
  const Ref prize = &flight->InstantiateRewardDisplay(reward, RewardDisplay::VisualStyle::DetailedSprite);
  prize->Object().SetActive(false);
  co_await Seconds(rest);
  std::vector<Ref<DailyBonusGift>> alike;
  for (size_t i = 0; dialog && i < dialog->_contents.size(); ++i)
    if (dialog->_contents[i] == dialog->_won) alike.push_back(dialog->_dailyBonusGifts[i]);
  for (size_t i = 0; i < alike.size(); ++i) alike[i]->PlaySelectSequence(betweenTwo * float(i));
  co_await Seconds(rest);
  if (dialog) co_await dialog->Merge(alike);
  if (dialog) {
    for (const auto& gift : alike) gift->Reward().SetActive(false);
    constexpr int order = 700;
    prize->SetSorting(SortingLayer::Dialog, dialog->GetDialogSortingOrderOffset() + order);
    prize->Object().SetActive(true);
    prize->Object().SetLocalScale(size);
    prize->ShowRays(true);
    co_await Tween::ScaleTo(prize->Object(), size * 1.25f, 0.4f).SetEase(Ease::OutBack);
    co_await Seconds(rest);
  }
  if (dialog) dialog->Close();
  prize->Object().SetActive(true);
  if (auto packs = CardPacks::Instance().TakeOpened("DailyBonusClaim"); !packs.empty()) {
    const Vec3 from = prize->RewardIconPosition();
    flight->Object().DestroyNow();
    co_return co_await PackShow::PlayToTheEnd(std::move(packs), from, size * PackShow::UsualHeight);
  }
  co_await flight->PlayCollectAnimation();
}
Sequence DailyBonusClaimDialog::Merge(const std::vector<Ref<DailyBonusGift>>& alike) {
  constexpr float delay = 0.12f, seconds = 0.575f;
  const Sequence merge = Sequence::Create(this).Append(Tween::FadeTo(*_fade, 0.63f, 0.25f).SetEase(Ease::OutSine));
  for (size_t i = 0; i < alike.size(); ++i) {
    SceneObject& reward = alike[i]->Reward();
    SortingExtensions::AddSortingOffset(reward, 500);
    const float at = delay * float(i);
    merge.Insert(at, Tween::MoveTo(reward, Vec3(0), seconds).SetEase(Ease::OutSine))
        .Insert(at, Tween::ScaleTo(reward, 2, seconds).SetEase(Ease::OutSine));
  }
  return merge;
}
}  // namespace game
