#pragma once
#include "assets/content/LoadAssetTaskManager.h"
#include "engine/scene/Template.h"
#include "mainscene/displays/EventDisplayBase.h"
#include "mainscene/displays/PassiveDisplay.h"

namespace engine {
class TextRenderer;
}

namespace game {
// The picture of a tile, which is downloaded. Until it is here the tile shows none.
class ItemHuntTilePicture final : public RoutineOwner {
 public:
  void LoadInto(SceneObject& parent, const char* key, Callback<SceneObject&> onShown);

 private:
  std::unique_ptr<LoadAssetTaskManager<Template>> _load;
  Subscription _contentReady;
};

// What is downloaded for the tile: a picture, a place for the player's rank, and what glows while a boost runs.
class ItemHuntTileView final : public Component {
 public:
  void ShowRank(int rank);
  // `isNew`: the boost has just begun, and pops up.
  void ShowBoost(int multiplier, bool isNew);
  void Destroyed() override { _growing.Kill(); }

 private:
  Ref<TextRenderer> _rankText, _boostText;
  Ref<SceneObject> _rank, _boost;
  Tween _growing;
  FIELDS(Component, _rankText, _boostText, _rank, _boost)
};

// The tile of the item hunt.
class ItemHuntEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  bool IsReadyToClaim() override;
  float PlayCollectSequence(int collectCount) override;

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateRemainingTime() override;
  void UpdateView() override;
  void OnEventChanged();
  void UpdateVisuals();

  Ref<SceneObject> _viewContainer;
  ItemHuntTilePicture _picture;
  Ref<ItemHuntTileView> _view;
  bool _isBoosted = false;
  Subscription _eventChanged;
  FIELDS(EventDisplayBase, _viewContainer)
};

// The grey tile for players whose level is too low.
class ItemHuntPassiveDisplay final : public PassiveDisplay {
 public:
  void Initialize(int order, int unlockLevel, const std::string& eventName) override;

 private:
  Ref<SceneObject> _viewContainer;
  ItemHuntTilePicture _picture;
  FIELDS(PassiveDisplay, _viewContainer)
};
}  // namespace game
