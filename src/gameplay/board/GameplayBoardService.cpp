/*
 * Keeps the items of the board in three lists, for match, booster and event items, each grouped by
 * type, and sizes the walls around them. Items come and go through the register methods; the
 * counts, searches and save data are read from those lists. GetMatchGroup joins the board's list
 * with the tray of MatchService. Initialize empties the lists, so it has to run before the first
 * item registers. The lists hold plain pointers and own nothing.
 */
#include "gameplay/board/GameplayBoardService.h"

#include <algorithm>

#include "LevelItemData.pb.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/tray/MatchService.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(GameplayBoardService);

namespace {
// The walls stand 0.25 outside the layout area on each side, which makes the inner space 9.1 wide
// and 10.5 deep. ThrowStrip shortens the trigger to z from -4 to 5.25.
constexpr float WallRoom = 0.25f, WallThickness = 42, ThrowStrip = 1.25f;
constexpr size_t MatchSize = MatchService::MatchSize;

// The name is looked up by the number of the class, so the array must keep the order of ItemClass
// and grow with it.
[[noreturn]] void RefuseClass(ItemClass itemClass) {
  static constexpr const char* names[] = {"MatchItem", "BoosterItem", "EventItem"};
  throw std::logic_error(std::string("Unhandled item class: ") + names[int(itemClass)] + "!");
}
bool IsStatic(const BaseItem* item) {
  return item->ItemState() == ItemState::Static;
}
}  // namespace

void GameplayBoardService::Initialize() {
  if (_frameWidth == 0) _frameWidth = _frame->Size().x;  // later tries find the frame already narrowed by FitScreen
  FitScreen();
  SetBoardColliders({X + 2 * WallRoom, Y, Z + 2 * WallRoom}, WallThickness);
  _matchItems.Clear();
  _boosterItems.Clear();
  _eventItems.Clear();
  _distanceCalculator->Initialize();
}

void GameplayBoardService::FitScreen() {
  const auto& camera = CameraService::Instance();
  _background->SetLocalScale({camera.ScreenWidth() / 10, 1, camera.ScreenHeight() / 10 * 1.075f});
  // On a narrow screen the frame gets narrower, or it would be cut off. The board inside needs the same room
  // everywhere.
  _frame->SetSize({std::min(camera.ScreenWidth(), _frameWidth), _frame->Size().y});
}

// `size` is the inner space, and each wall is centred half its thickness beyond it: with a width
// of 9.1 and w = 42 the east wall has its centre at 25.55 and its inner face at 4.55. The outer
// sizes add w on both sides, so that the walls overlap at the edges and leave no gap.
void GameplayBoardService::SetBoardColliders(Vec3 size, float w) {
  const auto place = [](SceneObject& wall, Vec3 scale, Vec3 position) {
    wall.SetLocalScale(scale);
    wall.SetLocalPosition(position);
  };
  const float outX = size.x + 2 * w, outY = size.y + 2 * w, outZ = size.z + 2 * w;
  place(*_colliderBottom, {outX, w, outZ}, {0, -w / 2, 0});
  place(*_colliderTop, {outX, w, outZ}, {0, size.y + w / 2, 0});
  place(*_colliderEast, {w, outY, outZ}, {(size.x + w) / 2, size.y / 2, 0});
  place(*_colliderWest, {w, outY, outZ}, {-(size.x + w) / 2, size.y / 2, 0});
  place(*_colliderNorth, {outX, outY, w}, {0, size.y / 2, (size.z + w) / 2});
  place(*_colliderSouth, {outX, outY, w}, {0, size.y / 2, -(size.z + w) / 2});
  // The trigger leaves out a strip at the near side, through which thrown items come in.
  place(*_trigger, {size.x, size.y, size.z - ThrowStrip}, {0, size.y / 2, ThrowStrip / 2});
}

// The overload follows the static type of the argument. A class that does not belong to it throws,
// instead of landing in a wrong list.
void GameplayBoardService::RegisterItem(BaseItem& item, ItemClass itemClass) {
  if (itemClass != ItemClass::BoosterItem) RefuseClass(itemClass);
  _boosterItems.Add(item);
}
void GameplayBoardService::DeregisterItem(BaseItem& item, ItemClass itemClass) {
  if (itemClass != ItemClass::BoosterItem) RefuseClass(itemClass);
  _boosterItems.Remove(item);
}
void GameplayBoardService::RegisterItem(MatchItem& item, ItemClass itemClass) {
  if (itemClass == ItemClass::BoosterItem) RefuseClass(itemClass);
  (itemClass == ItemClass::MatchItem ? _matchItems : _eventItems).Add(item);
}
// Remove ignores an item that is in no list, so a second call has no effect.
void GameplayBoardService::DeregisterItem(MatchItem& item, ItemClass itemClass) {
  if (itemClass == ItemClass::BoosterItem) RefuseClass(itemClass);
  (itemClass == ItemClass::MatchItem ? _matchItems : _eventItems).Remove(item);
}

std::vector<BaseItem*> GameplayBoardService::GetAllItems() const {
  std::vector<BaseItem*> all;
  const auto add = [&all](const auto& registry) {
    for (const auto& group : registry.Groups()) all.insert(all.end(), group.Items.begin(), group.Items.end());
  };
  add(_matchItems);
  add(_boosterItems);
  add(_eventItems);
  return all;
}
int GameplayBoardService::GetItemCount() const {
  const auto count = [](const auto& registry) {
    size_t sum = 0;
    for (const auto& group : registry.Groups()) sum += group.Items.size();
    return int(sum);
  };
  return count(_matchItems) + count(_boosterItems) + count(_eventItems);
}
// Counts match items only; booster and event items are left out.
int GameplayBoardService::GetItemCount(int itemType) const {
  const auto* group = _matchItems.Find(itemType);
  return group ? int(group->Items.size()) : 0;
}
int GameplayBoardService::GetMatchItemCount() const {
  size_t count = 0;
  for (const auto& group : _matchItems.Groups()) count += group.Items.size();
  return int(count);
}
Vec3 GameplayBoardService::FindPlaceInside(Vec3 place) const {
  constexpr Vec3 most(X / 2 + WallRoom, Y, Z / 2 + WallRoom), least(-most.x, 0, -most.z);
  // Clamping leaves a place within the walls unchanged. Any other moves above the highest item and
  // at least 1 away from each wall: with the highest item at 4, {6, 3, 0} becomes {3.55, 5, 0}.
  if (glm::clamp(place, least, most) == place) return place;
  constexpr float clearance = 1;
  return glm::clamp({place.x, GetMaxY() + clearance, place.z}, least + clearance, most - clearance);
}
float GameplayBoardService::GetMaxY() const {
  float highest = 0;
  const auto look = [&highest](const auto& registry) {
    for (const auto& group : registry.Groups())
      for (const auto* item : group.Items) highest = std::max(highest, item->Object().Position().y);
  };
  look(_matchItems);
  look(_boosterItems);
  look(_eventItems);
  return highest;
}

std::vector<MatchItem*> GameplayBoardService::GetAllItemsOfType(int itemType) const {
  const auto* group = _matchItems.Find(itemType);
  return group ? group->Items : std::vector<MatchItem*>();
}
std::vector<MatchItem*> GameplayBoardService::GetAllMatchItems(GoalFilter filter, int minCount,
                                                               int itemTypeFilter) const {
  std::vector<MatchItem*> items;
  for (const auto& group : _matchItems.Groups()) {
    if (itemTypeFilter != -1 && itemTypeFilter != group.ItemType) continue;
    // Counts the items in every state, static or not.
    if (int(group.Items.size()) < minCount) continue;
    if (GoalService::Instance().Passes(filter, group.ItemType))
      items.insert(items.end(), group.Items.begin(), group.Items.end());
  }
  return items;
}
bool GameplayBoardService::AreThereAnyGoalMatchItemsInsideBoard() const {
  return std::ranges::any_of(GetAllMatchItems(GoalFilter::Goals, 1), IsStatic);
}

// Caps the tray's share at one less than a full group, so at least one item has to come from the
// board. With a group of three, two in the tray and one on the board are enough, but three in the
// tray and none on the board are not.
static size_t CountForGroup(int itemType) {
  return std::min<size_t>(MatchService::Instance().GetCollectedMatchItemsWithSpecificType(itemType).size(),
                          MatchSize - 1);
}
bool GameplayBoardService::HasMatchGroup(int itemType) const {
  return CountForGroup(itemType) + size_t(GetItemCount(itemType)) >= MatchSize;
}
std::vector<MatchItem*> GameplayBoardService::GetMatchGroup(int itemType) {
  // This check also guarantees that the type is listed below and has enough items to fill the
  // group: with one in the tray, two are taken from the board.
  if (!HasMatchGroup(itemType)) return {};
  auto& tray = MatchService::Instance();
  auto* onBoard = _matchItems.Find(itemType);
  const size_t inTray = CountForGroup(itemType);
  std::vector<MatchItem*> group;
  while (group.size() < inTray) group.push_back(tray.RemoveMatchItem(itemType));
  const auto end = onBoard->Items.begin() + long(MatchSize - inTray);
  group.insert(group.end(), onBoard->Items.begin(), end);
  // An emptied group stays listed. Its items deregister again when they are disabled, which then has no effect.
  onBoard->Items.erase(onBoard->Items.begin(), end);
  return group;
}

void GameplayBoardService::ShakeBoard(Vec3 strength, float duration) {
  // Has to come before the position is read: killing a running shake puts the board back to rest.
  // Otherwise a shaken position would be kept as the new rest, and the board would drift with each
  // call.
  _boardShakeTween.Kill();
  const auto rest = [this, position = Object().LocalPosition()] { Object().SetLocalPosition(position); };
  _boardShakeTween = Tween::Shake(Object(), {.Strength = strength, .Vibrato = 20}, duration).OnKill({this, rest});
}

void GameplayBoardService::ClearBoard() {
  OnBoardClear();
  // Handlers are dropped after one call, so whoever wants to hear of the next clearing must
  // subscribe again.
  OnBoardClear = {};
  // Searches the tree, because items that are about to vanish are no longer in the lists.
  for (BaseItem* item : Object().GetAllInTree<BaseItem>()) item->Destroy();
  // Comes after the destruction, so that no pointer to a destroyed item stays listed.
  _matchItems.Clear();
  _boosterItems.Clear();
  _eventItems.Clear();
}

std::vector<LevelItemData> GameplayBoardService::GetBoardData() const {
  std::vector<LevelItemData> data;
  const auto add = [&data](int itemType, size_t count) {
    // A type gets no entry when nothing of it counts. Match items count only while static: of five
    // with one in motion, four are saved.
    if (count == 0) return;
    data.emplace_back().set_itemtype(itemType);
    data.back().set_count(int(count));
  };
  for (const auto& group : _matchItems.Groups())
    if (!GoalService::Instance().IsGoalTypeExist(group.ItemType))
      add(group.ItemType, size_t(std::ranges::count_if(group.Items, IsStatic)));
  for (const auto& group : _boosterItems.Groups()) add(group.ItemType, group.Items.size());
  for (const auto& group : _eventItems.Groups()) add(group.ItemType, group.Items.size());
  return data;
}

void GameplayBoardService::Destroy() {
  // Stopped first, because the callback of the shake still moves the board's object.
  _boardShakeTween.Kill();
  ClearBoard();
}
}  // namespace game
