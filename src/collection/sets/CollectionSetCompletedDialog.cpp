/*
 * Shows the page of a completed set and fills its last gaps card by card. Initialize must run
 * first: it works out which places count as new, draws those empty and the rest with their faces,
 * and scales the moving parts to zero. Play then grows the parts, awaits FillIn, stamps the seal,
 * brings in the reward and waits for a tap. The list of missing places ties the two together, as
 * it fixes the empty places, the first count and the order of the cards.
 */
#include "collection/sets/CollectionSetCompletedDialog.h"

#include <AudioTags.h>

#include <algorithm>

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
COMPONENT(CollectionSetCompletedDialog);

namespace {
constexpr int RewardOrder = 300;

void Sound(AudioTag sound, HapticFeedbackType pulse = HapticFeedbackType::Selection) {
  AudioService::Instance().Play(sound);
  HapticFeedbackService::Instance().PlayHapticFeedback(pulse);
}
// The places of the cards that came last, if that is known; otherwise the last places of the set.
std::vector<int> FindMissing(SetId set, int count) {
  std::vector<int> places;
  for (int place = 1; place <= SetId::Cards; ++place) places.push_back(place);
  std::ranges::sort(places, {}, [set](int place) {
    return std::pair(!CollectionService::Instance().IsCardNewlyAcquired(set.CardId(place)), -place);
  });
  // At least one place is kept, so there is a card to press in even if the count is 0. The upper
  // limit keeps resize from adding places numbered 0.
  places.resize(size_t(std::clamp(count, 1, SetId::Cards)));
  // Ascending order is needed by the binary search in Initialize, and it makes FillIn go through
  // the page from the first place on.
  std::ranges::sort(places);
  return places;
}
}  // namespace

void CollectionSetCompletedDialog::Initialize(SetId set, int cardsBefore, Ref<RewardDisplay> reward) {
  Prepare();
  _set = set;
  _missing = FindMissing(set, SetId::Cards - cardsBefore);
  _reward = reward;
  reward->Object().SetActive(false);
  _name->SetText(CardLooks::Set(set).Name);
  for (int place = 1; place <= SetId::Cards; ++place)
    if (const Card* card = CollectionCardService::Instance().GetCardDatumById(set.CardId(place))) {
      // Places count from 1, the views in _cards from 0.
      const bool isMissing = std::ranges::binary_search(_missing, place);
      _cards.at(size_t(place - 1))->Initialize(isMissing ? CardLooks::Empty(*card) : CardLooks::Face(*card));
    }
  // Taken from _missing and not from cardsBefore, because the clamp can make them differ. FillIn
  // starts from the same number.
  ShowCount(*_fill, *_countText, float(SetId::Cards - _missing.size()), SetId::Cards);
  _title->Initialize();
  for (SceneObject* part : {_page.Get(), _bar.Get(), _seal.Get()}) part->SetLocalScale(0);
  _infoText->SetAlpha(0);
}

// Only some of the tweens are awaited; the others run on beside the next step. So the page is
// still growing when the bar starts, 0.25 seconds later.
Routine CollectionSetCompletedDialog::Play() {
  constexpr float grow = 0.5f, fade = 0.3f;
  co_await Seconds(0.3);
  Sound(AudioTag::Mine_Dash_Reward_Claim);
  _title->PlayAppearAnimation();
  Tween::ScaleTo(*_page, 1, grow).SetEase(Ease::OutBack);
  co_await Seconds(0.25);
  Tween::ScaleTo(*_bar, 1, grow).SetEase(Ease::OutBack);
  co_await Seconds(0.9);
  co_await FillIn();
  co_await Seconds(0.3);

  // The seal falls from three times its size, and the fall is awaited so that sound, confetti and
  // shaking begin at the moment it hits the page.
  _seal->SetLocalScale(3);
  co_await Tween::ScaleTo(*_seal, 1, 0.18f).SetEase(Ease::InQuad);
  Sound(AudioTag::MilestoneReward_Frame_Hit, HapticFeedbackType::Heavy);
  _confetti->Play();
  Tween::Shake(*_page, {.Strength = {0.12f, 0.12f, 0}, .Vibrato = 20}, 0.3f);
  co_await Seconds(0.5);
  Tween::ScaleTo(*_bar, 0, fade).SetEase(Ease::InBack);
  Tween::FadeTo(*_infoText, 1, fade);
  ShowReward();
  // Longer than the reward's 0.45 seconds of growing, so it stands still before the tap is asked
  // for.
  co_await Seconds(0.7);
  co_await AskForTap();
}

// Each new card closes its place like a press button.
Routine CollectionSetCompletedDialog::FillIn() {
  constexpr float fall = 0.3f, larger = 2.1f;
  int count = SetId::Cards - int(_missing.size());
  for (const int place : _missing) {
    const Card* known = CollectionCardService::Instance().GetCardDatumById(_set.CardId(place));
    if (!known) continue;
    const Ref card = _cards.at(size_t(place - 1));
    // Read before the card is enlarged, so that it returns to its own size. With a scale of 1 it
    // starts at 2.1, is pressed down to 0.88 and springs back to 1.
    const float scale = card->Object().LocalScale().x;
    card->Initialize(CardLooks::Face(*known));
    card->SetSortingOrder(RewardOrder);
    card->Object().SetLocalScale(scale * larger);
    Sound(AudioTag::Set_Card_Shrinking);
    co_await Tween::ScaleTo(card->Object(), scale * 0.88f, fall).SetEase(Ease::InBack);
    Sound(AudioTag::Mission_Center_Machine_Progress_Bar_Tick, HapticFeedbackType::Medium);
    Tween::ScaleTo(card->Object(), scale, 0.2f).SetEase(Ease::OutBack, 4);
    ShowCount(*_fill, *_countText, float(++count), SetId::Cards);
    // Shorter than the spring back of 0.2 seconds, so the next card starts while this one still
    // settles.
    co_await Seconds(0.12);
  }
}

void CollectionSetCompletedDialog::ShowReward() {
  // The reward belongs to the caller and may be gone by now; the dialog then goes on without it.
  if (!_reward) return;
  constexpr float size = 1.9f;
  SceneObject& reward = _reward->Object();
  reward.SetPosition(_rewardPlace->Position());
  reward.SetActive(true);
  reward.SetLocalScale(0);
  // The display is sorted on its own, so the offset of this dialog has to be added to keep it
  // above the page when dialogs are stacked.
  _reward->SetSorting(SortingLayer::Dialog, GetDialogSortingOrderOffset() + RewardOrder);
  _reward->ShowRays(true);
  Tween::ScaleTo(reward, size, 0.45f).SetEase(Ease::OutBack);
}

void CollectionSetCompletedDialog::PlayCloseAnimation() {
  // OnCloseAnimationCompleted is called only when the container has shrunk, which tells the base
  // dialog that closing is done.
  _closeAnimation = Sequence::Create(this)
                        .Append(Tween::ScaleTo(RelativeContainer(), 0, 0.15f).SetEase(Ease::InSine))
                        .OnComplete({this, [this] { OnCloseAnimationCompleted(); }});
}
}  // namespace game
