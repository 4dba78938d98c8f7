#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "ui/InnerView.h"

namespace game {
class LoadingAnimationContainer;

// What the page of the teams shows while it has no team to show: that one is on its way, ...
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

// ... that the player is not far enough, ...
class LockedView final : public InnerView {
 public:
  void Initialize() override {}
  void Resize(float resizeOffset) override;

 private:
  Ref<SceneObject> _contentContainer;
  FIELDS(InnerView, _contentContainer)
};

// ... or that the server cannot be reached.
class NoConnectionView final : public InnerView {
 public:
  void Initialize() override;
  void Resize(float resizeOffset) override;

 private:
  Ref<SceneObject> _contentContainer;
  FIELDS(InnerView, _contentContainer)
};
}  // namespace game
