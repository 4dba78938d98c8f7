#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "ui/InnerView.h"

namespace game {
class LoadingAnimationContainer;

// Shown by SocialPage while the player's team is loading.
class LoadingView final : public InnerView {
 public:
  void Initialize() override {}
  void Resize(float resizeOffset) override;

 protected:
  void ShowInternal(bool show) override;

 private:
  Ref<LoadingAnimationContainer> _loadingAnimationContainer;
  FIELDS(InnerView, _loadingAnimationContainer)
};

// Shown by SocialPage to players who have not unlocked teams yet.
class LockedView final : public InnerView {
 public:
  void Initialize() override {}
  void Resize(float resizeOffset) override;

 private:
  Ref<SceneObject> _contentContainer;
  FIELDS(InnerView, _contentContainer)
};

// Shown by SocialPage while the server cannot be reached.
class NoConnectionView final : public InnerView {
 public:
  void Initialize() override;
  void Resize(float resizeOffset) override;

 private:
  Ref<SceneObject> _contentContainer;
  FIELDS(InnerView, _contentContainer)
};
}  // namespace game
