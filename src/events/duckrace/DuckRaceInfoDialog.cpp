/*
 * Shows the race in one of two modes, which Initialize picks: the running race with timer, chest
 * and play button, or the result with a button that claims it. A coroutine asks the race service
 * once a second, moves the drills and the chest, and stores what was shown, so that the next
 * opening starts from there. When the race turns out to be won, the running view closes and hands
 * over to DuckRaceDialogs. A claim closes the dialog on whatever answer comes, and leads to the
 * prize, to DiviVoriFailDialog or to a message.
 */
#include "events/duckrace/DuckRaceInfoDialog.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/duckrace/DuckRaceDialogs.h"
#include "events/duckrace/DuckRaceDrill.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "events/duckrace/DuckRaceLastSeen.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/rewards/EventStageChestReward.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(DuckRaceInfoDialog);
COMPONENT(DiviVoriFailDialog);

static DuckRaceEventService& Race() {
  return DuckRaceEventService::Instance();
}

// Needs a current race record, since CurrentMeta is dereferenced here and in ShowRace without a
// check.
void DuckRaceInfoDialog::Initialize(bool isResult) {
  _isResult = isResult;
  _stageText->SetText(FastLocalize::Get("stage_number", Race().CurrentMeta()->Stage + 1));
  for (const auto& part : {&_closeButton->Object(), &_infoButton->Object(), &_timer->Object(), &_levelText->Object(),
                           &_chestReward->Object()})
    part->SetActive(!isResult);
  _resultText->Object().SetActive(isResult);
  isResult ? ShowResult() : ShowRace();
  ShowDrills();
  _isFollowing = true;
  Start(Follow());
}
// Goes on following the race after another dialog, such as the lesson, has covered this one.
void DuckRaceInfoDialog::Enabled() {
  if (_isFollowing) Start(Follow());
}
void DuckRaceInfoDialog::ShowRace() {
  const int start = Race().CurrentMeta()->StartLevel;
  // With a start level of 40 and 10 steps this reads 40–50: the second number is the sum, not the
  // last level to be won.
  _levelText->SetText(fmt::format("{} {}–{}", FastLocalize::Get("level"), start, start + Race().MaxStep()));
  _timer->Initialize([] { return Race().RemainingTime(); }, {});
  _chestReward->Initialize(Race().CurrentStageRewards(), Direction::Up);
  _closeButton->AssignAction({this, [this] { Close(); }});
  _infoButton->AssignAction({this, [] { StepTutorialUtils::ShowEventTutorial(EventType::DuckRace); }});
  _bottomButton->SetText(FastLocalize::Get("play"));
  _bottomButton->AssignAction({this, [this] {
    Close();
    MainSceneUI::Instance().HomePage().PlayButton().ShowPrelevelDialog();
  }});
}
void DuckRaceInfoDialog::ShowResult() {
  const bool isWon = Race().DidPlayerWin();
  AudioService::Instance().Play(isWon ? AudioTag::Congratulations_Open : AudioTag::Event_Lost);
  _resultText->SetText(FastLocalize::Get(isWon ? "you_have_won" : "take_the_lead"));
  _bottomButton->SetText(FastLocalize::Get(isWon ? "claim" : "continue"));
  _bottomButton->AssignAction({this, [this] { Claim(); }});
}
bool DuckRaceInfoDialog::CloseByBackButton() {
  // The result has no close button either, so its bottom button is the way out, and that one
  // claims.
  return !_isResult && DialogBase::CloseByBackButton();
}

// Sets the drills to the depths of the last visit, not to the present ones. The difference is what
// MoveDrills then animates.
void DuckRaceInfoDialog::ShowDrills() {
  const auto seen = DuckRaceLastSeen::Progress();
  const auto& opponents = Race().Opponents().All();
  _drills[0]->InitializeForPlayer(seen[0], Race().MaxStep());
  for (size_t i = 1; i < _drills.size(); ++i) {
    // Drill 0 is the player's, so drill i belongs to opponent i - 1. With two opponents, drills 1
    // and 2 are shown and the rest hidden.
    _drills[i]->Object().SetActive(i <= opponents.size());
    if (i <= opponents.size()) _drills[i]->InitializeForOpponent(opponents[i - 1], seen[i], Race().MaxStep());
  }
  // The stored place may be beyond the drills that the dialog has, hence the clamp.
  const int first = std::clamp(DuckRaceLastSeen::FirstPlace(), 0, int(_drills.size()) - 1);
  Vec3 chest = _chestReward->Object().Position();
  chest.x = _drills[size_t(first)]->Object().Position().x;
  _chestReward->Object().SetPosition(chest);
}
// The drills begin where the player saw them last, and follow the race from there.
Routine DuckRaceInfoDialog::Follow() {
  co_await Seconds(0.35);
  MoveDrills();
  // A result skips the loop: its drills move once, and nothing is polled.
  while (!_isResult) {
    co_await Seconds(1);
    // While another dialog lies on top, a won race is left alone. The next round, a second later,
    // looks again.
    const bool isOnTop = DialogService::Instance().CurrentDialog() == this;
    if (Race().GetState() == DuckRaceServiceState::Playing) {
      MoveDrills();
    } else if (isOnTop && Race().GetState() == DuckRaceServiceState::WaitingForClaim) {
      Close();
      DuckRaceDialogs::ShowRace();
      co_return;
    }
  }
}
void DuckRaceInfoDialog::MoveDrills() {
  const auto meta = Race().CurrentMeta();
  // The record can disappear while the dialog is open, for instance when the server says that the
  // race is gone.
  if (!meta) return;
  std::vector<int> depths{meta->Progress};
  for (const RaceOpponent& opponent : Race().Opponents().All())
    depths.push_back(Race().Opponents().ProgressOf(opponent, *meta));
  depths.resize(std::min(depths.size(), _drills.size()));
  for (size_t i = 0; i < depths.size(); ++i)
    _drills[i]->MoveDrill(depths[i], i == 0 ? 0 : Random::Instance().Float(0.1f, 0.275f), i == 0);
  if (_isResult) return;
  // Opponents are capped at Most, so the depths fit into the array. Places without a racer stay 0.
  DuckRaceLastSeen::Depths seen{};
  std::ranges::copy(depths, seen.begin());
  // Runs every second, so the preferences are written only when a depth has changed.
  if (seen != DuckRaceLastSeen::Progress()) DuckRaceLastSeen::SetProgress(seen);
  PlaceChest(depths);
}
// The chest stays with the racer who has it for as long as nobody is deeper.
void DuckRaceInfoDialog::PlaceChest(const std::vector<int>& depths) {
  // With depths 3, 5, 5 the leaders are 1 and 2. A chest at 2 stays there, while a chest at 0 goes
  // to one of the two at random, and the choice is stored so that it holds in the next round.
  const int deepest = std::ranges::max(depths);
  std::vector<int> leaders;
  for (size_t i = 0; i < depths.size(); ++i)
    if (depths[i] == deepest) leaders.push_back(int(i));
  int first = DuckRaceLastSeen::FirstPlace();
  if (std::ranges::find(leaders, first) == leaders.end()) {
    first = leaders[size_t(Random::Instance().Int(0, int(leaders.size())))];
    DuckRaceLastSeen::SetFirstPlace(first);
  }
  const float x = _drills[size_t(first)]->Object().Position().x;
  // A chest in mid-jump is not sent off again, or its height in the air would be taken for the
  // ground below. A later round catches up.
  if (_chestMove.IsActive() || std::abs(_chestReward->Object().Position().x - x) < 0.01f) return;
  constexpr float height = 0.7f, half = 0.25f;
  SceneObject& chest = _chestReward->Object();
  const float ground = chest.LocalPosition().y;
  // The chest moves sideways for 0.5 seconds, rising during the first 0.25 and falling during the
  // rest.
  _chestMove = Sequence::Create(this)
                   .Append(Tween::MoveTo(chest, Axis::X, x, 2 * half).SetEase(Ease::InOutQuad))
                   .Insert(0, Tween::MoveLocalTo(chest, Axis::Y, ground + height, half).SetEase(Ease::OutQuad))
                   .Insert(half, Tween::MoveLocalTo(chest, Axis::Y, ground, half).SetEase(Ease::InQuad));
}

void DuckRaceInfoDialog::Claim() {
  // Asked before the claim is sent, because an agreed claim ends the very race that the question
  // is about.
  const bool isWon = Race().DidPlayerWin();
  SetInteractionsActive(false);
  _bottomButton->ShowLoading(true);
  Race().SendClaim({this, [this, isWon](bool isAgreed) {
    Close();
    if (!isAgreed) {
      LogManager::LogError(LogTag::DuckRace, "Couldn't claim Duck Race!");
      Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("try_again_message"));
    } else if (isWon) {
      DuckRaceDialogs::ShowPrize();
    } else {
      DialogService::Instance().OpenDialog<DiviVoriFailDialog>("Dialogs/DuckRace/DiviVoriFailDialog");
    }
  }});
}

void DiviVoriFailDialog::Initialize() {
  constexpr float deafSeconds = 0.5f;  // so that nobody closes it unread
  // The touch button has no action until this runs.
  const Callback<> listen{this, [this] { _touchButton->AssignAction({this, [this] { Close(); }}); }};
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, WaitAndInvoke(listen, deafSeconds));
}
}  // namespace game
