#pragma once
#include "events/itemhunt/ItemHuntStandingsDialog.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ButtonWithLoadingView;

// The hunt is over: the player's rank, and what it pays. Its button claims that.
class ItemHuntResultDialog final : public ItemHuntStandingsDialog {
 public:
  void Initialize();
  // The player leaves the dialog by its button only.
  bool CloseByBackButton() override { return false; }

 private:
  void OnStandingsReceived(const EventStandings::Players& players) override;
  void Claim();

  Ref<ButtonWithLoadingView> _claimButton;
  Ref<SceneObject> _result, _rewards, _comfort;
  Ref<SpriteRenderer> _rank;
  Ref<TextRenderer> _rankText;
  std::vector<std::shared_ptr<Sprite>> _rankSprites;  // of the first ranks; all others have the last one
  FIELDS(ItemHuntStandingsDialog, _claimButton, _result, _rewards, _comfort, _rank, _rankText, _rankSprites)
};
}  // namespace game
