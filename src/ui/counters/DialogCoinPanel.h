#pragma once
#include "ui/counters/CoinPanel.h"

namespace game {
// A counter of coins that slides in over dialogs in which coins are won or spent. It rests above the screen.
class DialogCoinPanel final : public CoinPanel {
 public:
  void Initialize() override;

  // Shows the counter `verticalOffset` below its resting place.
  void ShowCoinPanel(float verticalOffset);
  void ShowCoinPanelInstant(float verticalOffset);
  void HideCoinPanel();
  void HideCoinPanelInstant();
  // Shakes the counter, because the player wants to buy more than he can pay for.
  void ShowLack();
  // Slides the panel out `waitAfterFinish` seconds after the last coin, and then calls `onComplete`. Dialogs wait for
  // that call, so it also comes when the flight is cut short.
  void PlayCoinCollectSequence(Vec3 startPosition, int claimCoinAmount, int coinAssetCount, Callback<> onComplete,
                               float waitAfterFinish);

 private:
  // On the home screen it covers that screen's own counter, which is dark behind the dialog.
  Vec3 ShownPosition(float verticalOffset) const;
  void Slide(Vec3 to);
  void Put(Vec3 at);

  Vec3 _restPosition{0};
  Tween _slide, _shake;
};
}  // namespace game
