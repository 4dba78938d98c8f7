#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
class ActionButton;
class TreasureCaveTokenView;
class TypesetterTemplate;
struct TreasureCaveInfoViewData;

// A step of the path: the shore, a crate in the water, or the treasure.
class TreasureCaveTokensHolder final : public Component {
 public:
  // Where tokens stand. The player has the first place.
  const std::vector<Ref<SceneObject>>& TokenTransformParents() const { return _tokenTransformParents; }
  // The place in the water for the next token that falls from here.
  SceneObject& GetNextAvailableFallParent();
  void ShowNumber(int step);
  // Null for the treasure.
  ActionButton* Button() const;

 private:
  std::vector<Ref<SceneObject>> _tokenTransformParents, _fallTransformParents;
  size_t _fallen = 0;
  OptionalRef<ActionButton> _tokenHolderButton;
  OptionalRef<TypesetterTemplate> _number;
  FIELDS(Component, _tokenTransformParents, _fallTransformParents, _tokenHolderButton, _number)
};

// The way from the shore over crates to the treasure, with the player and some of his opponents on it. It shows how
// they go on from the step that he has seen last, and who falls.
class TreasureCavePath final : public Component {
 public:
  void Initialize(const TreasureCaveInfoViewData& data);
  // `onPassStarted` is called when the first token hops, `onFallStarted` when the first one falls, and `onFallFinished`
  // when all have fallen.
  void Play(Callback<> onPassStarted, Callback<> onFallStarted, Callback<> onFallFinished);
  void Destroyed() override { _animation.Kill(); }

  const std::vector<Ref<TreasureCaveTokensHolder>>& Steps() const { return _steps; }
  // The player's token comes first.
  const std::vector<Ref<TreasureCaveTokenView>>& Tokens() const { return _tokens; }
  // The parent of tokens that are on their way.
  SceneObject& Plane() const { return *_plane; }

 private:
  void CreateSteps(int count, int lastSeen);
  void CreateTokens(const TreasureCaveInfoViewData& data);
  void Sink(SceneObject& crate);

  std::vector<Ref<TreasureCaveTokensHolder>> _steps;
  std::vector<Ref<TreasureCaveTokenView>> _tokens;
  Ref<TreasureCaveTokensHolder> _from, _to;
  int _fallingCount = 0;
  bool _isPlayerLost = false;
  Sequence _animation;

  Ref<TreasureCaveTokensHolder> _shore, _treasure;
  Ref<SceneObject> _crates, _plane;
  FIELDS(Component, _shore, _treasure, _crates, _plane)
};
}  // namespace game
