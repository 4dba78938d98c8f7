/*
 * Turns a test's text into a JSON document for ads, or drops it for "control" and empty text, and
 * tells listeners through Changed, except when scopes are closing.
 */
#include "abtest/services/AdAbService.h"

#include "abtest/services/AbData.h"

namespace game {
void AdAbService::Initialize(const std::string& data) {
  if (IsOneOf(data, {"", "control"})) return Reset();
  _adData = ParseAbData(IsOneOf(data, {"not-available", "off"}) ? R"({"adEnabled": false})" : data);
  Changed();
}
void AdAbService::Reset() {
  _adData.reset();
  if (!ScopeManager::Instance().AreScopesClosing()) Changed();
}
}  // namespace game
