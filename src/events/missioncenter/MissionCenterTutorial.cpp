#include "events/missioncenter/MissionCenterTutorial.h"

#include "events/missioncenter/MissionCenterInfoDialog.h"

namespace game {
Routine MissionCenterTutorial::Start() {
  co_await Seconds(1);
  SceneObject &missions = _dialog->Missions(), &stages = _dialog->StageArea();
  Darken(_dialog->Object());
  co_await Explain({&missions}, "mission_center_tutorial_2", missions.Position() + Vec3(0, 4.6f, 0), {8.4f, 2.2f},
                   Direction::Up);
  co_await Explain({&stages}, "mission_center_tutorial_1", stages.Position() + Vec3(0, 3.2f, 0), {8.4f, 2.2f},
                   Direction::Up);
  Destroy();
}
}  // namespace game
