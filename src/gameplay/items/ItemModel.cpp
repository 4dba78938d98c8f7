/*
 * Changes the look of an item and whether it can be touched, by moving its objects between layers
 * and by swapping meshes and materials. The flags for outline, lesson highlight and lesson layer
 * are kept apart, and OnLayerChanged turns them into one layer for the mesh, so code that changes
 * a flag must call it afterwards. A pooled model gets its meshes from Initialize and gives them up
 * in Clear.
 */
#include "gameplay/items/ItemModel.h"

#include "engine/scene/ComponentClass.h"
#include "gameplay/items/ItemLayers.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/items/MatchItemData.h"

namespace game {
COMPONENT(ItemModel);
COMPONENT(MatchItemModel);

std::shared_ptr<MatchItemData> MatchItemData::Read(const std::string& path) {
  return ReadRecordFile<MatchItemData>(path);
}

void ItemModel::SetInteractable(bool state) {
  Object().SetLayer(state ? BoardItemLayer : AwayItemLayer);
}
void ItemModel::EnableShadow(bool value) {
  _meshRenderer->SetCastsShadow(value && !_isHighlightedForTutorial);
}
void ItemModel::EnableOutline(bool value) {
  _isOutlined = value || _isHighlightedForTutorial;
  OnLayerChanged();
}

void ItemModel::SetTutorialLayer(bool state, bool ignoreChildren) {
  const int layer = state ? LayerNumber("Tutorial") : BoardItemLayer;
  if (ignoreChildren) return Object().SetLayer(layer);
  // This overwrites the mesh's layer too, so OnLayerChanged must run after it to set the right one
  // again.
  Object().SetLayerInTree(layer);
  _isInTutorialLayer = state;
  OnLayerChanged();
}
void ItemModel::HighlightForTutorial(bool highlight) {
  // The flag comes first because EnableShadow reads it: a highlighted item casts no shadow,
  // whatever is asked.
  _isHighlightedForTutorial = _isOutlined = highlight;
  OnLayerChanged();
  EnableShadow(!highlight);
}

void ItemModel::OnLayerChanged() {
  static constexpr const char* layers[2][2] = {{"DefaultMatchItem", "HintMatchItem"},
                                               {"TutorialDefaultMatchItem", "TutorialHintMatchItem"}};
  // In the lesson's layer without an outline this is layers[1][0], TutorialDefaultMatchItem.
  _meshRenderer->Object().SetLayer(LayerNumber(layers[_isInTutorialLayer][_isOutlined]));
}

void MatchItemModel::Initialize(const MatchItemData& itemData) {
  Renderer().SetMesh(itemData.RenderMesh);
  if (MeshCollider* shape = Shape()) shape->SetMesh(itemData.CollisionMesh);
  Object().SetLocalScale(itemData.Scale);
  // The model may still glow from the level in which it was last used. On the home screen nothing glows.
  if (ItemService::Find()) EnableGlow(false);
}
void MatchItemModel::EnableGlow(bool enable) {
  const auto& items = ItemService::Instance();
  Renderer().SetSharedMaterial(enable ? items.ItemModelLightningGlowMaterial() : items.ItemModelDefaultMaterial());
}
void MatchItemModel::EnableThunderGlow(bool enable) {
  const auto& items = ItemService::Instance();
  Renderer().SetSharedMaterial(enable ? items.ItemModelThunderGlowMaterial() : items.ItemModelDefaultMaterial());
}
void MatchItemModel::Clear() {
  Renderer().SetMesh(nullptr);
  if (MeshCollider* shape = Shape()) shape->SetMesh(nullptr);
  Object().SetLocalScale(1);
}
}  // namespace game
