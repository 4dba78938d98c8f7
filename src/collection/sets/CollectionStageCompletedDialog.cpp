/*
 * Runs the show for a full album in three awaited parts: the count of all cards, the chest with
 * its rewards, and the offer to wear the badge. Initialize must come first, as it hides the parts
 * that Play brings in later. Buttons and the chest only set a member, _choice or _isChestOpen, and
 * the waiting routine goes on when it sees the change. _isBadgeOnItsWay records that the profile
 * still has to hear how the badge's flight ended; either FlyBadge settles that or Destroyed does.
 */
#include "collection/sets/CollectionStageCompletedDialog.h"

#include <AudioTags.h>
#include "collection/cards/CardLooks.h"
#include "engine/audio/AudioSource.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/rewards/RewardChest.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "mainscene/rewards/RewardRows.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "mainscene/toparea/ProfilePanel.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/TickingFill.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
COMPONENT(CollectionStageCompletedDialog);

namespace {
constexpr int AllCards = SetId::Count * SetId::Cards;
// The badge lies above the rewards where they overlap, as both come out of the same chest.
constexpr int RewardOrder = 300, BadgeOrder = 320;

void Pulse(HapticFeedbackType type) {
  HapticFeedbackService::Instance().PlayHapticFeedback(type);
}
// Returns the running tween, so a caller can await it or let it run beside other steps.
Tween Appear(SceneObject& object, float seconds = 0.4f) {
  object.SetActive(true);
  object.SetLocalScale(0);
  return Tween::ScaleTo(object, 1, seconds).SetEase(Ease::OutBack);
}
Tween Leave(SceneObject& object, float seconds = 0.4f) {
  return Tween::ScaleTo(object, 0, seconds).SetEase(Ease::InBack);
}
}  // namespace

void CollectionStageCompletedDialog::Initialize(const CollectionService::StageEnd& end,
                                                std::vector<Ref<RewardDisplay>> rewards) {
  Prepare();
  _isGolden = end.Stage > 0;
  _title->Initialize();
  _title->SetTitleText(CardLooks::Text(_isGolden ? CollectionLocalizationKey::CollectionNameGold
                                                 : CollectionLocalizationKey::CollectionNameFull));
  _badgeId = end.BadgeId;
  // Depends on the id and not on the picture: even if _badge stays null, the profile was told of a
  // start and has to be told of an end.
  _isBadgeOnItsWay = _badgeId != 0;
  if (_isBadgeOnItsWay) _badge = CardLooks::Badge(end.Stage, *_badgePlace);
  if (_badge) {
    SortingExtensions::SetSortingLayer(*_badge, SortingLayer::Dialog);
    SortingExtensions::AddSortingOffset(*_badge, BadgeOrder);
  }
  _rewards = std::move(rewards);
  for (const auto& reward : _rewards) reward->Object().SetActive(false);
  for (SceneObject* part : {_bar.Get(), _badgePlace.Get(), &_chest->Object(), &_wearButton->Object(),
                            &_closeButton->Object(), _completedIcon.Get()})
    part->SetActive(false);
  // The actions only note the choice. OfferBadge waits for it and does the rest, so the badge
  // flies in both cases.
  _wearButton->AssignAction({this, [this] { _choice = Choice::Wear; }});
  _closeButton->AssignAction({this, [this] { _choice = Choice::Keep; }});
}
bool CollectionStageCompletedDialog::CloseByBackButton() {
  // The close button is active only from OfferBadge on. Before that, the back button makes no
  // choice and is left to the base class.
  if (_closeButton->Object().IsActive()) _choice = Choice::Keep;
  return CollectionShowDialog::CloseByBackButton();
}
void CollectionStageCompletedDialog::Destroyed() {
  CollectionShowDialog::Destroyed();
  // Catches each ending in which SetBadge was not reached: the player kept his old badge, the
  // picture was missing, or the dialog was cut short. Find is used because the profile service may
  // already be gone when the scene is torn down.
  if (_isBadgeOnItsWay)
    if (auto* profile = ProfileService::Find()) profile->OnBadgeAnimationFinished();
}

Routine CollectionStageCompletedDialog::Play() {
  co_await CountCards();
  co_await OpenChest();
  // Without a picture there is nothing to offer, and the show ends with the tap that closes
  // OpenChest.
  if (_badge) co_await OfferBadge();
}

Routine CollectionStageCompletedDialog::CountCards() {
  _title->PlayAppearAnimation();
  // Used for the first value and for each step of the count, so number and bar stay in step.
  const auto show = [this](float cards) { ShowCount(*_fill, *_countText, cards, AllCards); };
  show(0);
  co_await Seconds(0.5);
  co_await Appear(*_bar);
  Pulse(HapticFeedbackType::Selection);
  co_await FillWithTicks(*this, {.From = 0, .To = AllCards, .Seconds = 1.1f}, show);
  AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Progress_Bar_Tick);
  Pulse(HapticFeedbackType::Medium);
  co_await Appear(*_completedIcon, 0.3f);
  co_await Seconds(0.4);  // quiet, before the chest
  co_await Leave(*_bar);
}

Routine CollectionStageCompletedDialog::OpenChest() {
  co_await _chest->Appear();
  co_await AskForTap("collection_tap_to_open");
  // The chest reports through the callback when it is open; the flag carries that over to the wait
  // in this routine.
  _chest->Open({this, [this] { _isChestOpen = true; }});
  co_await Until([this] { return _isChestOpen; });
  AudioService::Instance().Play(_isGolden ? AudioTag::Collection_Complete_2 : AudioTag::Collection_Complete_1);
  // What has come out of the chest is heard until the dialog goes.
  AudioService::Instance().PlayExternal(Object().Add<AudioSource>(), AudioTag::Collection_Card_Rotation_Loop, true);
  if (_badge) {
    // The place has to be read before the badge is moved into the chest, or the tween would lead
    // back to the chest. The jump uses world positions, because chest and badge may have different
    // parents; the way back uses the local place.
    const Vec3 place = _badgePlace->LocalPosition();
    _badgePlace->SetPosition(_chest->Object().Position());
    Appear(*_badgePlace, 0.7f);
    Tween::MoveLocalTo(*_badgePlace, place, 0.7f).SetEase(Ease::OutBack);
    _rays->SetActive(true);
  }
  ThrowRewards();
  // A reward lands 0.5 seconds after its start, and each starts 0.08 seconds after the one before.
  // The sixth therefore lands after 5 * 0.08 + 0.5 = 0.9 seconds, just as the chest begins to
  // leave.
  co_await Seconds(0.9);
  Leave(_chest->Object());
  co_await Seconds(0.5);
  co_await AskForTap();
}

// Throws the rewards into rows below the badge, where they wait until they fly.
void CollectionStageCompletedDialog::ThrowRewards() {
  constexpr float size = 1.5f, width = 2.1f, height = 2.2f, betweenTwo = 0.08f;
  for (size_t i = 0; i < _rewards.size(); ++i) {
    // A display that is gone leaves its place empty, since the rows are laid out for the full
    // number and the others keep their index.
    if (!_rewards[i]) continue;
    const RewardPlace place = PlaceInRows(RowsFor(_rewards.size()), i);
    SceneObject& reward = _rewards[i]->Object();
    reward.SetPosition(_chest->Object().Position());
    // Scaled to zero before it is activated, so it does not show at full size for a moment.
    reward.SetLocalScale(0);
    reward.SetActive(true);
    _rewards[i]->SetSorting(SortingLayer::Dialog, GetDialogSortingOrderOffset() + RewardOrder);
    // PlaceInRows gives steps, not distances: an X of 1 means 2.1 to the right of _rewardPlace, a
    // Y of 1 means 2.2 up.
    const Vec3 to = _rewardPlace->Position() + Vec3(width * place.X, height * place.Y, 0);
    // Created on the reward and not on the dialog, as the reward outlives the dialog.
    Sequence::Create(&reward)
        .Interval(betweenTwo * float(i))
        .Append(Tween::MoveTo(reward, to, 0.5f).SetEase(Ease::OutBack))
        .Join(Tween::ScaleTo(reward, size, 0.5f).SetEase(Ease::OutBack));
  }
}

Routine CollectionStageCompletedDialog::OfferBadge() {
  constexpr float closer = 1.25f;
  Tween::ScaleTo(*_badgePlace, closer, 0.3f).SetEase(Ease::OutBack);
  Appear(_wearButton->Object());
  Appear(_closeButton->Object());
  // The choice can come from either button or from CloseByBackButton.
  co_await Until([this] { return _choice != Choice::None; });
  for (SceneObject* part : {&_wearButton->Object(), &_closeButton->Object()}) Leave(*part, 0.3f);
  _title->PlayDisappearAnimation();
  _rays->SetActive(false);
  co_await FlyBadge();
}
Routine CollectionStageCompletedDialog::FlyBadge() {
  constexpr float before = 2 / 15.f, seconds = 47 / 60.f;
  ModalBackdropService::Instance().FadeOut(0.5f);
  ProfilePanel& panel = MainSceneUI::Instance().TopPanel().Profile();
  // The target is the badge's place on the profile panel of the main scene, which is why the
  // backdrop fades out first.
  const Vec3 to = panel.ActiveProfileView().BadgeParent().Position();
  co_await Seconds(before);
  AudioService::Instance().Play(AudioTag::Badge_Collect);
  // X and Y are separate tweens with different easing, so the path is a curve: InBack first pulls
  // the badge a little away from the target's height before it shoots there. Awaiting the whole
  // sequence makes the panel's hit animation start on arrival.
  co_await Sequence::Create(this)
      .Append(Tween::MoveTo(*_badgePlace, Axis::X, to.x, seconds).SetEase(Ease::InOutSine))
      .Join(Tween::MoveTo(*_badgePlace, Axis::Y, to.y, seconds).SetEase(Ease::InBack))
      .Join(Tween::ScaleTo(*_badgePlace, 0.14f, seconds).SetEase(Ease::InSine));
  _badgePlace->SetActive(false);
  panel.PlayHitAnimation();
  if (_choice != Choice::Wear) co_return;  // Destroyed tells the profile
  ProfileService::Instance().SetBadge(_badgeId, true, true);
  // Cleared only after SetBadge, so that Destroyed does not report the end a second time. If the
  // flight is interrupted before this, the flag is still set and Destroyed reports it.
  _isBadgeOnItsWay = false;
}
}  // namespace game
