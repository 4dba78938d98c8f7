#pragma once
#include "engine/tweens/Tween.h"
#include "ui/scroll/PoolableScrollEntry.h"

namespace game {
// Lets the content of a row grow out of the side from which it comes, and shrink to where it goes.
class ChatRowMotion final : public Component {
 public:
  void Appear(Vec2 rowSize, Direction from);
  void Disappear(Vec2 rowSize, Direction to, Callback<> onComplete);
  void Stop();
  void Destroyed() override { _moving.Kill(); }

 private:
  Sequence _moving;
};

// What all rows of the chat have in common.
template <class Data>
class ChatRow : public PoolableScrollEntryView<Data> {
 public:
  void PlayAppearAnimation(Direction from) override { _motion->Appear(this->FrameSize(), from); }
  void PlayDisappearAnimation(Direction to, Callback<> onComplete) override {
    _motion->Disappear(this->FrameSize(), to, std::move(onComplete));
  }
  void OnRecycle() override {
    _motion->Stop();
    PoolableScrollEntryView<Data>::OnRecycle();
  }

 private:
  Ref<ChatRowMotion> _motion;
  FIELDS(PoolableScrollEntryView<Data>, _motion)
};
}  // namespace game
