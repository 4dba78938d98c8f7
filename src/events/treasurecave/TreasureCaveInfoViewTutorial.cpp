#include "events/treasurecave/TreasureCaveInfoViewTutorial.h"

#include "events/treasurecave/TreasureCaveInfoView.h"
#include "events/treasurecave/TreasureCavePath.h"

namespace game {
Routine TreasureCaveInfoViewTutorial::Start() {
  Darken(_view->Object());
  const auto& steps = _view->Path().Steps();
  std::vector<Ref<SceneObject>> crates;
  for (size_t i = 1; i + 1 < steps.size(); ++i) crates.push_back(&steps[i]->Object());
  const Vec3 shore = steps.front()->Object().Position(), prize = _view->GrandPrize().Position();
  co_await Explain({&steps.front()->Object()}, "treasure_cave_tutorial_1", shore + Vec3(0, 3.6f, 0), {7.6f, 2.2f},
                   Direction::Up);
  co_await Explain(crates, "treasure_cave_path_crates", shore + Vec3(0, 0.4f, 0), {8, 2.2f}, Direction::Down);
  co_await Explain({&steps.back()->Object(), &_view->GrandPrize()}, "treasure_cave_path_treasure",
                   prize - Vec3(0, 2.5f, 0), {8, 2.2f}, Direction::Down);
  Destroy();
}
}  // namespace game
