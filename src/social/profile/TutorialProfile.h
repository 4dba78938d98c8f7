#pragma once
#include "engine/core/Callback.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
// Points at the player's picture on the home screen until he has tapped it.
class TutorialProfile final : public TutorialBase {
 public:
  // `onShown` is called when he has tapped it, or when the home screen goes before that.
  explicit TutorialProfile(Callback<> onShown) : _onShown(std::move(onShown)) {}
  ~TutorialProfile() override { EndShowing(); }
  Routine Start() override;

 private:
  Routine Play();
  void EndShowing();

  const Callback<> _onShown;
  bool _isShowing = false;
};
}  // namespace game
