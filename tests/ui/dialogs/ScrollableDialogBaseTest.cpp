#include "ui/dialogs/ScrollableDialogBase.h"

#include <gmock/gmock.h>

#include "engine/scene/ComponentClass.h"
#include "system/CameraService.h"
#include "tests/support/Finger.h"
#include "tests/support/HeadlessGame.h"

namespace game {
using enum TouchPhase;
using testing::ElementsAre;
using testing::Pair;

namespace {
struct FivePages final : ScrollableDialogBase {
  void Initialize() { ScrollableDialogBase::Initialize(4); }
  int ViewCount() const override { return 5; }
  void SetViewData(SceneObject& view, int index) override { view.SetName(std::to_string(index)); }
};
COMPONENT(FivePages);

struct PagesTest : testing::Test {
  PagesTest() {
    DialogService::Instance().OpenDialog<FivePages>("Pages");
    Game.Run(1);
    Changed = Dialog().OnViewChanged.Subscribe(
        {&Dialog(), [this](int now, int before) { Changes.push_back({now, before}); }});
  }
  static FivePages& Dialog() { return *HeadlessGame::TopDialog<FivePages>(); }
  // The name of the page in the middle of the screen.
  std::string Middle() const {
    for (const auto& page : Dialog().Object().Find("Area/Strip")->Children())
      if (std::abs(page->Position().x) < 0.01f) return page->Name();
    return "none";
  }

  HeadlessGame Game{{.Level = 2, .Files = {{"Protoforms/Pages.json", R"({"name": "Pages", "use": "Kit/Swipeable",
    "sorting": "Dialog", "components": {"FivePages": {"RelativeContainer": "Area/Strip",
      "ScrollableDialogViewProtoform": "Page", "LeftButton": "Left", "RightButton": "Right", "IndexText": "Index/Text",
      "ScrollableDialogArea": "Area", "ScrollableDialogAreaContainer": "Area/Strip"}},
    "children": [{"name": "Page", "active": false, "size": [8, 9]}]})"}}}};
  const Finger Touch{Game};
  std::vector<std::pair<int, int>> Changes;
  Subscription Changed;
};

TEST_F(PagesTest, ArrowsAndSwipesGoRoundThePages) {
  EXPECT_EQ(HeadlessGame::TextInDialog("Index/Text"), "5/5");
  EXPECT_EQ(Middle(), "4");
  Game.TapInDialog("Right");
  Game.Run(0.6);
  EXPECT_EQ(HeadlessGame::TextInDialog("Index/Text"), "1/5");
  EXPECT_EQ(Middle(), "0");
  Touch.Fling({0, 2}, {0.5f, 0}, 4);
  Game.Run(0.6);
  EXPECT_EQ(Middle(), "4") << "a quick finger needs no long way";
  Touch.Drag({0, 2}, {0.1f, 0}, 20);
  EXPECT_EQ(Middle(), "none") << "the page is under the finger";
  Touch(Ended, {2, 2});
  Game.Run(0.6);
  EXPECT_EQ(Middle(), "4") << "a slow one does";
  EXPECT_THAT(Changes, ElementsAre(Pair(0, 4), Pair(4, 0)));
}
}  // namespace
}  // namespace game
