/*
 * Fills the dialog of the running race with its stage, its timer and one row for each member of
 * the standings. Ranks and stars are read once, when the rows are built, and do not change while
 * the dialog is open; only the timer goes on. When the time is up, the dialog closes itself and
 * hands over to whichever dialog fits the new state.
 */
#include "events/ririduda/RiriDudaInfoDialog.h"

#include <AudioTags.h>

#include "engine/audio/AudioSource.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "events/ririduda/RiriDudaDialogs.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/RecolorController.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/leaderboard/LeaderboardEntryViews.h"
#include "mainscene/rewards/EventStageChestReward.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileView.h"
#include "social/reports/ReportableText.h"
#include "system/AudioService.h"
#include "ui/GoldenTextHelper.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"
#include "ui/tooltips/GenericTooltipDisplay.h"

namespace game {
COMPONENT(RiriDudaMemberEntry);
COMPONENT(RiriDudaInfoDialog);

void RiriDudaMemberEntry::Initialize(const RaceMember& member) {
  constexpr int pictureOrder = 5;
  const auto& race = RiriDudaEventService::Instance();
  _rank->Show(member.Rank, false);
  ProfileAssetProvider::Instance()
      .GetProfileViewWithBadge(member.Profile, *_profileViewContainer)
      .SetSortingData({SortingLayer::Dialog, pictureOrder});
  _nicknameText->SetText(member.Nickname);
  GoldenTextHelper::HandleShiny(*_nicknameText, member.HasPremiumPass);
  _teamNameText->SetText(member.TeamName);
  // Without a team the line below the name is empty, so the name moves down towards it.
  if (member.TeamName.empty()) _nicknameText->Object().SetLocalPosition({0, -0.3f, 0});
  _progressText->SetText(std::to_string(member.Score));
  constexpr Vec2 roomWithoutChest{1, 0};
  // Only the leader's row shows a chest. The others give its room to both texts: a frame 4 units
  // wide becomes 5.
  if (member.Rank > 1)
    for (const auto& text : {_nicknameText, _teamNameText}) {
      auto& frame = *text->Object().Get<RectFrame>();
      frame.SetSize(frame.Size() + roomWithoutChest);
    }

  _chest->Object().SetActive(member.Rank == 1);
  _chest->Object().Get<RecolorController>()->ApplyColor(race.CurrentVisualStage());
  // Rewards go by the real stage, the colour by the visual one. Stages after the third share its
  // colour but can have rewards of their own.
  _chest->Initialize(race.CurrentEventData()->Rewards(race.CurrentStage()), Direction::Up);

  // The id is copied, because `member` belongs to a list that is gone by the time the player
  // reports someone.
  const auto identifier = [id = member.Id] { return ReportableContentIdentifier::OfRiriDudaBot(id); };
  // The player's own name and team cannot be reported, and an empty team name gets no report
  // either.
  if (!member.IsPlayer) ReportableText::Make(*_nicknameText, {.GetIdentifier = identifier});
  if (!member.IsPlayer && !member.TeamName.empty())
    ReportableText::Make(*_teamNameText,
                         {.ReportType = UserGeneratedContentReportType::TeamName, .GetIdentifier = identifier});
}
EventStageChestReward& RiriDudaMemberEntry::Chest() const {
  return *_chest;
}

ActionButton& RiriDudaInfoDialog::CloseButton() const {
  return *_closeButton;
}
ButtonWithLoadingView& RiriDudaInfoDialog::ContinueButton() const {
  return *_continueButton;
}

void RiriDudaInfoDialog::Initialize() {
  ShowRace();
  _closeButton->AssignAction({this, [this] { Close(); }});
  _continueButton->SetText(FastLocalize::Get("play"));
  _continueButton->AssignAction({this, [this] {
    // This dialog closes first, so that the next one does not open above it.
    Close();
    MainSceneUI::Instance().HomePage().PlayButton().ShowPrelevelDialog();
  }});
  AudioService::Instance().PlayExternal(*_audioSource, AudioTag::Star_Race_Idle, true);
  // Until now the audio source had no sound to resume, so Enabled must leave it alone if it runs
  // earlier.
  _isHeard = true;
}
// Another dialog was above this one and has silenced it.
void RiriDudaInfoDialog::Enabled() {
  if (_isHeard) AudioService::Instance().PlayExternal(*_audioSource);
}

void RiriDudaInfoDialog::ShowRace() {
  const auto& race = RiriDudaEventService::Instance();
  _infoButton->AssignAction({this, [] { StepTutorialUtils::ShowEventTutorial(EventType::RiriDuda); }});
  _recolorController->ApplyColor(race.CurrentVisualStage());
  // Counts from 1 and ends at 3: stage index 4 has the visual stage 2 and is shown as stage 3.
  _stageText->SetText(FastLocalize::Get("stage_number", race.CurrentVisualStage() + 1));
  _eventTimer->Initialize([] { return RiriDudaEventService::Instance().StageRemainingTime(); },
                          {this, [this] { OnTimeIsUp(); }});
  ShowMembers();
}
void RiriDudaInfoDialog::ShowMembers() {
  const auto& race = RiriDudaEventService::Instance();
  const auto members = race.Standings();
  const auto meta = race.CurrentMeta();
  const bool isOver = race.StageRemainingTime() <= 0;
  // The chest is explained only while the stage runs, on its first try, and before the dialog was
  // marked as seen. OnInfoDialogShown sets that mark, so the rows have to be built before it is
  // called, or the tooltip never opens.
  const bool isExplained = isOver || !meta || meta->HasSeenInfoDialogForStage || meta->TryCountForStage > 1;
  const float count = float(members.size());
  constexpr float height = 7.1f, mostBetween = 1.75f;
  // Five rows share the height and stand 1.42 apart. Three would get 2.37, which is cut to 1.75.
  // With no members the loop below does not run, so the distance does not matter.
  const float between = std::min(height / count, mostBetween);
  for (const RaceMember& member : members) {
    auto& entry = Instantiate<RiriDudaMemberEntry>(
        member.IsPlayer ? "Dialogs/RiriDuda/RiriDudaPlayerEntry" : "Dialogs/RiriDuda/RiriDudaMemberEntry",
        _opponentEntries.Get());
    // Centres the rows around 0. With five of them the first stands at 2 x 1.42 = 2.84, the third
    // at 0 and the last at -2.84. The index comes from the address within the vector, so `member`
    // must stay a reference.
    entry.Object().SetLocalPosition({0, between * ((count + 1) / 2 - float(&member - members.data()) - 1), 0});
    entry.Initialize(member);
    if (&member != &members.front() || isExplained) continue;
    const Callback<> explainChest{
        &entry, [&entry] { entry.Chest().ShowTooltip(GenericTooltipDisplay::AutomaticOpeningTooltipAppearDuration); }};
    // The delay runs in the scope of the main scene, which can outlast this dialog, so the
    // callback is bound to the entry that it uses.
    ScopeManager::Instance().CreateTask(
        ServiceScopeType::MainSceneScope,
        WaitAndInvoke(explainChest, GenericTooltipDisplay::AutomaticOpeningTooltipAppearDelay));
  }
}
// If the player is looking at the race when its time is up, he sees at once who has won.
void RiriDudaInfoDialog::OnTimeIsUp() {
  // Under another dialog this one stays open, and nothing is shown.
  if (DialogService::Instance().CurrentDialog() != this) return;
  Close();
  // A stage whose time is up still counts as joined until it is finished. If an answer has
  // finished it in the meantime, there is no result left to show.
  if (RiriDudaEventService::Instance().DidUserJoinStage()) RiriDudaDialogs::ShowCurrent();
}
}  // namespace game
