/*
 * Finds the font material for a name by trying its possible spellings in turn, and falls back to a
 * default one. Names are taken as tokens between underscores, and the token "Masked" tells the two
 * twins apart.
 */
#include "foundation/texts/FontMaterialUtil.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <sstream>

#include "engine/files/Resources.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
const std::string MaskedToken = "Masked";

std::shared_ptr<Material> Find(const std::string& name) {
  return Resources::Instance().Load<Material>("Fonts/" + name);
}
}  // namespace

// Empty tokens vanish, so doubled underscores do not matter. A name that already has the wanted
// form gives one candidate.
std::vector<std::string> FontMaterialUtil::BuildCandidates(const std::string& name, bool toMasked) {
  std::vector<std::string> tokens;
  std::istringstream parts(name);
  for (std::string token; std::getline(parts, token, '_');)
    if (!token.empty()) tokens.push_back(token);
  const auto joined = [](const std::vector<std::string>& all) { return fmt::format("{}", fmt::join(all, "_")); };
  if (!toMasked) std::erase(tokens, MaskedToken);
  if (!toMasked || std::ranges::find(tokens, MaskedToken) != tokens.end()) return {joined(tokens)};
  std::vector<std::string> second = tokens, last = tokens;
  // "AguBlack_Green" becomes "AguBlack_Masked_Green" here and "AguBlack_Green_Masked" below.
  // Without any token the insertion must be at the beginning, hence the offset of 0.
  second.insert(second.begin() + !second.empty(), MaskedToken);
  last.push_back(MaskedToken);
  return {joined(second), joined(last)};
}

std::shared_ptr<Material> FontMaterialUtil::Get(const std::string& name, bool toMasked) {
  // Blank names go straight to the default, without the error in the log.
  if (name.find_first_not_of(" \t") == name.npos) return GetFallback(toMasked);
  for (const std::string& candidate : BuildCandidates(name, toMasked))
    if (auto material = Find(candidate)) return material;
  LogManager::LogError(LogTag::Debug, "Font material not found for name '{}' (toMasked={})", name,
                       toMasked ? "True" : "False");
  return GetFallback(toMasked);
}
std::shared_ptr<Material> FontMaterialUtil::GetFallback(bool toMasked) {
  return Find(toMasked ? "AguBlack_Masked_Default" : "AguBlack_Default");
}
}  // namespace game
