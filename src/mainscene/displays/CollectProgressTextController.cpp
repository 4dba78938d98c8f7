#include "mainscene/displays/CollectProgressTextController.h"

#include "engine/drawing/ParticleSystem.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"

namespace game {
static const std::string Templates = "UI/MainScene/MenuDisplay/CollectObjects/MultiplierAnimation/";
static constexpr float PopIn = 0.316f, BadgePopIn = 0.28f, BadgeFly = 0.35f;

Sequence CollectProgressTextController::Play(SceneObject& parent, Vec3 first, float side) const {
  SceneObject& text = Instantiate(Templates + "CollectObjectAmountText", &parent);
  text.SetLocalPosition(first + Vec3(0.3f * side, -0.3f, 0));
  text.SetLocalScale(0);
  text.GetInTree<TypesetterTemplate>()->SetText(fmt::format("+{}", HasBadge() ? _progress / _multiplier : _progress));
  const Sequence all = Sequence::Create(&text).Insert(0, Tween::ScaleTo(text, 1, 0.35f).SetEase(Ease::OutBack));
  if (HasBadge()) AddBadge(all, text, first, side);
  const float leave = PopIn + MoveWait(), turn = leave + 0.183f;
  return all.Insert(leave, Tween::MoveLocalTo(text, Axis::X, 0.37f * side, 0.183f).SetRelative().SetEase(Ease::OutSine))
      .Insert(turn, Tween::MoveLocalTo(text, Axis::X, 0, 0.25f).SetEase(Ease::InSine))
      .Insert(turn, Tween::ScaleTo(text, 0, 0.2f).SetEase(Ease::InBack))
      .Call({&text, [&text] { text.Destroy(); }});
}

// The badge hops over to the text, which then shows the whole amount.
void CollectProgressTextController::AddBadge(const Sequence& all, SceneObject& text, Vec3 first, float side) const {
  constexpr float fly = PopIn + BadgePopIn, hit = fly + BadgeFly, hop = 0.14f;
  SceneObject& badge = Instantiate(Templates + "CollectObjectMultiplierBadge", text.Parent());
  const Vec3 from = first + Vec3(1.2f * side, 0.45f, 0), to = text.LocalPosition();
  badge.SetLocalPosition(from);
  badge.SetLocalScale(0);
  badge.GetInTree<TypesetterTemplate>()->SetText(LocalizationUtils::GetLocalizedAmountText(_multiplier));
  const auto merge = [&text, &badge, progress = _progress, onHit = _onMultiplierHit] {
    badge.Destroy();
    auto& label = *text.GetInTree<TypesetterTemplate>();
    label.SetText(fmt::format("+{}", progress));
    label.SetColour({0.35f, 0.95f, 0.4f, 1});
    text.GetInTree<ParticleSystem>()->Play();
    onHit();
  };
  all.Insert(PopIn, Tween::ScaleTo(badge, 1, BadgePopIn).SetEase(Ease::OutBack))
      .Insert(fly, Tween::MoveLocalTo(badge, Axis::X, to.x, BadgeFly).SetEase(Ease::InOutSine))
      .Insert(fly, Tween::MoveLocalTo(badge, Axis::Y, (from.y + to.y) / 2 + 0.3f, hop).SetEase(Ease::OutSine))
      .Insert(fly + hop, Tween::MoveLocalTo(badge, Axis::Y, to.y, BadgeFly - hop).SetEase(Ease::InSine))
      .CallAt(hit, {&text, merge})
      .Insert(hit, Tween::ScaleTo(text, 1.4f, 0.12f).SetEase(Ease::OutBack))
      .Insert(hit + 0.12f, Tween::ScaleTo(text, 1, 0.18f).SetEase(Ease::InOutSine));
}
}  // namespace game
