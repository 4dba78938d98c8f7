/*
 * Turns level numbers and names into paths and reads the files there as protobuf messages. Read
 * takes a full path, while ReadShipped first looks the file up among the resources. Numbered
 * shipped levels may come from the folder of a test; downloaded levels and those of developers lie
 * below the data folder of the engine. Nothing is kept between calls, so a file that has been
 * replaced is seen at the next one.
 */
#include "levels/data/FileService.h"

#include <Level.pb.h>
#include <LevelBaseData.pb.h>
#include <LevelData.pb.h>
#include <RescueLevel/RescueLevelData.pb.h>
#include <fmt/format.h>

#include "abtest/services/ClientLevelAbService.h"
#include "database/dao/GeneralDao.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "foundation/logging/LogManager.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/dynamic/LevelBundle.h"

namespace game {
namespace fs = std::filesystem;

namespace {
constexpr auto LevelsFolderName = "Levels", FallbackLevelsFolderName = "DLCFallbackLevels",
               SuperBallFolderName = "SuperBall", DynamicLevelsFolderName = "DynamicLevels",
               DevLevelsFolderName = "DevLevels", MarketingFolderName = "Marketing",
               RescueLevelsFolderName = "RescueLevels", RescueLevelFileExtension = ".rlvl";
// Stage 0 is read as LevelBaseData and the later stages as LevelData. Loaders that take a stage
// therefore expect 1 or more.
constexpr int BaseDataEaseStage = 0, NormalEaseStage = 1;

// A level has some hundred bytes. A file that is larger than a download may be is no level.
constexpr std::uintmax_t LargestFile = LevelBundleContent::MostBytes;

template <class Message>
std::unique_ptr<Message> Read(const fs::path& file) {
  std::error_code error;
  const auto size = fs::file_size(file, error);
  // A missing file is an ordinary case and gives null without a log line. An empty one must be
  // caught here, because protobuf can parse zero bytes into a message of default values.
  if (error || size == 0) return nullptr;
  auto message = std::make_unique<Message>();
  // The size is checked first, so a file that is too large is not loaded into memory. It ends at
  // the same error as one that cannot be parsed.
  const auto bytes = size <= LargestFile ? ReadFile(file) : std::nullopt;
  if (bytes && message->ParseFromString(*bytes)) return message;
  LogManager::LogError(LogTag::Level, "Error reading file: {} is no level", file.string());
  return nullptr;
}

template <class Message>
std::unique_ptr<Message> ReadShipped(const fs::path& folder, const std::string& name, const char* ending = ".lvl") {
  // The stem drops the extension, and `ending` is looked for instead: level_7.lvl is looked up as
  // level_7 with .lvl. It drops directories too, so a subfolder has to be part of `folder`.
  const auto file = Resources::Instance().FindFile((folder / fs::path(name).stem()).string(), {ending});
  return file ? Read<Message>(*file) : nullptr;
}

template <class Message>
std::unique_ptr<Message> ReadLevel(int levelDataNo, int easeStage) {
  const std::string name = LevelDataUtils::GetLevelFileName(levelDataNo, easeStage);
  const std::string& postfix = ClientLevelAbService::Instance().GetLevelDataPathPostfix();
  // A postfix of _B would read from Levels_B. A level that is missing or damaged there comes from
  // the ordinary folder, so a test needs only the levels that it changes.
  if (!postfix.empty())
    if (auto message = ReadShipped<Message>(LevelsFolderName + postfix, name)) return message;
  return ReadShipped<Message>(LevelsFolderName, name);
}

fs::path DevLevelsFolder() {
  return Engine::Instance().Options().Data / LevelsFolderName / DevLevelsFolderName;
}
}  // namespace

std::unique_ptr<LevelBaseData> FileService::LoadBaseProdLevelData(int levelDataNo) {
  return ReadLevel<LevelBaseData>(levelDataNo, BaseDataEaseStage);
}
std::unique_ptr<LevelData> FileService::LoadProdLevelData(int levelDataNo, int easeStage) {
  return ReadLevel<LevelData>(levelDataNo, easeStage);
}

// The postfix of a test does not apply to the fallback folder.
std::unique_ptr<LevelBaseData> FileService::LoadBaseProdItemDlcFallbackLevelData(int levelDataNo) {
  return ReadShipped<LevelBaseData>(FallbackLevelsFolderName,
                                    LevelDataUtils::GetLevelFileName(levelDataNo, BaseDataEaseStage));
}
std::unique_ptr<LevelData> FileService::LoadProdItemDlcFallbackLevelData(int levelDataNo, int easeStage) {
  return ReadShipped<LevelData>(FallbackLevelsFolderName, LevelDataUtils::GetLevelFileName(levelDataNo, easeStage));
}

// This level has no number, and its stages are fixed: 0 for the base and 1 for what is played.
std::unique_ptr<LevelBaseData> FileService::LoadBaseProdSuperBallLevelData() {
  return ReadShipped<LevelBaseData>(fs::path(LevelsFolderName) / SuperBallFolderName,
                                    LevelDataUtils::GetSuperBallLevelFileName(BaseDataEaseStage));
}
std::unique_ptr<LevelData> FileService::LoadProdSuperBallLevelData() {
  return ReadShipped<LevelData>(fs::path(LevelsFolderName) / SuperBallFolderName,
                                LevelDataUtils::GetSuperBallLevelFileName(NormalEaseStage));
}

// The levels of developers are read straight from their path, without a test folder or a fallback.
std::unique_ptr<LevelBaseData> FileService::LoadBaseDevLevelData(int levelDataNo) {
  return Read<LevelBaseData>(DevLevelsFolder() / LevelDataUtils::GetLevelFileName(levelDataNo, BaseDataEaseStage));
}
std::unique_ptr<LevelData> FileService::LoadDevLevelData(int levelDataNo, int easeStage) {
  return Read<LevelData>(DevLevelsFolder() / LevelDataUtils::GetLevelFileName(levelDataNo, easeStage));
}
std::unique_ptr<LevelBaseData> FileService::LoadBaseDevSuperBallLevelData() {
  return Read<LevelBaseData>(DevLevelsFolder() / SuperBallFolderName /
                             LevelDataUtils::GetSuperBallLevelFileName(BaseDataEaseStage));
}
std::unique_ptr<LevelData> FileService::LoadDevSuperBallLevelData() {
  return Read<LevelData>(DevLevelsFolder() / SuperBallFolderName /
                         LevelDataUtils::GetSuperBallLevelFileName(NormalEaseStage));
}
std::unique_ptr<LevelData> FileService::LoadMarketingLevel(int levelDataNo) {
  return Read<LevelData>(DevLevelsFolder() / MarketingFolderName /
                         LevelDataUtils::GetLevelFileName(levelDataNo, NormalEaseStage));
}

std::unique_ptr<LevelData> FileService::LoadLevelData(const fs::path& file) {
  return Read<LevelData>(file);
}
std::unique_ptr<DynamicLevel> FileService::LoadDynamicLevelData(int levelDataNo) {
  // The folder ends in the user id, so its parent is the one that all players shared. For user 42,
  // DynamicLevels/42 is tried first and then DynamicLevels. Only a missing file leads to the
  // parent; a damaged one gives null.
  const fs::path folder = GetDynamicLevelsFolder(), name = LevelDataUtils::GetDynamicLevelFileName(levelDataNo);
  // Earlier versions of the game had one folder for all players.
  return Read<DynamicLevel>(fs::exists(folder / name) ? folder / name : folder.parent_path() / name);
}

std::unique_ptr<RescueLevelData> FileService::LoadRescueLevelData(const std::string& name) {
  const auto updated = GetUpdatedRescueLevelPath(name);
  // A name that is refused is not looked up among the shipped levels either.
  if (!updated) return nullptr;
  if (auto level = Read<RescueLevelData>(*updated)) return level;
  // Deleting matters for FindRescueLevel too, which checks only that a download exists and would
  // go on returning the damaged one. If there was no download, Read gave null as well, and remove
  // does nothing.
  std::error_code ignored;
  fs::remove(*updated, ignored);
  return ReadShipped<RescueLevelData>(RescueLevelsFolderName, name, RescueLevelFileExtension);
}
std::optional<fs::path> FileService::FindRescueLevel(const std::string& name) {
  const auto updated = GetUpdatedRescueLevelPath(name);
  // Gives back nothing for a refused name, and otherwise the download if it is there.
  if (!updated || fs::exists(*updated)) return updated;
  return Resources::Instance().FindFile((fs::path(RescueLevelsFolderName) / name).string(), {RescueLevelFileExtension});
}
std::optional<fs::path> FileService::GetUpdatedRescueLevelPath(const std::string& name) {
  // The parameter is unsigned because std::isalnum is undefined for negative values, which a plain
  // char can have.
  const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; };
  // cave_2 becomes cave_2.rlvl in the folder for downloads; a.b, a/b and an empty name have no
  // path.
  if (name.empty() || !std::ranges::all_of(name, isPlain)) return {};
  return GetUpdatedRescueLevelsFolder() / (name + RescueLevelFileExtension);
}
fs::path FileService::GetUpdatedRescueLevelsFolder() {
  return Engine::Instance().Options().Data / RescueLevelsFolderName;
}
// The path depends on the current user, so it must not be kept across a change of user.
fs::path FileService::GetDynamicLevelsFolder() {
  return Engine::Instance().Options().Data / LevelsFolderName / DynamicLevelsFolderName /
         fmt::to_string(GeneralDao::Instance().CurrentUserId());
}
}  // namespace game
