// levels OUT             makes the level files from content/Levels, with those that stand in for missing levels
// levels --play [FILE]   plays every level of the sheet, or of another one, many times and tells which are not worth it
// levels --curve [FILE]  shows how hard the levels are one after another
// levels --real FIRST LAST STEP [FILE]  shows the same for every STEP-th level from FIRST to LAST, in the real game
// levels --draft COUNT   drafts levels by the rules of Draft.cpp and prints a sheet
// levels --fetch URL     prints a sheet that lies on the web
#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <span>

#include "Curve.h"
#include "Draft.h"
#include "Packs.h"
#include "RescueSheet.h"
#include "Rules.h"
#include "Trial.h"
#include "engine/Engine.h"
#include "engine/core/Unicode.h"
#include "engine/files/Files.h"
#include "engine/web/WebClient.h"
#include "foundation/data/ServerJson.h"
#include "foundation/texts/TextParts.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataParserUtil.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/LevelSheet.h"

using namespace game;
namespace fs = std::filesystem;

namespace {
const fs::path Sources = fs::path(CONTENT_SOURCES) / "Levels";

std::string Read(const fs::path& file) {
  auto content = engine::ReadFile(file);
  if (!content) throw std::runtime_error(file.string() + " cannot be read");
  // The game refuses a level with any other letters.
  const auto wrong = std::ranges::mismatch(*content, engine::ToText(engine::ToCharacters(*content))).in1;
  if (wrong != content->end())
    throw std::runtime_error(fmt::format("{}: line {} has letters that are not in UTF-8", file.string(),
                                         1 + std::count(content->begin(), wrong, '\n')));
  return *content;
}

// The game takes the level of each pack from content/PackData, the rules of the sheet take it from Packs.h.
void CheckPacks() {
  for (const auto& entry : fs::directory_iterator(fs::path(CONTENT_SOURCES) / "PackData")) {
    const auto pack = ServerJson::Parse(Read(entry.path()));
    const auto known = std::ranges::find(Packs, pack["PackTag"].Text(), &Pack::Tag);
    if (known == Packs.end() || known->FirstLevel != pack["UnlockLevel"].Integer())
      throw std::runtime_error(entry.path().string() + ": tools/levels/Packs.h names another level");
  }
}

// After the end of the sheet, players go on with its last levels, again and again. Players who have downloaded no pack
// play the fallback levels. Both numbers keep the rhythm of the hills, which comes again every twenty levels.
constexpr int FallbackLevels = 1000, Repeated = 800;

struct Download : engine::Life {
  std::optional<engine::WebResult> Result;
};
std::string Fetch(const std::string& url) {
  engine::EngineOptions options;
  options.Headless = true;
  engine::Engine engine(options);
  engine::WebRequest request;
  request.Url = url;
  Download download;
  engine::WebClient::Instance().Send(
      request, {&download, [&download](const engine::WebResult& result) { download.Result = result; }});
  while (!download.Result) engine.Frame(0);
  if (!download.Result->IsGood())
    throw std::runtime_error(fmt::format("Error downloading: {} {}", download.Result->Status, download.Result->Error));
  return download.Result->Body;
}

int Report(const LevelSheet& sheet, const ItemTypeTable& items) {
  constexpr int attempts = 60;
  const Tester tester(items);
  int faults = 0;
  fmt::print("{:28} {:>5} {:>5} {:>5} {:>5} {:>5} {:>5} {:>5} {:>5} {:>6}\n", "level", "items", "kinds", "goals",
             "time", "taps", "won%", "tray%", "left%", "blind%");
  const LevelBaseData* base = nullptr;
  for (const auto& row : sheet.Rows) {
    if (row.Variant == 0) {
      base = &row.Base;
      continue;
    }
    const LevelPair level{*base, row.Data};
    const double duration = row.Data.duration();
    const Trial everybody = tester.Play(level, duration, Ordinary, attempts);
    const Trial expert = tester.Play(level, duration, Quick, attempts),
                blind = tester.Play(level, duration, Blind, attempts);
    int things = 0;
    for (const auto& goal : row.Data.goals()) things += goal.count();
    const int goals = things;
    for (const auto& entry : row.Data.board()) things += entry.count();
    const char* fault = expert.Won == 0 ? "cannot be won" : blind.Won > 0.5 ? "is won by chance" : "";
    faults += *fault != 0;
    fmt::print("{:28} {:5} {:5} {:5} {:5} {:5.0f} {:5.0f} {:5.0f} {:5.0f} {:6.0f} {}\n", row.Data.name(), things,
               row.Data.goals_size() + row.Data.board_size(), goals, row.Data.duration(), everybody.Taps,
               everybody.Won * 100, everybody.TrayFull * 100, 100 - 100 * everybody.MedianSeconds() / duration,
               blind.Won * 100, fault);
  }
  return faults;
}

struct Span {
  int First, Last;
};
// The levels from 1 to `lastNumber`: those of the sheet until `last`, and then `repeated` again and again.
LevelSheet GoOnUntil(int lastNumber, const LevelSheet& sheet, int last, Span repeated) {
  LevelSheet all;
  for (int number = 1; number <= lastNumber; ++number) {
    const int from =
        number <= last ? number : repeated.First + (number - last - 1) % (repeated.Last - repeated.First + 1);
    for (const auto& row : std::ranges::equal_range(sheet.Rows, from, {}, &LevelSheet::Row::LevelNo)) {
      all.Rows.push_back(row);
      all.Rows.back().LevelNo = number;
      all.Rows.back().Base.set_no(number);
      all.Rows.back().Data.set_no(number);
    }
  }
  return all;
}

bool Make(const fs::path& out, const LevelSheet& sheet, const LevelDataParserUtil::ItemNameLookup& lookup) {
  const fs::path levels = out / "Levels", superBall = levels / "SuperBall", fallback = out / "DLCFallbackLevels";
  for (const auto& folder : {superBall, fallback}) fs::create_directories(folder);
  const int last = sheet.Rows.back().LevelNo;
  const Span repeated{std::max(1, last - Repeated + 1), last};
  const LevelSheet all = GoOnUntil(LevelDataService::ClientLevelFileCount, sheet, last, repeated);
  const LevelSheet standIns = GoOnUntil(FallbackLevels, sheet, 0, {FirstStandIn, LastStandIn});
  return LevelDataParserUtil::WriteLevels(all, levels) && LevelDataParserUtil::WriteLevels(standIns, fallback) &&
         LevelDataParserUtil::ParseSuperBallTutorialLevel(Read(Sources / "SuperBall.csv"), superBall, lookup);
}
}  // namespace

int main(int count, char** values) try {
  const std::span<char*> words(values + 1, size_t(count - 1));
  if (words.empty())
    return fmt::print(
               "levels OUT | --play [FILE] | --curve [FILE] | --real FIRST LAST STEP [FILE] | --draft COUNT | --fetch "
               "URL\n"),
           2;
  const std::string mode = words[0];
  engine::Log::SetConsole(false);
  const auto errors = engine::Log::Listen([](engine::LogKind kind, std::string_view message) {
    if (kind == engine::LogKind::Error) fmt::print(stderr, "{}\n", message);
  });

  if (mode == "--fetch" && words.size() > 1) return fmt::print("{}", Fetch(words[1])), 0;
  const bool isMaking = !mode.starts_with("--");
  const fs::path table = fs::path(isMaking ? mode : CONTENT_MADE) / "ItemTypes.csv";
  const ItemTypeTable items = ItemTypeParserUtil::ParseCsvToDictionary(Read(table));
  const auto lookup = [&](const std::string& name) {
    const int* id = items.TryGetByValue(name);
    return id ? *id : ItemTypeService::MissingItemIndex;
  };
  if (mode == "--draft") return fmt::print("{}", DraftLevels(items, words.size() > 1 ? std::stoi(words[1]) : 200)), 0;

  const bool isReal = mode == "--real" && words.size() > 3;
  const size_t fileWord = isReal ? 4 : 1;
  const fs::path file = words.size() > fileWord ? fs::path(words[fileWord]) : Sources / "Levels.csv";
  auto sheet = LevelDataParserUtil::ReadLevels(Read(file), lookup);
  if (!sheet) return 1;
  LeaveOutLaterPacks(*sheet, items);
  if (mode == "--play") return Report(*sheet, items) > 0;
  if (mode == "--curve") return PrintCurve(*sheet, items), 0;
  if (isReal) return PrintRealCurve(*sheet, items, {std::stoi(words[1]), std::stoi(words[2]), std::stoi(words[3])}), 0;
  CheckPacks();
  const auto broken = FindBrokenRules(*sheet, items, fs::path(mode) / "Meshes");
  const auto rescueLookup = [&](const std::string& name) {
    return name == "LifeRing" ? ItemTypeService::LifeRingItemIndex : lookup(name);
  };
  if (broken.empty()) MakeRescueLevels(Read(Sources / "Rescue.csv"), rescueLookup, fs::path(mode) / "RescueLevels");
  for (const auto& line : broken) fmt::print(stderr, "{}\n", line);
  return !broken.empty() || !Make(mode, *sheet, lookup);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
