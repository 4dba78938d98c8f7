#include "modes/rescue/pile/RescueGameplayAreaService.h"

#include <algorithm>

#include "modes/rescue/pile/RescueLevelItem.h"

namespace game {
namespace {
template <class T>
std::vector<T*> InPlay(const std::vector<Ref<RescueLevelItem>>& items) {
  std::vector<T*> found;
  for (const auto& item : items)
    if (T* wanted = dynamic_cast<T*>(item.Get()); wanted && wanted->CanUseItem()) found.push_back(wanted);
  return found;
}
}  // namespace

void RescueGameplayAreaService::Register(RescueLevelItem& item) {
  _items.emplace_back(&item);
}
void RescueGameplayAreaService::Deregister(const RescueLevelItem& item) {
  std::erase_if(_items, [&](const auto& known) { return !known || known == &item; });
}

std::vector<RescueLevelMatchItem*> RescueGameplayAreaService::GetMatchItems() const {
  auto items = InPlay<RescueLevelMatchItem>(_items);
  std::ranges::sort(items, {}, [](const auto* item) { return std::pair(item->ItemId(), item->Object().Id()); });
  return items;
}
std::vector<RescueLevelRockItem*> RescueGameplayAreaService::GetRockItems() const {
  return InPlay<RescueLevelRockItem>(_items);
}
std::map<int, int> RescueGameplayAreaService::GetRemainingMatchItemCounts() const {
  std::map<int, int> counts;
  for (const RescueLevelMatchItem* item : GetMatchItems()) ++counts[item->ItemId()];
  return counts;
}
void RescueGameplayAreaService::ClearBoard() {
  for (const auto& item : std::exchange(_items, {}))
    if (item && !item->IsInPool()) item->Recycle();
}

float RescueGameplayAreaService::GetBackmostRockT() const {
  const CatmullRomPath* path = GetWorldPath(RescueLevelPathType::Rock);
  float backmost = -1;
  if (path && path->IsValid())
    for (const auto& item : _items)
      if (item && item->CanUseItem() && item->ItemClass() == RescueLevelItemClass::RockItem)
        backmost = std::max(backmost, path->NearestT(Vec2(item->Object().Position())));
  return backmost;
}

const CatmullRomPath* RescueGameplayAreaService::GetWorldPath(RescueLevelPathType type) const {
  const auto found = _worldPaths.find(type);
  return found == _worldPaths.end() ? nullptr : &found->second;
}
}  // namespace game
