/*
 * Shows a profile's picture on a tile and moves the tile in arcs. PlayPassJump and PlayJumpFall
 * both fly by FlyTo and keep their sequence in _motion, so a new jump kills the one before. After
 * a pass the token becomes a child of its place; after a fall it keeps its parent and drifts down,
 * with the two effects that FillPools prepares.
 */
#include "events/treasurecave/TreasureCaveTokenView.h"

#include <AudioTags.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/pools/PoolingServices.h"
#include "foundation/visuals/SortingExtensions.h"
#include "gameplay/effects/PoolableParticle.h"
#include "social/profile/ProfileAssetProvider.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(TreasureCaveTokenView);

namespace {
constexpr const char *SplashPath = "Particles/TreasureCave/TreasureCaveWaterSplashParticle",
                     *TrailPath = "Particles/TreasureCave/TokenFloatingTrailParticle";
constexpr int BehindPath = -500;  // a token that lands is drawn behind those that stand there

void PlayEffect(const char* path, SceneObject& parent, Vec3 position, int order) {
  auto& effect = static_cast<PoolableParticle&>(PoolingManager::OfActiveScene().Spawn(path, &parent));
  effect.Object().SetPosition(position);
  effect.AddSortingOffset(order);
  effect.Play();
}
}  // namespace

void TreasureCaveTokenView::FillPools(PoolingManager& pools) {
  for (const char* path : {SplashPath, TrailPath}) pools.InitializePool(path, 3);
}

void TreasureCaveTokenView::Initialize(const ProfileViewModel& look, int order) {
  const auto& pictures = ProfileAssetProvider::Instance();
  const auto avatar = pictures.GetLocalAvatar(look.AvatarId);
  // An avatar without a local picture is shown with picture 1.
  _avatar->SetSprite(avatar ? avatar : pictures.GetLocalAvatar(1));
  SetOrder(order);
}
void TreasureCaveTokenView::SetOrder(int order) {
  // The offset is added to what the sprites already have, so only the difference may be passed:
  // from 900 to 400 it is -500. _order must still hold the old value here.
  SortingExtensions::AddSortingOffset(Object(), order - _order);
  _order = order;
}
// The parent changes first, because position 0 and scale 1 are meant in the space of the new
// place.
void TreasureCaveTokenView::PutOn(SceneObject& place) {
  Object().SetParent(&place);
  Object().SetLocalPosition(Vec3(0));
  Object().SetLocalScale(1);
}

// Flies in an arc, also when the place moves meanwhile. All places of a path lie in one plane, whichever way the camera
// looks.
Tween TreasureCaveTokenView::FlyTo(SceneObject& place, float height, float seconds) {
  // Taken once, in the space of the present parent, so the parent must stay the same during the
  // flight.
  const Vec3 from = Object().LocalPosition(), scale = Object().LocalScale();
  const auto fly = [this, height, from, scale, to = Ref(&place)](float share) {
    // If the place is destroyed on the way, the token stops where it is.
    if (!to) return;
    const SceneObject& plane = *Object().Parent();
    // Worked out anew at each step, which is how the flight follows a moving place.
    const Vec3 end = plane.ToLocal(to->Position());
    // Serves as both middle points of the curve, which stays below it: between two places at
    // height 0, a `height` of 1.1 gives a peak of 0.825.
    const Vec3 top{(from.x + end.x) / 2, std::max(from.y, end.y) + height, end.z};
    Object().SetLocalPosition(BezierUtils::CalculateCubicBezierPoint(from, top, top, end, share));
    // Turns the world scale of the place into one under the present parent: 2 under a parent of 4
    // is 0.5.
    Object().SetLocalScale(Lerp(scale, to->WorldScale() / plane.WorldScale(), share));
  };
  const auto begin = [] { return 0.f; };
  return Tween::To(this, begin, fly, 1, seconds);
}

void TreasureCaveTokenView::PlayPassJump(SceneObject& place, float seconds, Callback<> onLanded) {
  constexpr float height = 1.1f, nearlyThere = 0.74f;
  const auto playLanding = [] { AudioService::Instance().Play(AudioTag::Treasure_Cave_Sit); };
  // PutOn removes what is left between the token and its place. onLanded is called even if the
  // place is gone, so a caller who waits for it goes on.
  const auto landed = [this, to = Ref(&place), onLanded] {
    if (to) PutOn(*to);
    onLanded();
  };
  AudioService::Instance().Play(AudioTag::Treasure_Cave_Jump);
  _motion.Kill();
  // Halfway, the order sinks by 500, from 900 to 400, and it stays there after landing. Each
  // further jump lowers it again unless SetOrder is called between them.
  _motion = Sequence::Create(this)
                .Append(FlyTo(place, height, seconds).SetEase(Ease::Linear))
                .CallAt(seconds / 2, {this, [this] { SetOrder(_order + BehindPath); }})
                .CallAt(seconds * nearlyThere, playLanding)
                .OnComplete({this, landed});
}

void TreasureCaveTokenView::PlayJumpFall(SceneObject& place, bool hasSound, bool hasHaptic) {
  constexpr float height = 1.6f, fall = 0.4f, floating = 4, drift = 1.6f;
  _motion.Kill();
  // Drifting, shrinking and the colour change all start at 0.4, when the flight ends, and last 4
  // seconds. The move is relative, so it begins wherever the token hit the water.
  _motion = Sequence::Create(this)
                .Append(FlyTo(place, height, fall).SetEase(_fallEase))
                .Call({this, [=, this] { OnImpact(hasSound, hasHaptic); }})
                .Append(Tween::MoveLocalTo(Object(), {0, -drift, 0}, floating).SetRelative().SetEase(Ease::Linear))
                .Join(Tween::ScaleTo(*_body, {0.65f, 0.4f, 1}, floating));
  for (SpriteRenderer* part : {_avatar.Get(), _frame.Get()})
    _motion.Insert(fall, Tween::ColourTo(*part, _floatColour, floating));
}
void TreasureCaveTokenView::OnImpact(bool hasSound, bool hasHaptic) {
  if (hasSound) AudioService::Instance().Play(AudioTag::Treasure_Cave_Splash);
  if (hasHaptic) HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  // The splash belongs to the token's parent and stays at the spot; the trail belongs to the token
  // and drifts along.
  PlayEffect(SplashPath, *Object().Parent(), Object().Position(), _avatar->Order() + 1);
  PlayEffect(TrailPath, Object(), Object().Position(), _frame->Order() - 1);
}
}  // namespace game
