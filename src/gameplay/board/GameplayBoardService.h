#pragma once
#include <array>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/tweens/Tween.h"
#include "foundation/scopes/Service.h"
#include "gameplay/board/GameplayDistanceCalculator.h"
#include "gameplay/goals/GoalFilter.h"
#include "gameplay/items/BaseItem.h"
#include "levels/data/LevelMessages.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class MatchItem;

// Items by their type. Types are in the order in which their first item came, items in the order in which they came.
template <class T>
class ItemRegistry {
 public:
  struct Group {
    int ItemType;
    std::vector<T*> Items;
  };
  void Add(T& item) {
    Group* group = Find(item.ItemType());
    if (!group) group = &_groups.emplace_back(Group{item.ItemType(), {}});
    group->Items.push_back(&item);
  }
  void Remove(T& item) {
    Group* group = Find(item.ItemType());
    if (!group || std::erase(group->Items, &item) == 0) return;
    if (group->Items.empty()) _groups.erase(_groups.begin() + (group - _groups.data()));
  }
  Group* Find(int itemType) {
    for (Group& group : _groups)
      if (group.ItemType == itemType) return &group;
    return nullptr;
  }
  const Group* Find(int itemType) const { return const_cast<ItemRegistry*>(this)->Find(itemType); }
  const std::vector<Group>& Groups() const { return _groups; }
  void Clear() { _groups.clear(); }

 private:
  std::vector<Group> _groups;
};

// The board of a match level: its walls, and the lists of all that lies on it. Items enter and leave the lists by
// themselves. Its origin is the middle of its floor.
class GameplayBoardService final : public ComponentService<GameplayBoardService, ServiceScopeType::GameplayScope> {
 public:
  // Width, height and depth, by which items are laid out; the walls leave a little more room.
  static constexpr float X = 8.6f, Y = 55, Z = 10;

  void Initialize();
  // Call when the size of the screen has changed.
  void FitScreen();
  void Destroy() override;

  Collider& ThrowCollider() const { return *_throwCollider; }
  GameplayDistanceCalculator& DistanceCalculator() const { return *_distanceCalculator; }

  void RegisterItem(BaseItem& item, ItemClass itemClass);
  void RegisterItem(MatchItem& item, ItemClass itemClass);
  void DeregisterItem(BaseItem& item, ItemClass itemClass);
  void DeregisterItem(MatchItem& item, ItemClass itemClass);

  int GetItemCount() const;
  int GetItemCount(int itemType) const;
  int GetMatchItemCount() const;
  // The place itself, or one above the heap if it lies outside the walls.
  Vec3 FindPlaceInside(Vec3 place) const;
  // Of the highest item; 0 for an empty board.
  float GetMaxY() const;
  // Match items, then booster items, then those of events.
  std::vector<BaseItem*> GetAllItems() const;
  // The oldest first.
  std::vector<MatchItem*> GetAllItemsOfType(int itemType) const;
  // All items of each type that has at least `minCount` of them; an `itemTypeFilter` of -1 accepts every type.
  std::vector<MatchItem*> GetAllMatchItems(GoalFilter filter, int minCount, int itemTypeFilter = -1) const;
  bool AreThereAnyGoalMatchItemsInsideBoard() const;
  // Takes out three items of a type for the magnet: those in the tray first, then the oldest on the board. Returns
  // nothing, and takes nothing, if there are fewer than three.
  std::vector<MatchItem*> GetMatchGroup(int itemType);
  bool HasMatchGroup(int itemType) const;

  void ShakeBoard(Vec3 strength, float duration);
  void ClearBoard();
  Event<> OnBoardClear;
  // For the save of a level: what lies here besides goal items.
  std::vector<LevelItemData> GetBoardData() const;

 private:
  void SetBoardColliders(Vec3 size, float thickness);

  Ref<Collider> _throwCollider;
  Ref<GameplayDistanceCalculator> _distanceCalculator;
  Ref<SceneObject> _colliderEast, _colliderWest, _colliderNorth, _colliderSouth, _colliderTop, _colliderBottom,
      _trigger, _background;
  Ref<SpriteRenderer> _frame;  // the wooden frame around the felt
  float _frameWidth = 0;       // on a screen that is wide enough
  ItemRegistry<MatchItem> _matchItems, _eventItems;
  ItemRegistry<BaseItem> _boosterItems;
  Tween _boardShakeTween;
  FIELDS(Component, _throwCollider, _distanceCalculator, _colliderEast, _colliderWest, _colliderNorth, _colliderSouth,
         _colliderTop, _colliderBottom, _trigger, _background, _frame)
};
}  // namespace game
