#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/drawing/Material.h"
#include "foundation/scopes/Service.h"
#include "foundation/tasks/StepwiseResult.h"

namespace game {
class BaseItem;
class MatchItem;
struct EventItem;
struct MatchItemData;

// Makes everything that lies on the board, from pools, and keeps the data of each type.
class ItemService final : public Service<ItemService, ServiceScopeType::GameplayScope> {
 public:
  void Initialize();

  // A child of the board, and the parent of everything that lies there.
  SceneObject& ItemContainer() const { return *_itemContainer; }
  const std::shared_ptr<Material>& ItemModelDefaultMaterial() const { return _defaultMaterial; }
  const std::shared_ptr<Material>& ItemModelLightningGlowMaterial() const { return _lightningGlowMaterial; }
  const std::shared_ptr<Material>& ItemModelThunderGlowMaterial() const { return _thunderGlowMaterial; }

  // Creates an item of any type. The result is null if that fails.
  Routine CreateItemTask(int itemType, Vec3 position, Quat rotation, StepwiseResult<Ref<BaseItem>> result);
  // Creates a booster or the item of an event at once. Null if that fails.
  BaseItem* CreateNonMatchItem(int itemType, Vec3 position, const Quat& rotation);
  // The data is loaded once for each type, however many ask at the same time.
  Routine GetItemData(int itemType, StepwiseResult<std::shared_ptr<MatchItemData>> result);

 private:
  BaseItem* CreateEventItem(const EventItem& event, Vec3 position, const Quat& rotation);
  // Null, with an error in the log, if there is no data.
  static std::shared_ptr<MatchItemData> LoadItemData(int itemType);
  Routine CreateMatchItem(int itemType, StepwiseResult<Ref<BaseItem>> result);

  Ref<SceneObject> _itemContainer;
  std::shared_ptr<Material> _defaultMaterial, _lightningGlowMaterial, _thunderGlowMaterial;
  std::map<int, std::shared_ptr<MatchItemData>> _itemDataCache;
  std::vector<int> _waitingItemData;
};
}  // namespace game
