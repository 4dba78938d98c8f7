/*
 * Plays the opening of a pack: the pouch comes in, lands, is untied, drops to the lower edge,
 * throws its cards out one by one and leaves. Initialize must come first, as it hands over the
 * cards and hides them in the pouch. Open is the timeline and starts each step at its second; Skip
 * jumps to the end of it. Movement, squashing and peeping cards have a sequence each, so one can
 * be replaced without touching the others.
 */
#include "collection/packs/CollectionPackageView.h"

#include <AudioTags.h>

#include <algorithm>
#include <array>

#include "collection/packs/CardRewardView.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/Frames.h"
#include "foundation/visuals/RecolorController.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(CollectionPackageView);

namespace {
constexpr Vec3 Middle{0, -1, 0};
constexpr float FinalHeight = -18;
// All three count from the start of Open, which waits for the differences between them. Landed
// fits the longer way in Come, which ends at 0.7 + 0.46 = 1.16; changing one means changing the
// other.
constexpr float Landed = 1.16f, Untied = 1.34f, Dropping = Frames(100);  // seconds after its start
constexpr float DropSeconds = 0.85f, BetweenTwo = Frames(12);
constexpr float CardScale = 0.58f, Hidden = -1.3f, Peeping = -0.1f;  // a card in the pouch, below its mouth

void Play(AudioTag sound) {
  AudioService::Instance().Play(sound);
}
void Pulse(HapticFeedbackType type) {
  HapticFeedbackService::Instance().PlayHapticFeedback(type);
}
}  // namespace

void CollectionPackageView::Initialize(InventoryType pack, Cards cards) {
  using enum InventoryType;
  constexpr std::array looks{Pack2, Pack3, Pack4, Pack6, PackGold};
  // The position in `looks` is the colour's index. The tutorial pack borrows that of Pack4, and a
  // pack that isn't listed keeps the look it has.
  const auto look = std::ranges::find(looks, pack == TutorialPack ? Pack4 : pack);
  if (look != looks.end()) _look->ApplyColor(int(look - looks.begin()));
  _content = std::move(cards);
  for (size_t i = 0; i < _content.size(); ++i) {
    SceneObject& card = _content[i]->Object();
    // Fans the cards out around the middle. Three cards get -1, 0 and 1, so they stand at -0.32, 0
    // and 0.32, turned by 7, 0 and -7 degrees, with orders 128, 117 and 106.
    const float aside = float(i) - float(_content.size() - 1) / 2;
    card.SetParent(_cards.Get(), false);
    card.SetLocalPosition({0.32f * aside, Hidden, 0});
    card.SetLocalRotation(FromEuler({0, 0, -7 * aside}));
    card.SetLocalScale(CardScale);
    _content[i]->SetOrder(95 + 11 * int(_content.size() - i));  // the first one in front
  }
}

void CollectionPackageView::Move(const Sequence& sequence) {
  // The old movement has to stop first, or two sequences would pull the pouch to different places.
  _moving.Kill();
  _moving = sequence;
}
void CollectionPackageView::Squash(float strength, float seconds) {
  _squashing.Kill();
  _squashing =
      Sequence::Create(this)
          .Append(Tween::ScaleTo(*_bag, {1 + strength, 1 - strength, 1}, seconds * 0.3f).SetEase(Ease::OutSine))
          .Append(Tween::ScaleTo(*_bag, 1, seconds * 0.7f).SetEase(Ease::OutBack, 3));
}

void CollectionPackageView::MoveCards(float height, Ease ease) {
  _peeping.Kill();
  _peeping = Sequence::Create(this);
  for (const auto& card : _content)
    _peeping.Insert(0, Tween::MoveLocalTo(card->Object(), Axis::Y, height, Frames(15)).SetEase(ease, 2.5f));
}

Routine CollectionPackageView::Open(bool isInMiddle) {
  // Warming up takes a frame for each card. With six cards beside the middle, skipping is possible
  // after 10 frames, so 4 are left to wait; in the middle the 6 frames are more than the 5
  // required.
  const float warm = Frames(float(_content.size())), skippable = std::max(isInMiddle ? Frames(5) : Frames(10), warm);
  Come(isInMiddle);
  // Each face is drawn once below the pouch, so that not all have to be read when the new cards turn.
  for (size_t i = 0; i < _content.size(); ++i) {
    _content[i]->ShowFaceUnseen(true);
    co_await NextFrame();
    _content[i]->ShowFaceUnseen(false);
  }
  co_await Seconds(skippable - warm);
  // Only after the last face was hidden again, because ShowFaceUnseen(false) would also hide a
  // face that SkipOpenAnimation had turned up.
  _canSkip = true;
  co_await Seconds(Landed - skippable);
  Squash(0.14f, 0.4f);
  Pulse(HapticFeedbackType::Medium);
  co_await Seconds(Untied - Landed);
  Untie();
  co_await Seconds(Dropping - Untied);
  Drop();
  co_await Seconds(DropSeconds + 0.05f);
  for (size_t i = 0; i < _content.size(); ++i) {
    Throw(i);
    co_await Seconds(BetweenTwo);
  }
  _canSkip = false;
  Leave();
  // Lets the card thrown last land. Its flight and its turn both scale the same object and must
  // not overlap.
  co_await Seconds(0.35f + Frames(11));
  const bool isAnyNew = std::ranges::any_of(_content, [](const auto& card) { return card->IsNew(); });
  for (const auto& card : _content) card->TryPlayNewOpenAnimation();
  if (isAnyNew) Play(AudioTag::Pack_Open_Card_Flip);
  co_await Seconds(isAnyNew ? Frames(20) : 0.25f);
  // Without new cards there is no turn to wait for.
  if (!isAnyNew) co_return;
  Pulse(HapticFeedbackType::Medium);
  co_await Seconds(Frames(40));
}

void CollectionPackageView::Come(bool isInMiddle) {
  Play(AudioTag::Pack_Open_Pack_Appear);
  SceneObject& pouch = Object();
  const Sequence way = Sequence::Create(this);
  if (isInMiddle)
    way.Insert(0, Tween::ScaleTo(pouch, 1, Frames(37)).SetEase(Ease::OutBack))
        .Insert(0, Tween::MoveLocalTo(pouch, Axis::X, Middle.x, Frames(25)).SetEase(Ease::OutSine))
        .Insert(0, Tween::MoveLocalTo(pouch, Axis::Y, Middle.y - 1, 0.45f).SetEase(Ease::InOutSine))
        .Insert(0.45f, Tween::MoveLocalTo(pouch, Axis::Y, Middle.y + 2, 0.25f).SetEase(Ease::OutSine))
        .Insert(0.7f, Tween::MoveLocalTo(pouch, Axis::Y, Middle.y, 0.46f).SetEase(Ease::InQuad));
  else
    way.Insert(0, Tween::MoveLocalTo(pouch, Axis::X, Middle.x, 1.1f).SetEase(Ease::OutCubic))
        .Insert(0, Tween::MoveLocalTo(pouch, Axis::Y, Middle.y + 2, 0.65f).SetEase(Ease::OutSine))
        .Insert(0.65f, Tween::MoveLocalTo(pouch, Axis::Y, Middle.y, 0.45f).SetEase(Ease::InQuad))
        .Insert(0, Tween::TurnLocalTo(pouch, Quat(1, 0, 0, 0), 1.1f).SetEase(Ease::OutBack));
  Move(way);
}

void CollectionPackageView::Untie() {
  Play(AudioTag::Pack_Open_Pack_Open);
  Squash(-0.16f, 0.45f);
  _closed->Object().SetActive(false);
  for (const auto& part : _open) part->SetActive(true);
  _puff->Play();
  MoveCards(Peeping, Ease::OutBack);
}

// The pouch drops until only its mouth is in sight, at the lower edge.
void CollectionPackageView::Drop() {
  // The cards are back below the mouth before the pouch has finished dropping, so each can be
  // thrown from inside.
  MoveCards(Hidden, Ease::InSine);
  const float edge = CameraService::Instance().GetBottomPosition(false);
  Move(Sequence::Create(this)
           .Append(Tween::MoveLocalTo(Object(), Axis::Y, edge, DropSeconds).SetEase(Ease::InOutBack, 2.2f))
           .CallAt(Frames(20), [] { Pulse(HapticFeedbackType::Selection); }));
}
void CollectionPackageView::Throw(size_t index) {
  SceneObject& card = _content[index]->Object();
  // The card leaves the pouch for the pouch's own parent, since it would otherwise move along when
  // the pouch leaves. Its landing place is relative to that parent.
  card.SetParent(Object().Parent());
  _content[index]->PlayOpenAnimation(int(index));
  // Lasts 18 frames while throws are 12 apart, so the next throw cuts it short with its own.
  Squash(0.18f, BetweenTwo * 1.5f);
  _puff->Play();
}
void CollectionPackageView::Leave() {
  Move(Sequence::Create(this).Interval(0.15f).Append(
      Tween::MoveLocalTo(Object(), Axis::Y, FinalHeight, 0.5f).SetEase(Ease::InQuad)));
}

Routine CollectionPackageView::Skip() {
  _canSkip = false;
  _moving.Kill();
  _squashing.Kill();
  // This one moves the cards themselves and would pull them away from the places that they get
  // below.
  _peeping.Kill();
  Play(AudioTag::Pack_Open_Tap_To_Skip);
  _puff->Emit(20);
  for (const auto& card : _content) {
    // Comes before SkipOpenAnimation, which sets a position relative to the new parent.
    card->Object().SetParent(Object().Parent());
    card->SkipOpenAnimation();
  }
  // Where Leave would have taken the pouch, out of the way at once.
  Object().SetLocalPosition({0, FinalHeight, 0});
  // As long as the cards need to grow: 5 frames of delay and 11 of scaling.
  co_await Seconds(Frames(16));
}
}  // namespace game
