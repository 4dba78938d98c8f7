#include "events/treasurecave/TreasureCavePath.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveDialogs.h"
#include "events/treasurecave/TreasureCaveTokenView.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/SortingExtensions.h"
#include "social/profile/ProfileService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TreasureCaveTokensHolder);
COMPONENT(TreasureCavePath);

namespace {
// In the order of drawing, from behind: crates, tokens in the water, tokens that hide behind others, and all other
// tokens.
constexpr int CrateOrder = 100, FallenOrder = 280, HiddenOrder = 760, TokenOrder = 860;
}  // namespace

SceneObject& TreasureCaveTokensHolder::GetNextAvailableFallParent() {
  return *_fallTransformParents.at(_fallen++ % _fallTransformParents.size());
}
ActionButton* TreasureCaveTokensHolder::Button() const {
  return _tokenHolderButton.Get();
}
void TreasureCaveTokensHolder::ShowNumber(int step) {
  if (_number) _number->SetText(std::to_string(step));
}

void TreasureCavePath::Initialize(const TreasureCaveInfoViewData& data) {
  CreateSteps(data.TotalLevels, data.LastSeenLevel);
  _isPlayerLost = data.IsLost();
  _from = _steps.at(size_t(data.LastSeenLevel));
  _to = _steps.at(std::min(size_t(data.CurrentLevel) + _isPlayerLost, _steps.size() - 1));
  CreateTokens(data);
}

// The crates lie to the left and to the right in turn. Those behind the player have sunk.
void TreasureCavePath::CreateSteps(int count, int lastSeen) {
  constexpr float lowest = -4.5f, highest = 2.05f, side = 2.25f, usualDistance = 1.31f;
  const float distance = (highest - lowest) / float(std::max(count - 2, 1));
  const float scale = std::clamp(distance / usualDistance, 0.8f, 1.f);
  _steps = {_shore};
  for (int step = 1; step < count; ++step) {
    auto& crate = Instantiate<TreasureCaveTokensHolder>("Dialogs/TreasureCave/TreasureCaveCrate", _crates.Get());
    crate.Object().SetLocalPosition({step % 2 ? -side : side, lowest + distance * float(step - 1), 0});
    crate.Object().SetLocalScale(scale);
    crate.ShowNumber(step);
    SortingExtensions::AddSortingOffset(crate.Object(), CrateOrder + 5 * (count - step));
    crate.Object().SetActive(step >= lastSeen);
    _steps.push_back(&crate);
  }
  _steps.push_back(_treasure);
}

// Tokens that go on stand in front. Those that are about to fall stand last, and some of them hide behind the others.
// The same opponents are seen on each step as long as they are in, and new ones fall.
void TreasureCavePath::CreateTokens(const TreasureCaveInfoViewData& data) {
  constexpr int leastFalling = 3;
  const auto& places = _from->TokenTransformParents();
  const int placeCount = int(places.size());
  const int before = std::min(data.LastSeenPlayerCount, placeCount);
  const int after = std::min(data.CurrentPlayerCount, int(_to->TokenTransformParents().size()));
  const int lost = data.LastSeenPlayerCount - data.CurrentPlayerCount;
  _fallingCount = std::max({std::min(lost, leastFalling), before - after, 0});
  const int all = std::max(after + _fallingCount, 1);

  const auto create = [&](const char* kind, const ProfileViewModel& look, int order, int place) {
    auto& token =
        Instantiate<TreasureCaveTokenView>(std::string("Dialogs/TreasureCave/TreasureCaveToken") + kind, _plane.Get());
    token.Initialize(look, order);
    token.PutOn(*places[size_t(place)]);
    _tokens.push_back(&token);
  };
  create("Player", ProfileService::Instance().PlayerProfileViewModel(), TokenOrder, 0);
  for (int i = 1; i < all && !data.Bots.empty(); ++i) {
    const bool isHidden = i >= placeCount;
    const size_t bot = size_t(isHidden ? data.LastSeenLevel * 10 + i : i - 1) % data.Bots.size();
    create("Opponent", data.Bots[bot], (isHidden ? HiddenOrder : TokenOrder) - 2 * i,
           isHidden ? 1 + i % (placeCount - 1) : i);
  }
}

void TreasureCavePath::Play(Callback<> onPassStarted, Callback<> onFallStarted, Callback<> onFallFinished) {
  constexpr float start = 0.75f, jump = 11 / 30.f, fallStart = 115 / 60.f, betweenFalls = 0.05f, fall = 0.4f;
  std::vector<Ref<TreasureCaveTokenView>> jumping = _tokens, falling;
  if (_isPlayerLost) {
    falling.push_back(jumping.front());
    jumping.erase(jumping.begin());
  }
  while (int(falling.size()) < _fallingCount && !jumping.empty()) {
    falling.push_back(jumping.back());
    jumping.pop_back();
  }

  _animation.Kill();
  _animation = Sequence::Create(this).CallAt(start, std::move(onPassStarted));
  float at = start;
  for (size_t i = 0; i < jumping.size() && i < _to->TokenTransformParents().size(); ++i) {
    const bool isPlayer = i == 0 && !_isPlayerLost;
    const auto land = [isPlayer] {
      HapticFeedbackService::Instance().PlayHapticFeedback(isPlayer ? HapticFeedbackType::Medium
                                                                    : HapticFeedbackType::Selection);
    };
    _animation.CallAt(at, {this, [=, this, token = jumping[i], place = _to->TokenTransformParents()[i]] {
      token->Object().SetParent(_plane.Get());
      token->PlayPassJump(*place, jump, {this, land});
    }});
    at += isPlayer ? 0.2f : std::max((10 - float(i)) / 60, 0.1f);
  }
  _animation.CallAt(fallStart, std::move(onFallStarted));
  for (size_t i = 0; i < falling.size(); ++i)
    _animation.CallAt(fallStart + betweenFalls * float(i), {this, [this, i, token = falling[i]] {
      token->Object().SetParent(_plane.Get());
      token->SetOrder(FallenOrder - 2 * int(i));
      token->PlayJumpFall(_from->GetNextAvailableFallParent(), i == 0, i < 3);
    }});
  const float end = fallStart + betweenFalls * float(falling.size()) + fall;
  if (_from != _shore) _animation.CallAt(end, {this, [this] { Sink(_from->Object()); }});
  _animation.CallAt(end, std::move(onFallFinished));
}

// The crate that all have left sinks, because nobody comes back.
void TreasureCavePath::Sink(SceneObject& crate) {
  constexpr float seconds = 1.2f;
  auto sinking = Sequence::Create(&crate)
                     .Append(Tween::MoveLocalTo(crate, Axis::Y, crate.LocalPosition().y - 0.6f, seconds))
                     .Join(Tween::ScaleTo(crate, crate.LocalScale().x * 0.7f, seconds));
  for (auto* part : crate.GetAllInTree<SpriteRenderer>(false)) sinking.Insert(0, Tween::FadeTo(*part, 0, seconds));
  for (auto* text : crate.GetAllInTree<TextRenderer>(false)) sinking.Insert(0, Tween::FadeTo(*text, 0, seconds));
  sinking.OnComplete({&crate, [&crate] { crate.SetActive(false); }});
}
}  // namespace game
