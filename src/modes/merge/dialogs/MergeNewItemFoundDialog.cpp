#include "modes/merge/dialogs/MergeNewItemFoundDialog.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "modes/merge/MergeLook.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MergeNewItemFoundDialog);

namespace {
constexpr float FlightSeconds = 0.48f, TextSeconds = 0.25f;
constexpr float OnBoard = 0.221f;  // scale of the picture when it lies on the board
}  // namespace

void MergeNewItemFoundDialog::Initialize(int itemId, Vec3 place) {
  const MergeItemLook& look = MergeLookService::Instance().Look().Item(itemId);
  _itemSpriteRenderer->SetSprite(look.LargePicture ? look.LargePicture : look.Picture);
  _from = place;
  _continueButton->AssignAction({this, [this] { Close(); }});
}

void MergeNewItemFoundDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  SceneObject& item = _itemSpriteRenderer->Object();
  item.SetPosition(_from);
  item.SetLocalScale(OnBoard);
  _titleText->SetLocalScale(0);
  _continueText->SetLocalScale(0);
  AudioService::Instance().Play(AudioTag::Merge_Event_Item_Found_Music);
  const auto arrive = [this] {
    _itemParticle->Play();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  };
  _showAnimation = Sequence::Create(this)
                       .Append(Tween::MoveTo(item, _itemParent->Position(), FlightSeconds))
                       .Join(Tween::ScaleTo(item, 1, FlightSeconds).SetEase(Ease::OutBack))
                       .Call({this, arrive})
                       .Append(Tween::ScaleTo(*_titleText, 1, TextSeconds).SetEase(Ease::OutBack))
                       .Join(Tween::ScaleTo(*_continueText, 1, TextSeconds).SetEase(Ease::InOutSine))
                       .OnComplete({this, [this] { OnShowAnimationCompleted(); }});
}
void MergeNewItemFoundDialog::PlayCloseAnimation() {
  _itemParticle->Stop();
  SceneObject& item = _itemSpriteRenderer->Object();
  _closeAnimation = Sequence::Create(this)
                        .Append(Tween::MoveTo(item, _from, FlightSeconds).SetEase(Ease::InOutSine))
                        .Join(Tween::ScaleTo(item, OnBoard, FlightSeconds).SetEase(Ease::InOutSine))
                        .Join(Tween::ScaleTo(*_titleText, 0, TextSeconds).SetEase(Ease::InOutSine))
                        .Join(Tween::ScaleTo(*_continueText, 0, TextSeconds).SetEase(Ease::InOutSine))
                        .OnComplete({this, [this] { OnCloseAnimationCompleted(); }});
}
}  // namespace game
