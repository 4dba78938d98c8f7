#pragma once
#include <getTeamInfoMessage.pb.h>

#include "analytics/AnalyticsCommonDataService.h"
#include "backend/BackendService.h"
#include "backend/CommandOf.h"
#include "backend/GameBackendService.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/GeneralDao.h"
#include "foundation/scopes/ScopeManager.h"
#include "player/TimeService.h"
#include "system/FocusService.h"
#include "tests/support/FakeServer.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/World.h"

// Only the player's data and the connection to the game server, in a game that can be killed at any moment.
struct BackendWorld : World {
  explicit BackendWorld(int64_t userId = 57, std::vector<std::filesystem::path> content = {})
      : World({{"Settings/Backend.json", R"({"Address": "https://server.example"})"}},
              {.Content = std::move(content), .MakeWebClient = [] { return std::make_unique<FakeServer>(); }}) {
    Start();
    if (userId) game::DatabaseHelperService::Instance().OpenUserDatabase(userId);
  }
  void Start() {
    using enum game::ServiceScopeType;
    Scopes.emplace();
    Scopes->CreateScope(GeneralApplicationScope);
    Scopes->CreateScope(ApplicationScope);
    game::SceneObject& services = Scopes->GetServiceScope(ApplicationScope)->ScopeObject();
    services.Add<game::FocusService>();
    game::AnalyticsCommonDataService::Instance().Initialize({});
    game::DatabaseHelperService::Instance().Initialize();
    game::DatabaseHelperService::Instance().OpenUserDatabase(game::GeneralDao::Instance().CurrentUserId());
    services.Add<game::TimeService>().Initialize();
    services.Add<game::BackendService>();
    game::GameBackendService::Instance().Initialize();
  }
  // Kills the game at this moment and starts it again with the files that it has left. `change` may alter them before.
  void KillAndStart(const std::function<void(const std::filesystem::path& data)>& change = {}) {
    const auto data = Engine().Options().Data, kept = Folder() / "kept";
    CopyData(data, kept);
    if (change) change(kept);
    Scopes.reset();
    Server().Waiting.clear();
    Frame();
    std::filesystem::rename(data, Folder() / "left");  // a worker may still write there
    std::filesystem::rename(kept, data);
    std::error_code ignored;
    std::filesystem::remove_all(Folder() / "left", ignored);
    Start();
  }
  FakeServer& Server() { return FakeServer::Instance(); }
  // Gives sound answers until no request is waiting.
  void AnswerAll() {
    while (!Server().Waiting.empty()) {
      Server().Answer();
      Frame();
    }
  }

  std::optional<game::ScopeManager> Scopes;
};

// A command that is not stored. It adds to `ends` how it has ended.
class AskTeam final
    : public game::CommandOf<game::pb::GET_TEAM_INFO_MSG, game::pb::GetTeamInfoMessage, game::pb::GetTeamInfoMessage> {
 public:
  explicit AskTeam(std::string& ends, game::CommandRules rules = {}) : CommandOf(rules), _ends(ends) {}

 private:
  void OnReply(const Answer&) override { _ends += "answered "; }
  void OnFailure(game::ReplyReason reason) override { _ends += game::EnumText(reason) + " "; }
  std::string& _ends;
};
