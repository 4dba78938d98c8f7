#pragma once
#include <vector>

#include "collection/dialogs/CollectionShowDialog.h"
#include "player/CardPacks.h"
#include "player/DelayedRewardService.h"

namespace game {
class CardRewardView;
struct ShownCard;

// Card packs are opened here, one after another, over whatever was seen before. PackShow opens it.
class DirectPackClaimDialog final : public CollectionShowDialog {
 public:
  // The player sees the first pack already, at the world position `from` and with this height.
  void Initialize(CardPacks::Results packs, Vec3 from, float height);

 private:
  struct Pack {
    CollectionPackOpeningResult Result;
    DelayedRewardHold Ducks;  // what its second copies are worth: the counter waits for them
  };
  Routine Play() override;
  Routine ShowPack(size_t index);
  Routine ShowWildCard(size_t index);
  // Cards that the season does not know are left out.
  std::vector<Ref<CardRewardView>> MakeCards(const CollectionPackOpeningResult& pack);
  Routine Clear(size_t index, std::vector<ShownCard> cards);
  template <class T>
  T& Make(const char* path);

  std::vector<Pack> _packs;
  Vec3 _from{0};
  float _height = 1;
};
}  // namespace game
