/*
 * Writes JSON templates into a world, makes copies of them with Instantiate and checks the
 * components that result. A class takes part by listing its fields with FIELDS and registering
 * with COMPONENT; a template then names both, nests another template with "use" and changes that
 * copy with "set". Mistakes inside a template are reported and leave the default, whereas asking
 * for a template that is missing or cannot be parsed throws.
 */
#include <gmock/gmock.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/scene/Template.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
class Knob;  // announced only: a field's class must be known where its component is registered

// Not a component but a part of one: it shows that references are also resolved inside the entries
// of a list.
struct Step : Record {
  int Amount = 1;
  Ref<Knob> Target;
  FIELDS(Record, Amount, Target)
};
class Panel : public Component {
 public:
  std::string Title = "?";
  Ref<Knob> Close;
  OptionalRef<Knob> Help;
  std::vector<Step> Steps;
  // Templates call it Delay, without the underscore.
  float _delay = 0.5f;
  FIELDS(Component, Title, Close, Help, Steps, _delay)
};
class Knob : public Component {
 public:
  std::string Label;
  Colour Paint;
  FIELDS(Component, Label, Paint)
};
COMPONENT(Panel);
COMPONENT(Knob);

const char* const kitKnob = R"({"name": "Knob", "size": [2, 1], "components": {"Knob": {"Label": "kit"}}})";
const char* const kitRow =
    R"({"name": "Row", "children": [{"name": "A", "use": "Knob"}, {"name": "B", "use": "Knob"}]})";

TEST(Template, NestsAndPointsIntoTheCopy) {
  // A key in "set" is a path from the nested object, then a point and what to change:
  // "B/Knob.Label" is a field of the Knob on B, while "A.at" is the place of A itself. "Row/B" in
  // Close is a path from the panel.
  World world({{"Protoforms/Knob.json", kitKnob},
               {"Protoforms/Row.json", kitRow},
               {"Protoforms/Panel.json", R"({"name": "Panel", "at": [1, 2, 0], "components": {"Panel": {
                    "Title": "Pause", "Close": "Row/B", "Steps": [{"Amount": 3, "Target": "Row/A"}]}},
                  "children": [{"name": "Row", "use": "Row",
                    "set": {"B/Knob.Label": "shut", "A.at": [0, 7, 0], "A/Knob.Paint": "#FF000080"}}]})"}});
  Panel& panel = Instantiate<Panel>("Panel");
  EXPECT_EQ(panel.Title, "Pause");
  EXPECT_EQ(panel.Object().Position(), Vec3(1, 2, 0));
  EXPECT_EQ(panel.Close->Label, "shut");
  EXPECT_EQ(&panel.Close->Object(), panel.Object().Find("Row/B")) << "not the template's";
  ASSERT_EQ(panel.Steps.size(), 1u);
  EXPECT_EQ(&panel.Steps[0].Target->Object(), panel.Object().Find("Row/A"));
  EXPECT_EQ(panel.Steps[0].Target->Object().LocalPosition().y, 7);
  // The last two digits are the alpha: hexadecimal 80 is 128 of 255, about 0.502.
  EXPECT_NEAR(panel.Steps[0].Target->Paint.A, 0.5, 0.01);
  // Neither Row nor Panel gives a size, so this one comes through two levels of "use" from the
  // Knob template.
  EXPECT_EQ(panel.Close->Object().Get<RectFrame>()->Size(), Vec2(2, 1));
  EXPECT_EQ(Instantiate<Knob>("Knob").Label, "kit") << "what one user changes stays with him";
}

TEST(Template, OneThatIsEditedWhileTheGameRunsIsReadAgainForTheNextScene) {
  World world({{"Protoforms/Knob.json", kitKnob}});
  const auto file = world.Folder() / "content/Protoforms/Knob.json";
  EXPECT_EQ(Instantiate<Knob>("Knob").Label, "kit");
  WriteFile(file, R"({"name": "Knob", "components": {"Knob": {"Label": "new"}}})");
  // Both writes may fall into the same tick of the file clock, so the time is moved on to make the
  // change visible.
  std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now() + std::chrono::seconds(1));
  Resources::Instance().ReleaseUnused();
  EXPECT_EQ(Instantiate<Knob>("Knob").Label, "new");
}

TEST(Template, SetsTheOrderOfAllThatIsDrawn) {
  World world({{"Protoforms/Button.json", R"({"name": "Button", "components": {"SpriteRenderer": {"Order": 1}},
                  "children": [{"name": "Icon", "components": {"SpriteRenderer": {"Order": 2}}}]})"},
               {"Protoforms/Dialog.json", R"({"name": "Dialog", "sorting": "Dialog", "children": [
                  {"name": "Yes", "use": "Button", "order": 10}, {"name": "No", "use": "Button"}]})"}});
  std::string places;
  for (const auto* renderer : Instantiate("Dialog").GetAllInTree<SpriteRenderer>())
    places += fmt::format("{} {}, ", int(renderer->Layer()), renderer->Order());
  // The sorting of the dialog reaches each renderer below it as layer 4. The order 10 on Yes is
  // added throughout its tree, 1 + 10 = 11 and 2 + 10 = 12, while No keeps 1 and 2. The list
  // follows the tree and not the order of drawing.
  EXPECT_EQ(places, "4 11, 4 12, 4 1, 4 2, ");
}

TEST(Template, MistakesAreNamedAndKeepTheDefault) {
  struct Case {
    const char* Json;
    const char* Error;
  };
  for (const Case& c : {Case{R"({"components": {"Panel": {"Dealy": 1}}})", "Panel.Dealy: no such field"},
                        Case{R"({"components": {"Panel": {"Delay": "soon"}}})", "Panel.Delay: should be a number"},
                        Case{R"({"components": {"Panel": {"Close": "Row/C"}}})", "Panel.Close: no object at 'Row/C'"},
                        Case{R"({"components": {"Panle": {}}})", "Panle: no such component"},
                        Case{R"({"components": {"Panel": {}}, "use": "Missing"})", "no template Missing"},
                        Case{R"({"components": {"Panel": {}}, "set": {"Row/A/Knob.Label": "x"}})", "no such object"},
                        Case{R"({"components": {"Panel": {}}, "sacle": 2})", "sacle: no such property"},
                        Case{R"({"components": {"Panel": {}}, "children": [5]})", "children: should be an object"},
                        Case{R"({"components": {"Panel": 5}})", "Panel: should be an object, but is 5"},
                        Case{R"({"components": {"Panel": {}}, "name": 5})", "name: should be a text"}}) {
    World world({{"Protoforms/Broken.json", c.Json}});
    world.ExpectError(c.Error);
    const SceneObject& made = Instantiate("Broken");
    // A misspelt component leaves the object without a Panel; then the reported error is the whole
    // check.
    if (const auto* panel = made.Get<Panel>()) EXPECT_EQ(panel->_delay, 0.5f) << c.Json;
  }
  World world({{"Protoforms/Cut.json", R"({"name": )"},
               {"Protoforms/Panel.json", R"({"components": {"Panel": {}}})"},
               {"Protoforms/Egg.json", R"({"children": [{"use": "Hen"}]})"},
               {"Protoforms/Door.json", R"({"components": {"Panel": {"Close": "Lock"}},
                  "children": [{"name": "Lock", "use": "Lock"}]})"},
               {"Protoforms/Hen.json", R"({"use": "Egg"})"}});
  world.ExpectError("Protoforms/Cut.json: ");
  EXPECT_THROW(Instantiate("Cut"), std::runtime_error);
  EXPECT_THROW(Instantiate("Nothing"), std::runtime_error);
  // Egg reads Hen, which asks for Egg while that is still being read. The ring is cut there, so
  // two errors are reported and Egg is still made.
  world.ExpectError("Egg is a part of itself");
  world.ExpectError("Hen.json: no template Egg");
  Instantiate("Egg");
  world.ExpectError("Door.json: no template Lock");
  const Panel& door = Instantiate<Panel>("Door");
  // The object put in the place of the missing Lock gets a Knob, the class that Close asks for,
  // and a sprite.
  EXPECT_TRUE(door.Close) << "so that the door still opens";
  EXPECT_TRUE(door.Close->Object().Get<SpriteRenderer>()->Sprite()) << "and everybody sees what is wrong";
  // Help is empty as well, but an OptionalRef may be.
  EXPECT_THAT(Template::At("Panel").MissingReferences(), testing::ElementsAre(":Panel.Close"));
}
}  // namespace
