// Fills the page Dialogs/Merge/Items: ./play --headless --show Dialogs/Merge/Items shows all items of an event, open,
// half open and closed.
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/board/MergeItem.h"

namespace game {
namespace {
class MergeItemExamples final : public Component {
 public:
  void Started() override {
    constexpr float cell = 1.35f;
    const auto look = MergeLook::Read(_look);
    Assert(bool(look), "there is no look at " + _look);
    int row = 0;
    for (const auto& [id, item] : look->Items) {
      for (const BoxStage box : {BoxStage::Open, BoxStage::HalfOpen, BoxStage::Closed}) {
        auto& view = Instantiate<MergeItem>("Dialogs/Merge/MergeItem", &Object());
        view.Initialize({std::stoi(id), box}, item);
        view.Object().SetLocalPosition({cell * float(row % 2 * 4 + int(box)), -cell * float(row / 2), 0});
      }
      ++row;
    }
  }

 private:
  std::string _look;  // the path of an event's MergeLook
  FIELDS(Component, _look)
};
COMPONENT(MergeItemExamples);
}  // namespace
}  // namespace game
