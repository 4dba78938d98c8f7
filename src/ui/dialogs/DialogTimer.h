#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
class FlashDealHourGlassAnimation;

// A text that counts down once a second. It asks its owner for the seconds that are left, and stops when there are
// none.
class DialogCountdown : public Component {
 public:
  using RemainingTimeGetter = std::function<int64_t()>;
  virtual void Dispose();

 protected:
  void Begin(RemainingTimeGetter remainingTimeGetter);
  virtual std::string TextFor(int64_t seconds) const;
  virtual void SecondPassed(bool isOver) = 0;

  Ref<engine::TextRenderer> _timerText;

 private:
  void Refresh();
  RemainingTimeGetter _remainingTimeGetter;
  Subscription _ticking;
  FIELDS(Component, _timerText)
};

// The countdown of most dialogs.
class DialogTimer : public DialogCountdown {
 public:
  // `onFinished` is not called when the time is up already.
  virtual void Initialize(RemainingTimeGetter remainingTimeGetter, Callback<> onFinished);

 protected:
  void SecondPassed(bool isOver) override;

 private:
  Callback<> _onFinished;
};

// For dialogs of events that are downloaded. Calls `onSecondPass` at once and then every second.
class DLCDialogTimer final : public DialogCountdown {
 public:
  void Initialize(RemainingTimeGetter remainingTimeGetter, Callback<> eventFinishedCallback, Callback<> onSecondPass,
                  std::function<std::string(int64_t)> timeFormat = {});
  void Dispose() override;

 private:
  std::string TextFor(int64_t seconds) const override;
  void SecondPassed(bool isOver) override;
  Callback<> _eventFinishedCallback, _onSecondPass;
  std::function<std::string(int64_t)> _timeFormat;
};

// Counts down the seconds of an offer that lasts a few minutes, beside an hourglass.
class FlashOfferTimer final : public DialogTimer {
 public:
  void Initialize(RemainingTimeGetter remainingTimeGetter, Callback<> onFinished) override;

 private:
  std::string TextFor(int64_t seconds) const override;
  void SecondPassed(bool isOver) override;
  Ref<FlashDealHourGlassAnimation> _timerAnimation;
  FIELDS(DialogTimer, _timerAnimation)
};
}  // namespace game
