#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/DefaultEventDisplayService.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/EventDisplayBase.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "modes/merge/MergeContent.h"
#include "modes/merge/MergeFlow.h"
#include "ui/IndicatorView.h"

namespace game {
// The tile of the merge event. Its picture is downloaded, and the energy of won levels flies into it.
class MergeEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override {
    EventDisplayBase::Initialize(order);
    for (auto* news : {&Merge().OnUpdateDisplayViewNeeded, &Merge().OnEnergyChanged, &Merge().OnCurrentEventChanged})
      _subscriptions.push_back(news->Subscribe({this, [this] { UpdateView(); }}));
    LoadPicture();
    UpdateView();
  }
  bool IsReadyToClaim() override { return Merge().GetState() == MergeState::WaitingForClaim; }

 private:
  static MergeEventService& Merge() { return MergeEventService::Instance(); }

  void LoadPicture() {
    auto& content = MergeContent::Instance();
    if (!content.IsReady()) {
      _subscriptions.push_back(content.OnReady.Subscribe({this, [this] { LoadPicture(); }}));
      return;
    }
    _picture = content.Load<Sprite>(MergeContent::Tile);
    _picture->Run(ServiceScopeType::MainSceneScope, {this, [this](const std::shared_ptr<Sprite>& picture) {
      if (picture) _icon->SetSprite(picture);
    }});
  }
  void GetTouchAction(bool) override { MergeFlow::Instance().OpenFromTile(); }
  void UpdateRemainingTime() override {
    if (Merge().IsLastChance())
      View().ShowText(FastLocalize::Get("last_chance"));
    else
      View().ShowRemainingTime(Merge().RemainingTime());
  }
  void UpdateView() override {
    Show(Merge().IsOpenAndAvailable());
    View().Indicator().SetIndicatorState(Merge().ShouldShowIndicator() ? IndicatorData::RedExclamation()
                                                                       : IndicatorData::Off());
  }

  Ref<SpriteRenderer> _icon;
  std::unique_ptr<LoadAssetTaskManager<Sprite>> _picture;
  std::vector<Subscription> _subscriptions;
  FIELDS(EventDisplayBase, _icon)
};
COMPONENT(MergeEventDisplay);

static const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::Merge,
                                                .EventType = EventType::Merge,
                                                .Template = "MergeEventDisplay",
                                                .LockedTemplate = nullptr,
                                                .Name = "merge"}
                                          .Listing()};
static const Listed<DisplayLesson> Lesson{{DisplayLesson::Place::Merge, EventType::Merge, DisplayType::Merge}};
}  // namespace game
