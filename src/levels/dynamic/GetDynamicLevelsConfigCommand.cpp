/*
 * Asks the server for levels and passes its offer on. The constructor fills the request with the
 * player's state, OnBeforeSend logs how long the command has waited, and then either OnReply or
 * OnFailure handles the outcome. A good reply holds bundles whose levels are described by parallel
 * lists; Convert joins these into one entry per level. The usable bundles go to
 * DynamicLevelDownloadService, which is not called after an error or a failure.
 */
#include "levels/dynamic/GetDynamicLevelsConfigCommand.h"

#include "analytics/GameAnalytics.h"
#include "backend/WebRequestService.h"
#include "events/crownrush/CrownRushEventService.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "levels/dynamic/DynamicLevelDownloadService.h"
#include "superball/SuperBallService.h"

namespace game {
static constexpr auto Tag = LogTag::DynamicLevel;

// The state of the player's events is read here and not at sending, so a command that waits
// carries the values from its creation.
GetDynamicLevelsConfigCommand::GetDynamicLevelsConfigCommand(int levelIndex, const std::string& levelName,
                                                             int itemPackId, int introProgress,
                                                             std::string_view triggerReason) {
  _request.set_appversion(Constants::CalculateBundleVersion(Constants::GameVersion().ToString()));
  _request.set_level(levelIndex);
  _request.set_levelname(levelName);
  _request.set_introprogress(introProgress);
  _request.set_itempackid(itemPackId);
  _request.set_triggerreason(std::string(triggerReason));
  _request.set_superballwincount(SuperBallService::Instance().CurrentProgress());
  _request.set_issuperballactive(SuperBallService::Instance().IsSuperBallActive());
  _request.set_chiefstoolstage(CrownRushEventService::Instance().CurrentStage());
  LogManager::LogInfo(Tag,
                      "{}-{} Command created with appVersion: {}, levelNo: {}, levelName: {}, introProgress: {}, "
                      "packId: {}, triggerReason: {}",
                      levelIndex, triggerReason, _request.appversion(), levelIndex, levelName, introProgress,
                      itemPackId, triggerReason);
}

void GetDynamicLevelsConfigCommand::OnBeforeSend() {
  const double now = Clock::Instance().RealTime();
  // The last number is the time in seconds between creation and sending. Level and trigger reason
  // open this line as they do the one from the constructor, so the two can be matched in the log.
  LogManager::LogInfo(Tag, "{}-{}-{:.2f}-{:.2f} Backend command is sent", _request.level(), _request.triggerreason(),
                      now, now - _created);
}

// No value if the lists are invalid or differ in length.
static std::optional<DynamicLevelUrlConfigData> Convert(const pb::LevelConfigLevels& config, const std::string& id) {
  const int count = config.level_size();
  constexpr int most = 1000;  // each level is looked up in the database at once
  // The lists are read with one common index below, so all must be as long as the list of levels:
  // three levels with two hashes reject the whole bundle. An empty bundle is rejected too, because
  // LowestLevel needs at least one entry.
  if (count == 0 || count > most || count != config.hash_size() || count != config.priority_size() ||
      count != config.isforced_size() || count != config.isintro_size() ||
      std::ranges::any_of(config.level(), [](int level) { return level < 1; }))
    return {};
  // Each bundle carries the id of the reply it came with.
  DynamicLevelUrlConfigData converted{config.url(), id, {}};
  for (int i = 0; i < count; ++i)
    converted.Levels.push_back(
        {config.level(i), config.hash(i), config.priority(i), config.isforced(i), config.isintro(i)});
  return converted;
}

void GetDynamicLevelsConfigCommand::OnReply(const Answer& answer) {
  if (answer.status() != 0) {
    static constexpr std::string_view errors[] = {"Unknown Error", "Service Error", "Timeout Error", "Parse Error"};
    // Status 1 to 3 picks its own text, so 2 gives "Timeout Error". Any other, such as 7 or -1,
    // falls back to entry 0 and stays inside the array.
    const auto error = std::string(errors[answer.status() > 0 && answer.status() < 4 ? answer.status() : 0]);
    GameAnalytics::SendDynamicLevelsErrorData(answer.uniquerequestid(), 0, error);
    return LogManager::LogWarning(Tag, "The server has no levels to offer: {}", error);
  }
  // A bundle that cannot be used is logged and skipped, and the others of the same reply still
  // count.
  std::vector<DynamicLevelUrlConfigData> configs;
  for (const auto& each : answer.levels())
    if (auto config = Convert(each, answer.uniquerequestid()))
      configs.push_back(std::move(*config));
    else
      LogManager::LogError(Tag, "This level bundle cannot be used: {} levels from {}", each.level_size(),
                           WebRequestService::WithoutParameters(each.url()));
  LogManager::LogInfo(
      Tag, "{}",
      configs.empty() ? "No level configs received from backend!" : "Backend command successful reply has come.");
  // Called with an empty list too, when nothing usable was offered.
  DynamicLevelDownloadService::Instance().OnDynamicLevelConfigReplyReceived(std::move(configs));
}
void GetDynamicLevelsConfigCommand::OnFailure(ReplyReason reason) {
  LogManager::LogWarning(Tag, "Backend command has failed. {}", EnumName(reason));
}
}  // namespace game
