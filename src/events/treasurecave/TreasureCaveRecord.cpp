/*
 * Writes one cave event's row in place and leaves saving it to the caller. TakeOver brings in the
 * server's progress after limiting the step, the end time and the opponent counts, while
 * BeginChallenge resets the progress and simulates new counts. Both fill OpponentData, which
 * BlockWhenChanged later compares with the length of the path.
 */
#include "events/treasurecave/TreasureCaveRecord.h"

#include <TreasureCave/treasureCaveInfoMeta.pb.h>

#include <algorithm>

#include "database/dao/events/TreasureCaveMetaDao.h"
#include "events/treasurecave/TreasureCaveBots.h"
#include "foundation/logging/LogManager.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/profile/ProfileService.h"

namespace game {
// No opponent of this try gets the player's avatar.
static void RememberAvatar(TreasureCaveMetaEntity& meta) {
  meta.AvatarIdWhenEventStarted = ProfileService::Instance().PlayerProfileViewModel().AvatarId;
}

void TreasureCaveRecord::TakeOver(TreasureCaveMetaEntity& meta, const pb::TreasureCaveInfoMeta& info,
                                  const TreasureCaveData& event) {
  constexpr int64_t latestTime = 1'000'000'000'000;  // far away, and still good for sums
  meta.SegmentIndex = info.segment();
  meta.TryCount = info.trycount();
  meta.ChallengeEndTime = std::clamp<int64_t>(info.challengeendtime(), 0, latestTime);
  // The prize is paid only once, whatever the server has heard of it.
  meta.IsEventWon = meta.IsEventWon || info.iseventwon();
  // Needs the merged IsEventWon from the line above: a win that only this device knows of also
  // ends the challenge.
  meta.IsOnChallenge = info.isonchallenge() && !meta.IsEventWon;
  // If the server's step and streak contradict each other, the streak is lost.
  meta.CurrentStep = std::clamp(info.currentstep(), 0, event.TotalStepCount());
  // Compared with the clamped step: on a path of 7, a server step and streak of 9 give step 7 and
  // streak -1.
  meta.LevelWinStreak = info.levelwinstreak() == meta.CurrentStep ? meta.CurrentStep : -1;
  meta.OpponentData.reset();
  for (const int count : info.opponentdata().opponentcountperstep()) {
    // Created at the first count, so a record without counts leaves it empty, and BlockWhenChanged
    // lets that pass.
    if (!meta.OpponentData) meta.OpponentData.emplace();
    meta.OpponentData->add_opponentcountperstep(std::clamp(count, 0, TreasureCaveBots::InitialBotCount));
  }
  meta.IsWaitingForTutorial = meta.IsWaitingForFingerTutorial = info.iswaitingfortutorial();
  meta.IsJoinDialogSeen = meta.IsEventBlocked = false;
  meta.JoinPopupForceShowCounter = meta.JoinPopupShownCounter = 0;
  if (meta.AvatarIdWhenEventStarted == 0) RememberAvatar(meta);
}

void TreasureCaveRecord::BeginChallenge(TreasureCaveMetaEntity& meta, const TreasureCaveData& event) {
  // The seed uses TryCount, so a new try must be counted in the row before this call.
  const int seed = TreasureCaveBots::CreateSeed(meta.Id, meta.TryCount, UserService::Instance().UserId());
  meta.OpponentData.emplace();
  for (const int count :
       TreasureCaveBots::SimulateEvent(seed, event, event.GetSegmentData(meta.SegmentIndex).WinnersCountWeight,
                                       InventoryService::Instance().CurrentLevel()))
    meta.OpponentData->add_opponentcountperstep(count);
  meta.LevelWinStreak = meta.CurrentStep = 0;
  // Replaces the avatar of an earlier try, whereas TakeOver only fills in a missing one.
  RememberAvatar(meta);
}

void TreasureCaveRecord::BlockWhenChanged(TreasureCaveMetaEntity& meta, const TreasureCaveData& event) {
  if (!meta.OpponentData || meta.OpponentData->opponentcountperstep_size() == event.TotalStepCount()) return;
  LogManager::LogError(LogTag::TreasureCave, "Meta and event data is not sync. Resetting event...");
  meta.IsEventBlocked = true;
}
}  // namespace game
