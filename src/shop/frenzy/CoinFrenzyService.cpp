#include "shop/frenzy/CoinFrenzyService.h"

#include <CoinFrenzy/coinFrenzyInfoMeta.pb.h>

#include <algorithm>
#include <numeric>

#include "abtest/services/OfferAbServices.h"
#include "backend/GameBackendService.h"
#include "foundation/logging/LogManager.h"
#include "levels/session/LevelDependencies.h"
#include "player/InventoryService.h"
#include "player/PaidClaims.h"
#include "shop/SetupOffers.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/frenzy/CoinFrenzyCommands.h"
#include "shop/frenzy/CoinFrenzyFlowTasks.h"
#include "shop/offers/SingleOfferService.h"

namespace game {
using enum CoinFrenzyOfferState;

namespace {
const Listed<Offer> Frenzy{{Offer::Place::CoinFrenzy, InitializeService<CoinFrenzyService>}};

}  // namespace

PaidClaims CoinFrenzyService::Paid(int offerId) {
  return {"coin_frenzy", offerId};
}

auto CoinFrenzyService::CurrentOffer() const -> Offer {
  return _offerId ? CoinFrenzyOfferDao::Instance().FindByPrimaryKey(_offerId) : nullptr;
}
const CoinFrenzyOfferData* CoinFrenzyService::CurrentOfferData() const {
  const Offer offer = CurrentOffer();
  const auto* data = offer ? &offer->Data.As<CoinFrenzyOfferData>() : nullptr;
  return data && !data->Steps.empty() ? data : nullptr;
}
auto CoinFrenzyService::CurrentMeta() const -> Meta {
  return _offerId ? CoinFrenzyMetaDao::Instance().GetMetaEntity(int(_offerId)) : nullptr;
}
int64_t CoinFrenzyService::RemainingTime() const {
  const Offer offer = CurrentOffer();
  return offer ? offer->FinishTime - TimeService::Instance().CurrentTimeInSeconds() : 0;
}

bool CoinFrenzyService::IsSurelyOver() const {
  const Offer offer = CurrentOffer();
  return offer && TimeService::Instance().IsSurelyPast(offer->FinishTime);
}

CoinFrenzyOfferState CoinFrenzyService::GetState() const {
  const auto* data = CurrentOfferData();
  if (!data) return NotAvailable;
  const Meta meta = CurrentMeta();
  if (!meta) return WaitingForJoin;
  if (InventoryService::Instance().CurrentLevel() < LevelDependencies::CoinFrenzy) return WaitingForLevelRequirement;
  const bool isOver = RemainingTime() <= 0;
  if (meta->IsWaitingForTutorial && !isOver) return WaitingForTutorial;
  if (meta->IsOfferFinished) return Finished;
  if (!isOver) return IsAllStepsCompleted() ? Completed : Playing;
  return meta->IsPurchased || GetClaimCapableCoinAmount() >= data->LastChanceCoins ? WaitingForClaim : WaitingForFinish;
}
bool CoinFrenzyService::IsClaimable(CoinFrenzyOfferState state) {
  return state == Playing || state == WaitingForClaim || state == Completed;
}
bool CoinFrenzyService::IsOpen() const {
  const auto state = GetState();
  return state == WaitingForTutorial || IsClaimable(state);
}
bool CoinFrenzyService::CanPurchase() const {
  const auto* data = CurrentOfferData();
  return IsClaimable(GetState()) && !IsPurchased() && data->CanBeSold();
}
bool CoinFrenzyService::IsOnLastChance() const {
  return GetState() == WaitingForClaim && !IsPurchased();
}
bool CoinFrenzyService::IsSpecialOfferBlocked() const {
  const auto* data = CurrentOfferData();
  return data && data->BlockSpecialOffer;
}

int CoinFrenzyService::GetCompletedStepCount(int progress) const {
  const auto* data = CurrentOfferData();
  if (!data) return 0;
  const auto next =
      std::ranges::find_if(data->Steps, [progress](const StepRewardData& step) { return step.Target > progress; });
  return int(next - data->Steps.begin());
}
bool CoinFrenzyService::IsAllStepsCompleted() const {
  const auto* data = CurrentOfferData();
  return data && Progress() >= data->Steps.back().Target;
}
bool CoinFrenzyService::IsStepClaimed(int step) const {
  const Meta meta = CurrentMeta();
  return meta && (meta->ClaimState & BitOf(step));
}
std::vector<int> CoinFrenzyService::ReachedSteps() const {
  std::vector<int> steps(size_t(GetCompletedStepCount()), 0);
  std::iota(steps.begin(), steps.end(), 0);
  std::erase_if(steps, [this](int step) { return IsStepClaimed(step); });
  return steps;
}
int CoinFrenzyService::GetClaimableStepCount() const {
  return int(ReachedSteps().size());
}
int CoinFrenzyService::GetClaimCapableCoinAmount() const {
  int coins = 0;
  for (const int step : ReachedSteps()) coins += CoinFrenzyOfferData::CoinsOf(CurrentOfferData()->Steps[size_t(step)]);
  return coins;
}

// The choice of the offer.

void CoinFrenzyService::Initialize() {
  ControllerInjectorBase::Initialize();
  TakeJoinedOffer();
}
void CoinFrenzyService::OnMainSceneInitialize() {
  _isInfoDialogSeen = false;
  ChooseOffer();
  const auto state = GetState();
  if (IsClaimable(state) || SetCoinFrenzyInfoCommand::IsOvertaken(_offerId))
    AskForInfo();
  else if (state == WaitingForFinish && IsSurelyOver())
    FinishOffer();
}
// The current offer may have another price now.
void CoinFrenzyService::OnOffersReceived() {
  ChooseOffer();
  if (const auto* data = CurrentOfferData()) OnDemandOfferSaleData::Instance().PerformQuery(data->ProductId);
}

void CoinFrenzyService::SetOffer(const Offer& offer) {
  const int64_t id = offer ? offer->Id : 0;
  if (id == _offerId) return;
  _offerId = id;
  LogManager::LogInfo(LogTag::CoinFrenzy, "Coin Frenzy offer initialized: {0}", id);
  _claimableStepsBeforeLevel.reset();
  _hasLevelCompletedSteps = false;
  if (const auto* data = CurrentOfferData()) OnDemandOfferSaleData::Instance().PerformQuery(data->ProductId);
  OnChanged();
}
// An offer that the player has joined stays until it is finished.
void CoinFrenzyService::ChooseOffer() {
  const auto mayChoose = [this] {
    const auto state = GetState();
    return state == NotAvailable || state == WaitingForJoin ||
           (state == Finished && !SetCoinFrenzyInfoCommand::IsUntold(_offerId));
  };
  if (mayChoose()) TakeJoinedOffer();
  if (!mayChoose())
    return LogManager::LogInfo(LogTag::CoinFrenzy, "Offer is not ready to be reinitialized by joined offer. State: {}",
                               EnumText(GetState()));
  SetOffer(FindNewOffer());
  if (!_offerId) return LogManager::LogInfo(LogTag::CoinFrenzy, "No active Coin Frenzy offer found.");
  GameBackendService::Instance().Send(std::make_shared<JoinCoinFrenzyCommand>(_offerId));
}
void CoinFrenzyService::TakeJoinedOffer() {
  auto& joined = CoinFrenzyMetaDao::Instance();
  const Meta meta = joined.GetLatestJoinedEntry();
  const Offer offer = meta ? CoinFrenzyOfferDao::Instance().FindByPrimaryKey(meta->Id) : nullptr;
  if (meta && !offer) {
    LogManager::LogWarning(LogTag::CoinFrenzy,
                           "Coin frenzy offer entry for latest joined meta entry is null! Offer id: {0}", meta->Id);
    joined.RemoveEntry(meta->Id);
  }
  const auto isUsable = [&] {
    const auto& data = offer->Data.As<CoinFrenzyOfferData>();
    return !data.Steps.empty() && (meta->IsPurchased || data.CanBeSold());
  };
  SetOffer(offer && isUsable() ? offer : nullptr);
}
auto CoinFrenzyService::FindNewOffer() const -> Offer {
  const auto& others = SingleOfferService::Instance();
  if (others.TryGetOffer(0) || !others.DidPassStarterOfferTriggerLevel()) return nullptr;
  const auto offers = CoinFrenzyOfferDao::Instance().GetActiveOffersFilterByKeys(
      CoinFrenzyAbService::Instance().ActivatedProgressOfferKeys(),
      others.GetMinimumStartTimeForSpecialOfferAndProgressiveOffers());
  const auto found = std::ranges::find_if(offers, [](const Offer& offer) {
    const Meta meta = CoinFrenzyMetaDao::Instance().GetMetaEntity(int(offer->Id));
    return offer->Data.As<CoinFrenzyOfferData>().CanBeSold() && !(meta && meta->IsOfferFinished);
  });
  return found == offers.end() ? nullptr : *found;
}

// What the server and this game know of the player.

void CoinFrenzyService::Store(const Meta& meta) {
  CoinFrenzyMetaDao::Instance().UpdateEntity(meta);
}
void CoinFrenzyService::StoreAndSend(const Meta& meta) {
  meta->IsUntold = true;
  pb::SetCoinFrenzyInfoMessage state;
  state.set_offerid(meta->Id);
  state.set_ispurchased(meta->IsPurchased);
  state.set_progress(meta->Progress);
  state.set_claimstate(meta->ClaimState);
  state.set_iswaitingfortutorial(meta->IsWaitingForTutorial);
  state.set_isfinished(meta->IsOfferFinished);
  CoinFrenzyMetaDao::Instance().Write([&] {
    Store(meta);
    GameBackendService::Instance().Send(std::make_shared<SetCoinFrenzyInfoCommand>(state));
  });
}
static bool AreSame(const CoinFrenzyMetaEntity& meta, const pb::CoinFrenzyInfoMeta& record) {
  return meta.IsPurchased == record.ispurchased() && meta.Progress == record.progress() &&
         meta.ClaimState == record.claimstate() && meta.IsWaitingForTutorial == record.iswaitingfortutorial() &&
         meta.IsOfferFinished == record.isfinished();
}

int CoinFrenzyService::GetMostRecentSyncId(int64_t offerId) {
  const Meta meta = CoinFrenzyMetaDao::Instance().GetMetaEntity(int(offerId));
  return meta ? meta->SyncId : -1;
}
void CoinFrenzyService::AskForInfo(Callback<> onEnd) const {
  GameBackendService::Instance().Send(std::make_shared<GetCoinFrenzyInfoCommand>(_offerId, std::move(onEnd)));
}
// The server knows nothing that this game does not, so only its sync id is taken over.
void CoinFrenzyService::OnConfirmed(const pb::CoinFrenzyInfoMeta& record, int syncId) {
  const Meta meta = CoinFrenzyMetaDao::Instance().GetMetaEntity(int(record.offerid()));
  if (!meta || SetCoinFrenzyInfoCommand::IsOvertaken(meta->Id)) return OnRecordReceived(record, syncId);
  meta->SyncId = syncId;
  if (AreSame(*meta, record)) meta->IsUntold = false;
  Store(meta);
}
// The player has just joined, or another device of his has changed something.
void CoinFrenzyService::OnRecordReceived(const pb::CoinFrenzyInfoMeta& record, int syncId) {
  const int id = int(record.offerid());
  const Meta old = CoinFrenzyMetaDao::Instance().GetMetaEntity(id);
  const bool isOvertaken = SetCoinFrenzyInfoCommand::IsOvertaken(id);
  const Meta meta =
      std::make_shared<CoinFrenzyMetaEntity>(CoinFrenzyMetaEntity{.Id = id,
                                                                  .Progress = record.progress(),
                                                                  .ClaimState = record.claimstate(),
                                                                  .SyncId = syncId,
                                                                  .IsOfferFinished = record.isfinished(),
                                                                  .IsPurchased = record.ispurchased(),
                                                                  .IsWaitingForTutorial = record.iswaitingfortutorial(),
                                                                  .LastSeenProgress = record.progress()});
  // What was claimed here is paid, whatever the server has heard of it.
  if (!isOvertaken) meta->ClaimState |= old ? old->ClaimState : Paid(id).Kept();
  // What the server has not heard yet must not get lost: the player may have bought the offer a moment ago.
  if (old && old->IsUntold) {
    meta->IsPurchased |= old->IsPurchased;
    // Who has ended the offer without knowing that it was bought has got nothing for that, so it goes on.
    const bool hasEnded = old->IsOfferFinished && !isOvertaken;
    if (old->IsPurchased == record.ispurchased())
      meta->IsOfferFinished |= hasEnded;
    else if (old->IsPurchased)
      meta->IsOfferFinished = hasEnded;
    meta->IsWaitingForTutorial &= old->IsWaitingForTutorial;
    meta->Progress = std::max(meta->Progress, old->Progress);
  }
  meta->IsUntold = !AreSame(*meta, record);
  const bool isAnswered = old && old->SyncId == syncId;  // this state of the server was answered before
  CoinFrenzyMetaDao::Instance().Write([&] {
    if (isOvertaken) Paid(id).Keep(meta->ClaimState);
    SetCoinFrenzyInfoCommand::SettleOvertaking(id);
    // What still waits to be sent would put an older state in place of the server's.
    const bool isOlderWaiting = SetCoinFrenzyInfoCommand::IsUntold(id);
    isOlderWaiting || (meta->IsUntold && (!isAnswered || isOvertaken)) ? StoreAndSend(meta) : Store(meta);
  });
  // The player may have joined another offer on his other device, or this late answer is about an offer that is over.
  if (id != _offerId) {
    TakeJoinedOffer();
    ChooseOffer();
  }
  OnChanged();
}
// What was reached with a moved clock does not count: the server tells what does.
void CoinFrenzyService::OnTimeHack() {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  meta->SyncId = -1;
  Store(meta);
  AskForInfo();
}

// Levels.

void CoinFrenzyService::OnLevelStart() {
  _hasLevelCompletedSteps = false;
  if (GetState() != Playing) return;
  const Meta meta = CurrentMeta();
  ++meta->TryCount;
  Store(meta);
}
void CoinFrenzyService::OnLevelWon(int starCount) {
  if (GetState() != Playing) return;
  const Meta meta = CurrentMeta();
  const int before = GetClaimableStepCount();
  meta->Progress += starCount;
  StoreAndSend(meta);
  _hasLevelCompletedSteps = GetClaimableStepCount() > before;
  _claimableStepsBeforeLevel = before;
  CoinFrenzyFlowTasks::RegisterProgress(starCount);
}
void CoinFrenzyService::OnLevelEnd() {
  CoinFrenzyFlowTasks::RegisterDialog();
}
void CoinFrenzyService::OnStarsArrived() {
  _claimableStepsBeforeLevel.reset();
  OnChanged();
}
int CoinFrenzyService::ClaimableStepCountForDisplay() const {
  return _claimableStepsBeforeLevel.value_or(GetClaimableStepCount());
}
bool CoinFrenzyService::CanShowClaimButtonOnOfferDisplay() const {
  if (!IsPurchased() || _isInfoDialogSeen || !IsClaimable(GetState())) return false;
  return (_hasLevelCompletedSteps && !_claimableStepsBeforeLevel) ||
         (RemainingTime() < 0 && GetClaimableStepCount() > 0);
}
bool CoinFrenzyService::ShouldShowCompletedTextOnDisplay() const {
  return IsPurchased() && IsAllStepsCompleted() && !(_hasLevelCompletedSteps && _claimableStepsBeforeLevel);
}
}  // namespace game
