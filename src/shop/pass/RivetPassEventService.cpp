// What the player reaches in the season pass, and what the server knows of it. RivetPassRewards.cpp has the rest.
#include "shop/pass/RivetPassEventService.h"

#include <getPassStateResponseMessage.pb.h>
#include <joinPassResponseMessage.pb.h>
#include <setPassStateMessage.pb.h>
#include <setPassStateResponseMessage.pb.h>

#include <algorithm>
#include <tuple>

#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "events/AnswerStatus.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "foundation/logging/LogManager.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/PremiumPass.h"
#include "shop/pass/RivetPassAnalytics.h"
#include "shop/pass/RivetPassCommands.h"
#include "shop/pass/RivetPassFlowTasks.h"
#include "shop/pass/RivetPassInfoDialog.h"
#include "social/chat/gifts/TeamGiftService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
using enum RivetPassEventState;

namespace {
// Nothing in the code below reads these three constants; constructing them at program start is
// their whole use, so they must not be removed as unused.
const Listed<LiveEvent> Event{{LiveEvent::Place::RivetPass, InitializeService<RivetPassEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::RivetPass,
                                         .EventType = EventType::RivetPass,
                                         .Template = "RivetPassDisplay",
                                         .LockedTemplate = "RivetPassLockedDisplay",
                                         .Name = "rivet_pass"}
                                   .Listing()};
// The lesson only points at the tile: a tap opens the invitation, and the dialog behind that explains itself.
const Listed<DisplayLesson> Lesson{{DisplayLesson::Place::RivetPass, EventType::RivetPass, DisplayType::RivetPass}};

// Null unless the player has it open.
RivetPassInfoDialog* FindInfoDialog() {
  // The dialog service can be missing, so callers such as ChoosePass also work while there are no
  // dialogs.
  const auto* dialogs = DialogService::Find();
  return dialogs ? dialogs->GetOpenedTopDialog<RivetPassInfoDialog>() : nullptr;
}
int64_t Now() {
  return TimeService::Instance().CurrentTimeInSeconds();
}
}  // namespace

int RivetPassEventService::UnlockLevel() const {
  return LevelDependencies::RivetPass;
}
auto RivetPassEventService::CurrentPass() const -> Pass {
  // An id of 0 means no pass. The row is looked up on each call, so it is null as well when the
  // stored row is gone.
  return _passId ? RivetPassEventDao::Instance().FindByPrimaryKey(_passId) : nullptr;
}
auto RivetPassEventService::CurrentMeta() const -> Record {
  // Asks for the pass first: a record whose pass is no longer stored is not returned, so a
  // non-null record implies that Data() can be used.
  return CurrentPass() ? RivetPassMetaDao::Instance().GetMetaEntity(_passId) : nullptr;
}
int64_t RivetPassEventService::RemainingTime() const {
  const Pass pass = CurrentPass();
  // Turns negative once the pass is over, for example while an owing pass waits for its finished
  // dialog.
  return pass ? pass->FinishTime - Now() : 0;
}
int RivetPassEventService::TotalProgress() const {
  const Record record = CurrentMeta();
  return record ? record->TotalProgress : 0;
}
int RivetPassEventService::LastSeenProgress() const {
  const Record record = CurrentMeta();
  // The seen value is capped, because the total may shrink when the server's record replaces ours.
  return record ? std::min(record->LastSeenProgress, record->TotalProgress) : 0;
}
// Reading resets the value to -1. If a level began at 12 stars and brought 3, the first call
// returns 12 and the next one 15. The cap keeps the tile from starting above a total that has
// shrunk meanwhile.
int RivetPassEventService::TakeProgressBeforeLevel() {
  const int before = std::exchange(_progressBeforeLevel, -1);
  return before < 0 ? TotalProgress() : std::min(before, TotalProgress());
}
bool RivetPassEventService::IsKnown() const {
  const Pass pass = CurrentPass();
  // Buying the pass or claiming a reward proves that the player knows it, even if its seen mark
  // was never set.
  return pass && (pass->SeenState == IndicatorState::Seen || IsPremium() || IsAnyRewardClaimed());
}

// The order of the checks decides, as several can hold at once. The clock comes first, so an
// expired pass never counts as playable. A missing record means WaitingForMeta until the server
// has answered, and only afterwards that the player has to join. From the tutorial check on, the
// record is not null.
RivetPassEventState RivetPassEventService::ComputeState() const {
  const Pass pass = CurrentPass();
  const Record record = CurrentMeta();
  if (!pass || Now() < pass->StartTime) return NotAvailable;
  if (Now() >= pass->FinishTime) {
    if (!record) return NotAvailable;
    // This counts only what can be claimed, whereas the check for CompletedAllSteps below passes
    // true and so counts premium rewards of a player who has not bought them.
    return GetUnclaimedRewardCount(record->TotalProgress) > 0 ? WaitingForFinishedDialog : Finished;
  }
  if (pass->SeenState == IndicatorState::NotShown) return NotShown;
  if (!record && !_hasServerAnswered) return WaitingForMeta;
  if (InventoryService::Instance().CurrentLevel() < UnlockLevel()) return WaitingForLevelRequirement;
  if (!record) return WaitingForJoin;
  if (record->IsWaitingForTutorial) return WaitingForTutorial;
  if (!Data().IsComplete(record->TotalProgress)) return Playing;
  if (!Data().Unclaimed(*record, record->TotalProgress, true).empty()) return CompletedAllSteps;
  return _didSeeInfoDialog ? ShowingFinished : Completed;
}
RivetPassEventState RivetPassEventService::GetState() {
  const State state = ComputeState();
  // The new state is stored before anyone is told. A listener that calls GetState again then finds
  // no change, which keeps the notification from running in circles. Join is sent here on entering
  // WaitingForJoin, not on each call.
  if (std::exchange(_state, state) != state) {
    LogManager::LogInfo(LogTag::RivetPass, "Rivet Pass service state updated to {0}", int(state));
    if (state == WaitingForJoin) Join();
    OnCurrentEventChanged();
  }
  return _state;
}
bool RivetPassEventService::IsRunning() {
  const State state = GetState();
  return state == Playing || state == CompletedAllSteps;
}
bool RivetPassEventService::IsOpenAndAvailable() {
  const State state = GetState();
  // Relies on the order of the enum: everything before WaitingForLevelRequirement is closed.
  // WaitingForFinishedDialog lies above it and counts as open, so a new state must be put in the
  // right place.
  return state >= WaitingForLevelRequirement && state != Completed && state != Finished;
}
bool RivetPassEventService::ShouldShowTutorial() {
  // Two conditions: the record of this pass waits for the tutorial, and the stored property of the
  // player says that no earlier pass has shown it.
  return GetState() == WaitingForTutorial && !UserPropertiesDao::Instance().DidShowPassTutorialBefore();
}
void RivetPassEventService::SetTutorialAsShown() {
  UserPropertiesDao::Instance().SetPassTutorialAsShown();
}

void RivetPassEventService::SetEventIndicatorState(IndicatorState state) {
  const Pass pass = CurrentPass();
  // An unchanged mark is not written again. Listeners are not told here; a state that follows from
  // the mark is found by the next GetState.
  if (!pass || pass->SeenState == state) return;
  pass->SeenState = state;
  RivetPassEventDao::Instance().UpdateEntity(pass);
}
void RivetPassEventService::TryChangeCurrentEventIndicatorStateToShown() {
  // Moves on from NotShown only, because a pass that is already Seen would otherwise fall back to
  // Shown and its player would be invited again.
  if (const Pass pass = CurrentPass(); pass && pass->SeenState == IndicatorState::NotShown)
    SetEventIndicatorState(IndicatorState::Shown);
}

void RivetPassEventService::Initialize() {
  EventServiceBase::Initialize();
  _conditionsChanged = RewardConditions::Instance().Changed.Subscribe({this, [this] { UpdateRewards(); }});
  using PassGift = TeamGiftService::PassGift;
  _giftClaimed = TeamGiftService::Instance().OnPassGiftClaimed.Subscribe({this, [](const PassGift& gift) {
    GameAnalytics::SendRivetPassGiftClaimData(GetRivetPassInfo(), gift.TeamId, gift.GiverId, {&gift.Reward, 1});
  }});
  ChoosePass();
}
// Includes passes that are over and still owe the player rewards.
void RivetPassEventService::UpdateRewards() {
  if (auto* dialog = FindInfoDialog()) dialog->Close();  // the player gets what he sees
  for (const Pass& pass : RivetPassEventDao::Instance().GetAllEntries()) pass->Data.As<RivetPassData>().UpdateRewards();
  OnCurrentEventChanged();
}
void RivetPassEventService::OnMainSceneInitialize() {
  ChoosePass();
  // At most one of these tasks is registered: settling an ended pass goes before showing a
  // purchase, and that before the invitation.
  if (_state == WaitingForFinishedDialog) return RivetPassFlowTasks::RegisterFinished();
  if (ShouldShowActivation()) return RivetPassFlowTasks::RegisterActivation();
  // The lesson comes only once. A player who has left the game during it is invited, or his stars would never count.
  const bool isLessonLost = _state == WaitingForTutorial && !ShouldShowTutorial();
  if ((_state == Playing || isLessonLost) && !IsKnown()) RivetPassFlowTasks::RegisterJoin();
}

// An event that the game cannot play never replaces a stored one.
void RivetPassEventService::OnEventListReceived(const std::vector<CatalogueEvent>& events) {
  auto& passes = RivetPassEventDao::Instance();
  for (const CatalogueEvent& event : events) {
    if (!event.Data.As<RivetPassData>().IsUsable()) {
      EventLog::UnusableData(GetEventType(), event);
      continue;
    }
    const auto pass = std::make_shared<RivetPassEventEntity>(RivetPassEventEntity{.Id = event.Id,
                                                                                  .StartTime = event.StartTime,
                                                                                  .FinishTime = event.FinishTime,
                                                                                  .Data = event.Data,
                                                                                  .Version = event.Version});
    if (const Pass known = passes.FindByPrimaryKey(event.Id)) {
      // The catalogue knows nothing of what the player has seen, so the mark is carried over.
      // Without it, each new list would make the pass look unseen.
      pass->SeenState = known->SeenState;
      auto* dialog = FindInfoDialog();
      // Closes only for a real change to the current pass, and before the new row is stored, so
      // that closing still works with the data that the dialog was showing.
      if (dialog && event.Id == _passId && !pass->Equals(*known)) dialog->Close();
    }
    passes.InsertOrUpdateEntity(pass);
  }
  ChoosePass();
}

// A pass that is over and still owes the player something.
auto RivetPassEventService::FindOwingPass() const -> Pass {
  for (const Pass& pass : RivetPassEventDao::Instance().GetAllEntries()) {
    const Record record = RivetPassMetaDao::Instance().GetMetaEntity(pass->Id);
    const auto& data = pass->Data.As<RivetPassData>();
    // Premium rewards count only if the record is premium. Otherwise an unbought path would keep
    // an ended pass in place for good, since nobody could claim it.
    if (record && Now() >= pass->FinishTime && data.IsUsable() &&
        !data.Unclaimed(*record, record->TotalProgress, record->IsPremium).empty())
      return pass;
  }
  return nullptr;
}
// An ended pass that still owes rewards goes before the active one, so a new season stays hidden
// until FinishPass has settled the old one. Runs at start, at each home screen and after each
// event list.
void RivetPassEventService::ChoosePass() {
  Pass next = FindOwingPass();
  if (next)
    LogManager::LogInfo(LogTag::RivetPass, "Expired Rivet Pass event exist, will force claim rewards. Event id: {0}",
                        next->Id);
  else
    next = RivetPassEventDao::Instance().GetActiveEntry();
  if (next && !next->Data.As<RivetPassData>().IsUsable()) next = nullptr;
  const int id = next ? next->Id : 0;
  // The new id is set before the steps below, because CurrentMeta and the rest read _passId.
  const bool isOther = std::exchange(_passId, id) != id;
  if (isOther) {
    LogManager::LogInfo(LogTag::RivetPass, "Current Rivet Pass event data updated, resetting event service");
    if (auto* dialog = FindInfoDialog()) dialog->Close();
    _state = NotAvailable;
    // These flags describe the pass that was just left. A join still marked as under way would
    // keep Join from sending anything for the new one.
    _hasServerAnswered = _isJoining = _didSeeInfoDialog = false;
    _progressBeforeLevel = -1;
  }
  // Works on a copy, so passes that are merely unsure this time do not end up among the refused.
  // Being a set, it asks once for a pass that is both refused and overtaken.
  std::set<int> unsure = _refused;
  if (next && !CurrentMeta()) unsure.insert(id);
  for (const Pass& pass : RivetPassEventDao::Instance().GetAllEntries())
    if (SetPassStateCommand::IsOvertaken(pass->Id)) unsure.insert(pass->Id);
  for (const int passId : unsure) AskForState(passId);
  Refresh();
  OnCurrentEventChanged();
  if (isOther) PremiumPass::Instance().Changed();
}

void RivetPassEventService::AskForState(int passId) {
  GameBackendService::Instance().Send(std::make_shared<GetPassStateCommand>(passId));
}
// Sends the command only once until the server has answered, because it stays stored.
void RivetPassEventService::Join() {
  if (!std::exchange(_isJoining, true)) GameBackendService::Instance().Send(std::make_shared<JoinPassCommand>(_passId));
}
void RivetPassEventService::TryJoinPass() {
  // ComputeState leaves _state alone. GetState could enter WaitingForJoin here and send a join
  // itself, and clearing the flag afterwards would send a second one.
  if (ComputeState() != WaitingForJoin) return;
  _isJoining = false;  // asks again, because the player waits for it
  Join();
}
// A status other than these two changes nothing, so a refused pass or a current one without a
// record is asked for again by the next ChoosePass.
void RivetPassEventService::OnStateReceived(int passId, const pb::GetPassStateResponseMessage& answer) {
  enum { Known = 0, NotJoined = 1 };
  if (answer.status() == Known) return TakeRecord(passId, answer.statemetadata(), false);
  if (answer.status() != NotJoined) return;
  _refused.erase(passId);
  if (passId != _passId) return;
  // Must be set before GetState, which otherwise stays at WaitingForMeta. If GetState itself sends
  // the join on the change of state, the call below does nothing, as _isJoining is already set.
  _hasServerAnswered = true;
  // The player may have bought the pass before the server has heard that he takes part.
  if (GetState() == WaitingForJoin || CurrentMeta()) Join();
}
void RivetPassEventService::OnJoined(int passId, const pb::JoinPassResponseMessage& answer) {
  enum { Joined = 0, JoinedFirstPass = 1, Known = 2 };
  const int status = answer.status();
  // Cleared for failed answers as well, or no later attempt could be sent.
  if (passId == _passId) _isJoining = false;
  if (status != Joined && status != JoinedFirstPass && status != Known) return;
  TakeRecord(passId, answer.statemetadata(), status == JoinedFirstPass);
  // Asked only after TakeRecord, since WaitingForTutorial needs the stored record.
  if (status == JoinedFirstPass && ShouldShowTutorial() && MainSceneTutorialService::Instance().CanShowTutorial())
    MainSceneTutorialService::RegisterEventTutorial(EventType::RivetPass);
}

// The part of the record that the server knows as well.
static auto StateOf(const RivetPassMetaEntity& record) {
  return std::tuple(record.TotalProgress, record.FreeClaimStates, record.PremiumClaimStates, record.IsPremium);
}
// Joins the server's record with that of the game: what was claimed is never claimed again, and nothing is lost that
// the server has not heard yet. Otherwise the server's record counts.
void RivetPassEventService::TakeRecord(int passId, const pb::PassStateMetaData& state, bool isFirstJoin) {
  // A pass that is not current is accepted only if the game has a record of it, as with an ended
  // pass whose claims were refused.
  const bool isCurrent = CurrentPass() && passId == _passId;
  Record record = RivetPassMetaDao::Instance().GetMetaEntity(passId);
  if (!isCurrent && !record) return LogManager::LogWarning(LogTag::RivetPass, "Unexpected pass received!");
  auto told = RivetPassMetaEntity::GetMetaEntity(passId, state, isFirstJoin, PassActivationAnimationState::NotRequired,
                                                 InventoryService::Instance().CurrentLevel());
  // In a new record all stars count as seen, so the dialog does not replay progress that was made
  // elsewhere.
  told.TotalProgress = told.LastSeenProgress = SaneCount(told.TotalProgress);
  const bool isOvertaken = SetPassStateCommand::IsOvertaken(passId);
  const bool wasPremium = record && record->IsPremium;
  // Holds copies of the values, because the record is changed in place below. Without a record the
  // comparison starts from what the server told.
  const auto before = StateOf(record ? *record : told);
  if (!record) {
    record = std::make_shared<RivetPassMetaEntity>(told);
  } else {
    // Claims are united, so a reward claimed on either side stays claimed. An overtaken record
    // does not add its claims; there the server's count.
    if (!isOvertaken) {
      told.FreeClaimStates |= record->FreeClaimStates;
      told.PremiumClaimStates |= record->PremiumClaimStates;
    }
    // Only a record with unsent changes may raise the server's values: 43 local stars against 40
    // told give 43, but 40 if the record is synced or overtaken. A purchase is kept even when
    // overtaken.
    if (record->SyncState == SyncState::NeedSync) {
      told.IsPremium |= record->IsPremium;
      if (!isOvertaken) told.TotalProgress = std::max(told.TotalProgress, record->TotalProgress);
    }
    record->UpdateWithMetaEntity(told);
  }
  // The first premium reward counts as claimed as soon as the pass is premium, so the road never
  // offers it.
  if (record->IsPremium) record->SetClaimState(PassPathType::Premium, 0, true);
  RivetPassMetaDao::Instance().InsertOrUpdateEntity(record);
  // Comes after IsOvertaken was read above and the joined record was stored.
  SetPassStateCommand::SettleOvertaking(passId);
  // Unsent changes go out again, now on top of the server's state, and the pass stays refused
  // until they are accepted. Otherwise both sides agree.
  record->SyncState == SyncState::NeedSync ? StoreAndSend(record) : void(_refused.erase(passId));
  if (!isCurrent) return;
  _hasServerAnswered = true;
  // The dialog shows a state that is out of date.
  if (auto* dialog = FindInfoDialog(); dialog && StateOf(*record) != before) dialog->Close();
  Refresh();
  OnCurrentEventChanged();
  if (record->IsPremium != wasPremium) PremiumPass::Instance().Changed();
}
void RivetPassEventService::StoreAndSend(const Record& record) {
  // Marked and stored before sending: if no answer ever comes, the mark makes TakeRecord keep
  // these changes.
  record->SyncState = SyncState::NeedSync;
  RivetPassMetaDao::Instance().InsertOrUpdateEntity(record);
  GameBackendService::Instance().Send(std::make_shared<SetPassStateCommand>(*record));
}
void RivetPassEventService::OnStateStored(const pb::SetPassStateMessage& told,
                                          const pb::SetPassStateResponseMessage& answer) {
  enum { Stored = 0, OutOfSync = 2 };
  const Record record = RivetPassMetaDao::Instance().GetMetaEntity(told.passid());
  if (!record) return;
  if (answer.status() == Stored) {
    record->SyncId = answer.syncid();
    // The values must stand in the same order as in StateOf. The record may have moved on since
    // the command left: with 12 stars told and 15 now, it stays NeedSync until a later answer
    // matches.
    const std::tuple state(told.progress(), told.freeclaimstate(), told.passclaimstate(), told.passactivated());
    if (state == StateOf(*record)) record->SyncState = SyncState::Synced;
    RivetPassMetaDao::Instance().UpdateEntity(record);
    _refused.erase(told.passid());
  } else if (answer.status() == OutOfSync && _refused.insert(told.passid()).second) {
    AskForState(told.passid());
  }
}
void RivetPassEventService::OnFullSync() {
  // Without a record there is nothing to compare; ChoosePass asks in that case.
  if (CurrentMeta()) AskForState(_passId);
}

void RivetPassEventService::OnLevelStart() {
  // Reset before GetState is called below, so the state saved with the level is Completed and no
  // longer ShowingFinished.
  _didSeeInfoDialog = false;
  _progressBeforeLevel = TotalProgress();
  auto& cache = GameplayCacheService::Instance();
  cache.SetRivetPassInfo(CurrentEventId(), int(GetState()));
  cache.RivetPassProgressOnLevelStart = _progressBeforeLevel;
}
void RivetPassEventService::OnLevelResume() {
  _didSeeInfoDialog = false;
  const auto& saved = GameplayCacheService::Instance();
  // The saved progress is used only if the cache accepts the current pass and state. The flag is
  // reset first, as in OnLevelStart, so that both calls compute the state alike.
  if (saved.ShouldLoadRivetPassData(CurrentEventId(), int(GetState())))
    _progressBeforeLevel = saved.RivetPassProgressOnLevelStart;
}
void RivetPassEventService::OnLevelWon(int starCount) {
  // Playing guarantees a record. Stars won before the tutorial is done or after the last step do
  // not count.
  if (GetState() != Playing || starCount < 1) return;
  const Record record = CurrentMeta();
  LogManager::LogInfo(LogTag::RivetPass, "RivetPass | Level won -> Progress: {0} -> {1}", record->TotalProgress,
                      record->TotalProgress + starCount);
  record->TotalProgress += starCount;
  StoreAndSend(record);
  RivetPassFlowTasks::RegisterProgress(starCount);
}
// The dialog opens by itself when the player has not seen it for many levels, has completed the normal steps, or has
// reached an extra one.
void RivetPassEventService::OnLevelEnd() {
  // Guarantees the pass and the record that are read below.
  if (!IsRunning()) return;
  const Record record = CurrentMeta();
  constexpr int levelsUntilShown[] = {30, 60, 60};
  // Also the index into the table. A player who last saw the dialog at level 100 gets it at 130,
  // the next time after 60 more levels, and never by this rule after three shows. A negative count
  // is read as 0.
  const size_t shown = size_t(std::max(record->AutoShownDialogCount, 0));
  const int steps = Data().NormalStepCount();
  const int now = Data().PlaceOf(record->TotalProgress).Step, seen = Data().PlaceOf(LastSeenProgress()).Step;
  using enum RivetPassFlowTasks::InfoReason;
  // One reason at most is registered, and the long absence wins. With 20 normal steps, going from
  // 19 seen to 20 completes the path; at step 22 the difference is 2, and the dialog opens if the
  // stored index is below 2.
  if (shown < std::size(levelsUntilShown) &&
      InventoryService::Instance().CurrentLevel() >= record->LastDialogSeenLevel + levelsUntilShown[shown])
    RivetPassFlowTasks::RegisterInfo(LongUnseen);
  else if (seen < steps && now >= steps)
    RivetPassFlowTasks::RegisterInfo(PathCompleted);
  else if (now - steps > record->LastSeenTargetExtraRewardIndex)
    RivetPassFlowTasks::RegisterInfo(ExtraRewardReached);
}
}  // namespace game
