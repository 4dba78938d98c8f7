#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Component.h"

namespace engine {
class DrawList;

// A renderer whose MaskInteraction says so is drawn only inside, or only outside, the pictures of the masks. A mask
// reaches the renderers from its back order to its front order, both included; by default it reaches all. A mask inside
// a sorting group reaches only that group.
class SpriteMask : public Component {
 public:
  const std::shared_ptr<engine::Sprite>& Sprite() const { return _sprite; }
  void SetSprite(std::shared_ptr<engine::Sprite> sprite) { _sprite = std::move(sprite); }

  int FrontOrder() const { return _frontOrder; }
  int BackOrder() const { return _backOrder; }
  void SetFrontOrder(int order) { _frontOrder = order; }
  void SetBackOrder(int order) { _backOrder = order; }
  SortingLayer FrontLayer() const { return _frontLayer; }
  SortingLayer BackLayer() const { return _backLayer; }
  void SetLayers(SortingLayer back, SortingLayer front);
  bool Reaches(int renderOrder) const;

  void Draw(DrawList& list) const;
  void Enabled() override;
  bool IsListed = false;  // for AwakeList

 private:
  std::shared_ptr<engine::Sprite> _sprite;
  SortingLayer _backLayer = SortingLayer::Default, _frontLayer = SortingLayer::Loading;
  int _backOrder = -OrdersPerLayer, _frontOrder = OrdersPerLayer;
  FIELDS(Component, _sprite, _backLayer, _frontLayer, _backOrder, _frontOrder)
};
}  // namespace engine
