/*
 * Maps the test's text, in any letter case, to a folder postfix: "test" gives "A", the control
 * words give none. Empty text keeps the present postfix, and an unknown word throws before
 * anything changes.
 */
#include "abtest/services/ClientLevelAbService.h"

#include <algorithm>

#include "abtest/services/AbData.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextParts.h"

namespace game {
void ClientLevelAbService::Initialize(const std::string& data) {
  const std::string key = ToLowerCase(data);
  if (key.empty()) return;
  LogManager::LogInfo(LogTag::AbTest, "Client level AB service initializing with data: {}", key);
  if (key != "test" && !IsOneOf(key, {"control", "not-available"}))
    throw std::runtime_error("Undefined client level AB key received! Key: " + key);
  _postfix = key == "test" ? "A" : "";
}
}  // namespace game
