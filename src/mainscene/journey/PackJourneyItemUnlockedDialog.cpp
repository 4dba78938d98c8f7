/*
 * Presents the items of a pack with a title, a sparkle for each item and a text that fades in
 * last. The items are an object of their own outside the dialog, so the dialog passes its active
 * state on to them. When the close animation has ended, it gives them up and starts their flight.
 * From then on _items is empty, and destroying the dialog leaves the flying items alone.
 */
#include "mainscene/journey/PackJourneyItemUnlockedDialog.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "mainscene/MainSceneStateService.h"
#include "system/AudioService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
COMPONENT(PackJourneyItemUnlockedDialog);

void PackJourneyItemUnlockedDialog::Initialize(const std::string& packNameUnlockText,
                                               const std::vector<UnlockedItem>& items) {
  _title->Initialize();
  _title->SetTitleText(packNameUnlockText);
  _touchButton->AssignAction({this, [this] { Close(); }});
  _items = &PackJourneyItems::Create(items, Object().Position());
  for (const auto& item : _items->Holders()) {
    auto& particles = Instantiate<ParticleSystem>("PackJourney/PackJourneyItemUnlockedParticle", &RelativeContainer());
    const Vec3 place = item->Position();
    // The sparkle takes the item's x and y but the dialog's z, so it lies behind the item, which
    // stands in front of the dialog.
    particles.Object().SetPosition({place.x, place.y, Object().Position().z});
    // Same order as Holders, because PlayShowAnimation pairs the two lists by index.
    _itemParticles.push_back(&particles);
  }
}
// Darker than usual, because the player should look at nothing but the things.
void PackJourneyItemUnlockedDialog::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay, {.Alpha = 0.88f});
}

void PackJourneyItemUnlockedDialog::PlayShowAnimation() {
  constexpr float first = 0.1f, between = 0.1f;
  SetInteractionsActive(false);
  AudioService::Instance().Play(AudioTag::Mine_Dash_Event_Join);
  _continueText->SetAlpha(0);
  const auto hover = [this] { _items->PlayIdleAnimations(); };
  _showAnimation.Kill();
  _showAnimation = Sequence::Create(this)
                       .CallAt(first, {this, [this] { _title->PlayAppearAnimation(); }})
                       .Insert(1.7f, Tween::FadeTo(*_continueText, 1, 0.35f))
                       .CallAt(1.2f, {this, hover})
                       .OnComplete({this, [this] { OnShowAnimationCompleted(); }});
  for (size_t i = 0; i < _itemParticles.size(); ++i) {
    SceneObject& item = *_items->Holders()[i];
    // Each item has its own scale, so it is read before being set to 0 and then serves as the goal
    // of the growth.
    const Vec3 scale = item.LocalScale();
    item.SetLocalScale(0);
    // Items start 0.1 seconds apart and grow for 0.4. The eighth starts at 0.8 and is done at 1.2,
    // just when the hovering begins and takes the current scale as its base.
    const float at = first + between * float(i);
    const auto sparkle = [particles = _itemParticles[i]] { particles->Play(); };
    _showAnimation.CallAt(at, {this, sparkle}).Insert(at, Tween::ScaleTo(item, scale, 0.4f).SetEase(Ease::OutBack));
  }
  MainSceneStateService::Instance().OnPackJourneyUnlockDialogOpened();
}

void PackJourneyItemUnlockedDialog::SetActiveState(bool state) {
  DialogBase::SetActiveState(state);
  // There are no items before Initialize or after the handover.
  if (_items) _items->Object().SetActive(state);
}
void PackJourneyItemUnlockedDialog::OnCloseAnimationCompleted() {
  DialogBase::OnCloseAnimationCompleted();
  // The member is emptied before the flight starts, so Destroyed no longer finds anything to
  // destroy.
  if (_items) std::exchange(_items, {})->PlayCollectAnimation();
}
// If the things have not begun to fly, they go with the dialog.
void PackJourneyItemUnlockedDialog::Destroyed() {
  DialogBase::Destroyed();
  if (_items) _items->Object().Destroy();
}
}  // namespace game
