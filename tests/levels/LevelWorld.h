#pragma once
#include <LevelBaseData.pb.h>
#include <LevelData.pb.h>
#include <fmt/format.h>

#include "levels/data/ItemTagService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelPair.h"
#include "tests/support/GameWorld.h"

namespace game {
// "6 x9/12, food&red x6": items or groups of a level, each with its count and, where it differs, the room kept for it.
struct LevelEntry {
  int Type;
  std::string Group;
  int Count, Size;
};
inline LevelPair MakeLevel(const std::vector<LevelEntry>& board, const std::vector<LevelEntry>& goals = {{3, "", 3, 3}},
                           const std::string& name = "a level") {
  LevelPair level;
  level.Variant.set_name(name);
  level.Variant.set_duration(100);
  const auto add = [](const LevelEntry& from, auto& sizes, LevelItemData& to) {
    sizes.Add(from.Size);
    to.set_itemtype(from.Type);
    to.set_data(from.Group);
    to.set_count(from.Count);
  };
  for (const auto& goal : goals) add(goal, *level.Base.mutable_goalmaxsizes(), *level.Variant.add_goals());
  for (const auto& entry : board) add(entry, *level.Base.mutable_boardmaxsizes(), *level.Variant.add_board());
  return level;
}
// The board as "6 x9/12 ": type, count and room of each entry.
inline std::string DescribeBoard(const LevelPair& level) {
  std::string text;
  for (int i = 0; i < level.Variant.board_size(); ++i)
    text += fmt::format("{} x{}/{} ", level.Variant.board(i).itemtype(), level.Variant.board(i).count(),
                        level.Base.boardmaxsizes(i));
  return text;
}

// A world with nine kinds of things and the application's services.
class LevelWorld : public GameWorld {
 public:
  static constexpr auto Items =
      "3,apple,base,food,red,,round,small\n4,cherry,base,food,red,,round,small\n"
      "5,berry,base,food,red,fruit,oval,small\n6,drum,base,toy,blue,,round,large\n7,kite,base,toy,red,,flat,large\n"
      "8,crown,royal,home,red,,round,large\n9,throne,royal,home,blue,,square,large\n"
      "10,harp,base,music,red,,long,large\n11,sofa,away,home,red,,square,medium\n12,lamp,base,home,blue,,long,medium\n";

  explicit LevelWorld(std::map<std::string, std::string> files = {})
      : GameWorld(
            {ServiceScopeType::ApplicationScope, ServiceScopeType::GeneralDataScope, ServiceScopeType::UserDataScope},
            WithItems(std::move(files))) {
    ItemTypeService::Instance().Initialize();
    ItemTagService::Instance().Initialize();
  }

 private:
  static std::map<std::string, std::string> WithItems(std::map<std::string, std::string> files) {
    files["ItemTypes.csv"] = Items;
    files.try_emplace("Datasets/LevelTable.csv", "level,target");
    return files;
  }
};
}  // namespace game
