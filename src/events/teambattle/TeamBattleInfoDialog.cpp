#include "events/teambattle/TeamBattleInfoDialog.h"

#include <teamData.pb.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/rewards/PersonalRoadLesson.h"
#include "events/teambattle/TeamBattleEventService.h"
#include "events/teambattle/TeamBattleFlow.h"
#include "foundation/data/TeamData.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/FillBar.h"
#include "protocol/Messages.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamBadgeView.h"
#include "system/ResourcesService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/TabButton.h"

namespace game {
COMPONENT(TeamBattleInfoDialog);

static TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}

namespace {
// Says what the battle is about, and then what the player's own road is for.
class TeamBattleLesson final : public PersonalRoadLesson {
 public:
  TeamBattleLesson(SceneObject& battle, SceneObject& road, std::function<bool()> isOpened)
      : PersonalRoadLesson(road, "team_battle_tutorial_2", std::move(isOpened)), _battle(&battle) {}
  Routine Start() override {
    SetTouchesOff(true);
    co_await Seconds(0.5);
    SetTouchesOff(false);
    if (!_battle) co_return;
    Darken(*_battle);
    co_await Explain({_battle}, "team_battle_tutorial_1", _battle->Position() - Vec3(0, 3.4f, 0), {8, 2.2f},
                     Direction::Down);
    Destroy();
    if (Battle().Road()) co_await PersonalRoadLesson::Start();
  }

 private:
  const Ref<SceneObject> _battle;
};
}  // namespace

TeamBattleInfoDialog::TeamBattleInfoDialog() = default;
TeamBattleInfoDialog::~TeamBattleInfoDialog() = default;

void TeamBattleInfoDialog::Initialize(bool isFromChat) {
  _isFromChat = isFromChat;
  _closeButton->AssignAction({this, [this] { Close(); }});
  RoadButton().AssignAction({this, [this] {
    TeamBattleFlow::OpenRoad(_lesson && !_isRoadOpened);
    _isRoadOpened = true;
  }});
  if (const pb::TeamData* team = SocialService::Instance().Team()) {
    const int badge = team->teammetadata().badgeid();
    _badge->SetBadge(badge);
    _plate->SetColour(ResourcesService::GetTeamBadgeColorDictionary()->GetBadgeColor(badge));
  }
  _isFirstTime = !Battle().HasSeenInfoDialog();
  ShowStandings();
  if (Battle().IsLessonDue()) {
    _lesson = std::make_unique<TeamBattleLesson>(_badge->Object(), Road(), [this] { return _isRoadOpened; });
    Start(Teach());
    Battle().OnLessonShown();
  }
  Battle().TryClaimSteps({}, {});  // the rewards are shown when the dialog closes
  Battle().OnInfoDialogShown();
}
void TeamBattleInfoDialog::OnStandingsReceived() {
  if (_isFirstTime && !_lesson) Teams().ExplainRewards();
}
// Another dialog has hidden this one, which has ended its lesson.
void TeamBattleInfoDialog::Enabled() {
  _lesson.reset();
}
Routine TeamBattleInfoDialog::Teach() {
  co_await _lesson->StartInDialog();
  _lesson.reset();
  // The lesson has led to the player's own rewards.
  co_await Until([this] { return DialogService::Instance().CurrentDialog() == this; });
  Teams().ExplainRewards();
}
void TeamBattleInfoDialog::Close(bool animate) {
  TeamBattleStandingsDialog::Close(animate);
  if (_isFromChat && !Battle().HasUnseenPrizes())
    return MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, false);
  TeamBattleFlow::Instance().ShowPaid();
}
}  // namespace game
