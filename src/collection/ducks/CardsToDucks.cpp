/*
 * Clears shown cards in two passes, one after the other: first the second copies, which become
 * ducks and fly to a panel made for them, then the new cards, which shrink and burst. The waits
 * between the steps are counted in frames and partly grow with the number of ducks. The routine
 * ends when the panel has hidden itself, too.
 */
#include "collection/ducks/CardsToDucks.h"

#include <AudioTags.h>

#include "collection/ducks/CollectionAnimatedDuckView.h"
#include "collection/ducks/CollectionDuckPanel.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "foundation/helpers/Frames.h"
#include "foundation/visuals/SortingExtensions.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
constexpr float VanishSeconds = Frames(16);

constexpr int PanelOrder = 800;

// Drawn as a part of the top dialog.
template <class T>
T& Make(const std::string& path, SceneObject& parent) {
  // The offset lifts the object by one block of renderers for each dialog below the top one: with
  // three dialogs open, by two blocks.
  T& made = Instantiate<T>(path, &parent);
  SortingExtensions::AddSortingOffset(
      made.Object(), (DialogService::Instance().DialogCount() - 1) * DialogService::DialogMaxRendererCount);
  return made;
}
// Hands back the running sequence, so that a caller can add a step for when the card is gone.
Sequence Vanish(SceneObject& card) {
  return Sequence::Create(&card)
      .Append(Tween::ScaleTo(card, 0, VanishSeconds).SetEase(Ease::InBack))
      .Call({&card, [&card] { card.SetActive(false); }});
}
void Pulse() {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}
}  // namespace

// Both parameters are taken by value, because the routine goes on after the caller's own variables
// may be gone.
Routine ClearCards(Ref<SceneObject> parent, std::vector<ShownCard> cards) {
  std::vector<Ref<CollectionAnimatedDuckView>> ducks;
  for (ShownCard& card : cards) {
    if (!card.Ducks || !card.View) continue;
    auto& duck = Make<CollectionAnimatedDuckView>("Collection/CollectionAnimatedDuck", *parent);
    duck.Object().SetPosition(card.View->Position());
    duck.Initialize(card.Ducks, std::move(card.Share));
    duck.PlayAppearAnimation(VanishSeconds);
    Vanish(*card.View);
    ducks.push_back(&duck);
  }
  Tween hiding;
  if (!ducks.empty()) {
    const float count = float(ducks.size());
    AudioService::Instance().Play(AudioTag::Pack_Open_Duck_Appear);
    co_await Seconds(Frames(20));
    Pulse();
    // Leaves more time for more ducks to be seen: 18 frames for one, 26 for three.
    co_await Seconds(Frames(4 * count + 14));
    const Ref panel = &Make<CollectionDuckPanel>("Collection/DuckPanel", *parent);
    SortingExtensions::AddSortingOffset(panel->Object(), PanelOrder);
    panel->Show();
    co_await Seconds(0.25);
    for (const auto& duck : ducks) {
      duck->PlayCollectAnimation(*panel);
      // Ducks start 7 frames apart; the longer wait after the last one lets it get well on its way
      // before the new cards follow.
      co_await Seconds(Frames(duck == ducks.back() ? 27 : 7));
    }
    // Not awaited here, so that the panel hides while the new cards burst. The end of the routine
    // waits for whatever is left of it.
    hiding = Sequence::Create(panel.Get()).Interval(Frames(4 * count + 26)).Append(panel->Hide());
  }

  bool isAnyNew = false;
  for (const ShownCard& card : cards) {
    if (card.Ducks || !card.View) continue;
    isAnyNew = true;
    auto& burst = Make<ParticleSystem>("Collection/NewCardDisappearParticle", *parent);
    burst.Object().SetPosition(card.View->Position());
    Vanish(*card.View).Call({&burst, [&burst] { burst.Play(); }});
  }
  if (isAnyNew) {
    AudioService::Instance().Play(AudioTag::Pack_Open_Card_Dissapear);
    co_await Seconds(VanishSeconds);
    Pulse();
    co_await Seconds(Frames(14));
  }
  if (hiding.IsActive()) co_await hiding;
}
}  // namespace game
