#pragma once
#include <memory>
#include <string>

#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"

namespace game {
// Holds the rescue level that is played next, or now.
class RescueLevelDataService final : public Service<RescueLevelDataService, ServiceScopeType::ApplicationScope> {
 public:
  RescueLevelDataService();
  ~RescueLevelDataService() override;
  void Reset() override;

  // Null before one is loaded.
  const Data::RescueLevel::RescueLevelData* RescueLevelData() const { return _data.get(); }
  const std::string& LoadedRescueLevelName() const { return _name; }
  // For which of the player's levels it was loaded; -1 for none.
  int LoadedLevelIndex() const { return _loadedLevelIndex; }

  // Reads a level file; null if there is none that can be played.
  static std::unique_ptr<Data::RescueLevel::RescueLevelData> GetRescueLevelData(const std::string& name);
  void LoadRescueLevel(const std::string& name, std::unique_ptr<Data::RescueLevel::RescueLevelData> data);
  bool TryLoadRescueLevel(const std::string& name);

 private:
  std::unique_ptr<Data::RescueLevel::RescueLevelData> _data;
  std::string _name;
  int _loadedLevelIndex = 0;
};
}  // namespace game
