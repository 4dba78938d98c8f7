#pragma once
#include <string>

#include "analytics/Payload.h"

namespace engine {
struct WebResult;
}

namespace game {
// Tells why a bundle of levels did not come.
Payload DynamicLevelsErrorData(const std::string& url, const WebResult& result);
}  // namespace game
