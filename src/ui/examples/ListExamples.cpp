// Fills the lists on the example pages of the kit, as ./play --headless --show Kit/Lists draws them.
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "engine/text/TextRenderer.h"
#include "system/CameraService.h"
#include "ui/CardViewBase.h"
#include "ui/SlicedProgressBar.h"
#include "ui/dialogs/ScrollableDialogBase.h"
#include "ui/scroll/GridScrollContent.h"
#include "ui/scroll/HorizontalDefaultScrollContent.h"
#include "ui/scroll/LabeledSnappingScrollContent.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
namespace {
// A row's data is its rank alone; the view works out the name and the score from it.
struct ExamplePlayer final : PoolableScrollEntryData {
  explicit ExamplePlayer(int rank) : Rank(rank) {}
  int Rank;
};
class ExampleRow final : public PoolableScrollEntryView<ExamplePlayer> {
 public:
  // Sets all three texts, so nothing of a player shown before can remain.
  void Initialize(const std::shared_ptr<ExamplePlayer>& player) override {
    _rank->SetText(std::to_string(player->Rank));
    // Gives names that look random but stay the same for a rank: rank 1 becomes 7919, and rank 2
    // becomes 15838 % 10000 = 5838.
    _name->SetText("Player " + std::to_string(player->Rank * 7919 % 10000));
    // Falls by one with each rank, from 4999 for rank 1 to 4000 for rank 1000, so the scores agree
    // with the order of the rows.
    _score->SetText(std::to_string(5000 - player->Rank));
  }

 private:
  Ref<TextRenderer> _rank, _name, _score;
  FIELDS(PoolableScrollEntryView, _rank, _name, _score)
};
COMPONENT(ExampleRow);

// A thousand players. One of them, whose row has another colour, is pinned while he is further down.
class ListExample final : public Component {
 public:
  void Started() override {
    // `own` is an index counted from 0, so the pinned player has rank 25.
    constexpr int count = 1000, own = 24;
    auto& row = *Template::At("Kit/Examples/Row").Root->Get<ExampleRow>();
    auto& ownRow = *Template::At("Kit/Examples/OwnRow").Root->Get<ExampleRow>();
    for (int i = 0; i < count; ++i) _rows->AddChild(i == own ? ownRow : row, std::make_shared<ExamplePlayer>(i + 1));
    // The pinned row is a separate copy and not an entry of the list, so it is filled by hand,
    // with the same rank as the entry at index 24.
    ExampleRow& copy = Instantiate<ExampleRow>("Kit/Examples/PinnedRow", &Object());
    copy.Initialize(std::make_shared<ExamplePlayer>(own + 1));
    _rows->SetBottomEntry(copy.Frame(), own);
    // Comes last, when the content has all its rows.
    _rows->GetScrollableArea()->ScrollContentToStart();
  }

 private:
  Ref<LabeledSnappingScrollContent> _rows;
  FIELDS(Component, _rows)
};
COMPONENT(ListExample);

// Four things in a row, below a heading that has a row for itself.
class GridExample final : public Component {
 public:
  void Started() override {
    _grid->AddChild("heading", _heading.Get(), {.WidthPercentage = 100});
    // A group without a frame of its own. It is added before the things, because they name it as
    // the place they belong to.
    _grid->AddChild("things", nullptr,
                    {.WidthPercentage = 100, .HorizontalAlignment = HorizontalAlignment::AlignToStart});
    for (int i = 0; i < 22; ++i) {
      RectFrame& thing = Instantiate(*_thing);
      // Makes the copy visible even if the thing it is copied from is switched off.
      thing.Object().SetActive(true);
      // At 25 percent each, four things fill a row, so 22 make five full rows and a last one of
      // two, which the group aligns to the start.
      _grid->AddChild("thing" + std::to_string(i), &thing, {.WidthPercentage = 25, .PaddingY = 0.1f}, "things");
    }
    _grid->GetScrollableArea()->ScrollContentToStart();
  }

 private:
  Ref<GridScrollContent> _grid;
  Ref<RectFrame> _heading, _thing;
  FIELDS(Component, _grid, _heading, _thing)
};
COMPONENT(GridExample);

class CarouselExample final : public Component {
 public:
  void Started() override {
    // Needs at least one banner, and takes the width of the first for all of them.
    const float bannerWidth = _banners.front()->Size().x;
    // Half of the width that a banner leaves free, plus 0.2: on a screen 10 wide with a banner 8
    // wide, the space is (10 - 8) / 2 + 0.2 = 1.2.
    _row->SetSpaceAround((CameraService::Instance().ScreenWidth() - bannerWidth) / 2 + 0.2f);
    for (const auto& banner : _banners) {
      banner->Object().SetParent(&_row->Object(), false);
      _row->AddChild(*banner);
    }
  }

 private:
  Ref<HorizontalDefaultScrollContent> _row;
  std::vector<Ref<RectFrame>> _banners;
  FIELDS(Component, _row, _banners)
};
COMPONENT(CarouselExample);

class PagesExample final : public ScrollableDialogBase {
 public:
  // Starts at index 4, so "Set 5" is the first page in sight and has neighbours on both sides.
  void Started() override { Initialize(4); }

 protected:
  int ViewCount() const override { return 12; }
  void SetViewData(SceneObject& view, int index) override {
    view.GetInTree<TextRenderer>()->SetText("Set " + std::to_string(index + 1));
  }
};
COMPONENT(PagesExample);

class CardExample final : public Component {
 public:
  void Started() override {
    // The text position is made from a bool: it is 1 for a card without a picture and 0 for a card
    // with one.
    Object().Get<CardViewBase>()->Initialize({.CardName = _name,
                                              .DuckCount = _duckCount,
                                              .CardSprite = _picture,
                                              .DuckSprite = _duck,
                                              .BottomColor = _colour,
                                              .IsNewCard = _isNew,
                                              .TextPosition = CardTextPosition(!_picture)});
  }

 private:
  std::string _name;
  std::shared_ptr<Sprite> _picture, _duck;
  int _duckCount = 0;
  Colour _colour;
  bool _isNew = false;
  FIELDS(Component, _name, _picture, _duck, _duckCount, _colour, _isNew)
};
COMPONENT(CardExample);

class SlicedBarExample final : public Component {
 public:
  void Started() override { Object().Get<SlicedProgressBar>()->Initialize(_maxStep, _currentStep, _isLocked); }

 private:
  // Three of five steps, unless the page sets other values.
  int _maxStep = 5, _currentStep = 3;
  bool _isLocked = false;
  FIELDS(Component, _maxStep, _currentStep, _isLocked)
};
COMPONENT(SlicedBarExample);
}  // namespace
}  // namespace game
