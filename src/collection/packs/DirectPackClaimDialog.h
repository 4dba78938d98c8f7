#pragma once
#include <vector>

#include "player/CardPacks.h"
#include "player/DelayedRewardService.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class CardRewardView;
struct ShownCard;

// Card packs are opened here, one after another, over whatever was seen before. It closes by itself: PackShow.
class DirectPackClaimDialog final : public DialogBase {
 public:
  // The first pack is seen at that place of the world already, that high.
  void Initialize(CardPacks::Results packs, Vec3 from, float height);
  bool CloseByBackButton() override;  // as a tap

 protected:
  void PlayShowAnimation() override;
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }

 private:
  struct Pack {
    CollectionPackOpeningResult Result;
    DelayedRewardHold Ducks;  // what its second copies are worth: the counter waits for them
  };
  Routine ShowPacks();
  Routine ShowPack(size_t index);
  Routine ShowWildCard(size_t index);
  // Cards that the season does not know are left out.
  std::vector<Ref<CardRewardView>> MakeCards(const CollectionPackOpeningResult& pack);
  Routine AskForTap();
  Routine Clear(size_t index, std::vector<ShownCard> cards);
  template <class T>
  T& Make(const char* path);

  Ref<ActionButton> _touchButton;
  Ref<engine::TextRenderer> _continueText;
  std::vector<Pack> _packs;
  Vec3 _from{0};
  float _height = 1;
  bool _isTapped = false;
  FIELDS(DialogBase, _touchButton, _continueText)
};
}  // namespace game
