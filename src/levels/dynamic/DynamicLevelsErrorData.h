#pragma once
#include <string>

#include "analytics/Payload.h"

namespace engine {
struct WebResult;
}

namespace game {
// Tell why a bundle of levels did not come: in a word, such as "dns_failure", and with all that is known.
std::string DynamicLevelsErrorType(const WebResult& result);
Payload DynamicLevelsErrorData(const std::string& url, const WebResult& result);
}  // namespace game
