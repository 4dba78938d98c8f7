/*
 * Reads a downloaded bundle and keeps the levels that obey the rules of the game. Read unpacks and
 * parses the bytes, pairs each level with the announced entry at the same position, and checks it
 * with the FindFault functions, which return the reason for a rejection or an empty text. A bundle
 * that is broken as a whole throws, while a single bad level only adds to Faults.
 */
#include "levels/dynamic/LevelBundle.h"

#include <LevelBundle.pb.h>
#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "backend/WebRequestService.h"
#include "foundation/helpers/ZipReader.h"
#include "levels/data/LevelDataParserUtil.h"
#include "levels/data/LevelDataUtils.h"

namespace game {
namespace {
// Returns the first entry that is not a folder; later ones are not looked at.
std::string Unpack(std::string_view bundle) {
  ZipReader zip(bundle);
  while (const auto entry = zip.Next()) {
    if (entry->Name.ends_with('/')) continue;
    // Checked before the entry is read, so that a small zip cannot unpack into more memory than
    // the limit.
    if (entry->Size > LevelBundleContent::MostBytes) throw std::runtime_error("holds too much");
    return zip.Read();
  }
  throw std::runtime_error("holds no file");
}

std::string FindFault(const LevelBaseData& base) {
  for (const auto* sizes : {&base.goalmaxsizes(), &base.boardmaxsizes()})
    for (const int size : *sizes)
      if (size < 3 || size % 3 != 0) return fmt::format("{} is no room for whole matches", size);
  const bool isWide = size_t(base.goalmaxsizes_size()) > LevelDataParserUtil::MaxGoalCount ||
                      size_t(base.boardmaxsizes_size()) > LevelDataParserUtil::MaxBoardCount;
  return isWide ? "it has too many entries" : "";
}

std::string FindFault(const DynamicLevel& level) {
  const LevelBaseData& base = level.base();
  if (auto fault = FindFault(base); !fault.empty()) return fault;
  for (const LevelData& variant : level.variants()) {
    const bool isLast = &variant == &*level.variants().rbegin();
    // Each variant but the last needs an ease above 0, and the last one must have none: 5, 3, 0
    // passes, while 5, 0, 3 fails at the second and 5, 3 at the last.
    if ((variant.ease() <= 0) != isLast) return "only the last variant lasts for ever";
    if (auto fault = LevelDataUtils::FindFault(base, variant); !fault.empty()) return fault;
    if (const auto rule = LevelDataUtils::FindBrokenRule(base, variant); !rule.empty()) return std::string(rule);
    if (auto trap = LevelDataUtils::FindTrap(variant); !trap.empty()) return trap;
  }
  // Without variants the loop above checks nothing, so this case is caught here.
  return level.variants().empty() ? "it has no variant" : "";
}
}  // namespace

int DynamicLevelUrlConfigData::LowestLevel() const {
  // Levels must not be empty, since there is no minimum of nothing.
  return std::ranges::min(Levels, {}, &DynamicLevelEntity::Id).Id;
}

std::string DynamicLevelUrlConfigData::Describe() const {
  std::string text = fmt::format("url: {}\nrequestID: {}", WebRequestService::WithoutParameters(Url), RequestId);
  for (const auto& level : Levels)
    text += fmt::format("\nlevel: {}, hash: {}, priority: {}, isForced: {}, isIntro: {}", level.Id, level.Hash,
                        level.Priority, level.IsForced, level.IsIntro);
  return text;
}

LevelBundleContent LevelBundleContent::Read(const DynamicLevelUrlConfigData& config, std::string_view bundle,
                                            bool isZip) {
  const std::string unpacked = isZip ? Unpack(bundle) : std::string(bundle);
  LevelBundle levels;
  // Unpack has checked zipped data already; the size test here also covers a bundle that came
  // unzipped.
  if (unpacked.size() > MostBytes || !levels.ParseFromString(unpacked)) throw std::runtime_error("is no level bundle");
  // Fewer levels than announced are accepted and belong to the first entries. More would read past
  // the end of config.Levels.
  if (size_t(levels.levels_size()) > config.Levels.size())
    throw std::runtime_error(fmt::format("holds {} levels in place of {}", levels.levels_size(), config.Levels.size()));
  LevelBundleContent content;
  for (int i = 0; i < levels.levels_size(); ++i) {
    // The position decides, also after a fault: if the second of three levels is left out, the
    // third still gets the third entry.
    const DynamicLevelEntity& entry = config.Levels[size_t(i)];
    if (const auto fault = FindFault(levels.levels(i)); !fault.empty())
      content.Faults.push_back(fmt::format("Level {} is left out: {}", entry.Id, fault));
    else
      content.Levels.push_back({entry, levels.levels(i).SerializeAsString()});
  }
  return content;
}
}  // namespace game
