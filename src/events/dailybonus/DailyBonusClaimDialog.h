#pragma once
#include <array>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "events/dailybonus/DailyBonusStateData.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class DailyBonusGift;

// The board of the daily bonus: twelve gifts, which hold four different things three times each. The player wins the
// first thing that he has found three times.
class DailyBonusClaimDialog final : public DialogBase {
 public:
  // `isForceShown`: the dialog opens by itself.
  static void Open(bool isForceShown);
  void Initialize(bool isForceShown);
  bool CloseByBackButton() override;

 private:
  void ShowBoard(DailyBonusStateData board);
  void OnGiftOpened(size_t gift);
  void TellAnalytics(const RewardData& reward) const;
  static Routine Celebrate(Ref<DailyBonusClaimDialog> dialog, RewardData reward);
  // The three gifts that are alike become one in the middle of the screen.
  Sequence Merge(const std::vector<Ref<DailyBonusGift>>& alike);

  std::vector<Ref<DailyBonusGift>> _dailyBonusGifts;
  Ref<SpriteRenderer> _fade;  // darkens the board behind what the player has won
  Ref<ActionButton> _closeButton, _infoButton;

  DailyBonusStateData _board;
  std::array<size_t, DailyBonusStateData::GiftCount> _contents{};  // what each gift holds, as an index of BoardRewards
  std::array<size_t, DailyBonusStateData::RewardCount> _found{};   // how often each reward was uncovered
  std::vector<int> _clicks;                                        // the gifts that were opened here, in that order
  size_t _won = 0;                                                 // index of the reward
  bool _isWinPlaying = false;
  Subscription _rewardsChanged;
  FIELDS(DialogBase, _dailyBonusGifts, _fade, _closeButton, _infoButton)
};
}  // namespace game
