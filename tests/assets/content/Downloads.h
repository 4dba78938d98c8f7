#pragma once
#include "assets/content/AssetBundleMapperService.h"
#include "assets/content/AssetCatalogService.h"
#include "engine/files/Files.h"
#include "tests/support/GameWorld.h"
#include "tools/live/GameServer.h"

namespace game {
// A content server with the bundles of this build, and a game that asks it.
struct ContentServer : GameServer {
  explicit ContentServer(bool isThere = true) : GameServer(isThere) {
    ShowFolder("", std::filesystem::path(CONTENT_MADE) / "../online/server");
  }
  std::map<std::string, std::string> Files() const {
    const std::string address = Url().substr(0, Url().size() - 1);
    return {{"Settings/Content.json", R"({"Address": ")" + address + "\"}"}};
  }
  // The path of the only bundle of that name.
  static std::string PathOf(const std::string& name) {
    const std::string folder = "/android/asset-bundles/";
    for (const auto& entry :
         std::filesystem::directory_iterator(std::string(CONTENT_MADE) + "/../online/server" + folder))
      if (const std::string file = entry.path().filename(); file.starts_with(name + "_")) return folder + file;
    throw std::runtime_error("no bundle " + name);
  }
};

class DownloadWorld : public GameWorld {
 public:
  explicit DownloadWorld(const ContentServer& server, std::filesystem::path data = {}, std::string expectedError = {})
      : GameWorld({ServiceScopeType::GeneralApplicationScope, ServiceScopeType::ApplicationScope}, server.Files(),
                  {.Data = std::move(data), .Content = {std::filesystem::path(CONTENT_MADE) / "../online/game"}}) {
    if (!expectedError.empty()) ExpectError(std::move(expectedError));
    AssetCatalogService::Instance().Initialize();
  }
  static AssetBundleHelper& Group(const std::string& name) {
    return AssetBundleMapperService::Instance().GetAssetBundleHelper(name, DLCCatalogType::ItemPack);
  }
  // Starts a download of this group. The returned list gets its answer, as it has those of all downloads before.
  std::vector<bool>& Download(const std::string& name, DownloadRules rules = {}) {
    Group(name).DownloadAssetBundle({&Root(), [this](bool isThere) { _answers.push_back(isThere); }}, rules);
    return _answers;
  }

 private:
  std::vector<bool> _answers;
};
}  // namespace game
