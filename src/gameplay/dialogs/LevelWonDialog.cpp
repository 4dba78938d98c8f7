#include "gameplay/dialogs/LevelWonDialog.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "events/treasurecave/TreasureCaveDialogs.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texteffects/TeleTypeTextAnimation.h"
#include "foundation/texts/FastLocalize.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/timer/GameTimerService.h"
#include "levels/data/LevelDataService.h"
#include "levels/dialogs/DialogSlots.h"
#include "levels/dialogs/EventBottomDialogService.h"
#include "levels/packs/PackJourneyService.h"
#include "levels/session/LevelDifficultyRewardService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/home/LevelWonAnimationFlowTask.h"
#include "mainscene/tutorials/TeamTutorialDialog.h"
#include "mainscene/tutorials/TeamTutorialFlowTask.h"
#include "player/InventoryService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/system/ReviewUtils.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(LevelWonDialog);
COMPONENT(LevelWonStarController);
OPERATION(LevelWonStarController, PlayAudio);

namespace {
constexpr const char* ResultTerms[] = {"good", "great", "excellent", "perfect"};  // by stars
constexpr float ParticleScales[] = {1, 0.625f, 0.712f, 0.875f};
constexpr float BackdropAlpha = 0.8666667f;
constexpr float WinStreakHeight = 1.3f;

void SetTexts(const std::vector<Ref<TextRenderer>>& texts, const std::string& value) {
  for (const auto& text : texts) text->SetText(value);
}
void MoveDown(SceneObject& object, float distance) {
  object.SetLocalPosition(object.LocalPosition() - Vec3(0, distance, 0));
}
}  // namespace

void LevelWonDialog::Initialize(int starCount, Callback<> onClose) {
  _onClose = std::move(onClose);
  const size_t stars = starCount >= 1 && starCount <= 3 ? size_t(starCount) : 0;
  SetTexts(_resultTextArray, FastLocalize::Get(ResultTerms[stars]));
  SetTexts(_remainingTimeTextArray, GameTimerService::Instance().GetRemainingTimeText());
  for (size_t i = 0; i < _stars.size(); ++i) _stars[i]->SetActive(i < stars);
  for (const auto& particles : _particles) particles->SetLocalScale(ParticleScales[stars]);
  EventBottomDialogService::Instance().RegisterDialog(*this, TryShowWinStreak() ? 6 : 5.5f);
  _continueButton->AssignAction({this, [this] { Continue(); }});
}

bool LevelWonDialog::TryShowWinStreak() {
  for (const WinStreakBar& bar : Listed<WinStreakBar>::All())
    if (const char* path = bar.Template()) {
      Instantiate(path, _winStreakPlace.Get());
      // The card grows downwards.
      _card->SetSize(_card->Size() + Vec2(0, WinStreakHeight));
      MoveDown(_card->Object(), WinStreakHeight / 2);
      MoveDown(_continueButton->Object(), WinStreakHeight);
      return true;
    }
  return false;
}

void LevelWonDialog::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay, {.Alpha = BackdropAlpha});
}

void LevelWonDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  _animator->Play("Star");
  const auto type = [this] {
    for (const auto& text : _teleTypeTextAnimations)
      _teleTypeTasks.push_back(ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope, text->Animate()));
  };
  _showAnimation.Kill();
  const auto complete = [this] { OnShowAnimationCompleted(); };
  _showAnimation =
      Sequence::Create(this).Interval(0.1f).Call({this, type}).Interval(0.25f).OnComplete({this, complete});
}

void LevelWonDialog::OnShowAnimationCompleted() {
  DialogBase::OnShowAnimationCompleted();
  EventBottomDialogService::Instance().TryPlayShowAnimation(0);
}

bool LevelWonDialog::CloseByBackButton() {
  Continue();
  return true;
}
// What the home screen shows of the won level.
void LevelWonDialog::RegisterFlowTasks() {
  const int coins =
      LevelDifficultyRewardService::Instance().GrantedCoins() + PackJourneyService::Instance().GrantedCoins();
  std::make_shared<LevelWonAnimationFlowTask>(GoalService::Instance().CollectedItems(), coins)->Register();
  if (ReviewUtils::ShouldShowRateUsDialog(InventoryService::Instance().CurrentLevel() - 1))
    DialogFlowTask::Register(MainSceneFlowTaskOrder::ReviewDialog, [] { ReviewUtils::ShowReviewDialog(); });
  if (TeamTutorialDialog::ShouldShow(InventoryService::Instance().CurrentLevel() - 1))
    std::make_shared<TeamTutorialFlowTask>()->Register();
}
void LevelWonDialog::Continue() {
  RegisterFlowTasks();
  Close();
  if (TreasureCaveEventService::Instance().ShouldShowInfoDialogAfterProgress())
    TreasureCaveDialogs::ShowInfoDialogAfterProgress([] { OpenNextScene(); });
  else
    OpenNextScene();
}
// The second level follows the first one at once.
void LevelWonDialog::OpenNextScene() {
  const bool isSecondNext = InventoryService::Instance().CurrentLevel() == 2;
  if (isSecondNext && LevelDataService::Instance().LoadCurrentLevel())
    Scenes::Instance().OpenGameplayScene();
  else
    Scenes::Instance().OpenMainScene();
}

void LevelWonDialog::Destroyed() {
  DialogBase::Destroyed();
  _onClose();
  for (Task& task : _teleTypeTasks) task.Destroy();
}

void LevelWonStarController::PlayAudio(int index) {
  if (!_stars.at(size_t(index))->IsActive()) return;
  AudioService::Instance().Play(AudioTag::UI_Level_Win_Stars);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
}
}  // namespace game
