#pragma once
#include <string>

#include "engine/web/WebClient.h"
#include "foundation/Namespace.h"

namespace game {
// How the kit's log shows a request and its answer: with headers and the beginning of the body, but without what would
// let a reader in as the player.
class HttpLog {
 public:
  static std::string Describe(const WebRequest& request);
  static std::string Describe(const WebRequest& request, const WebResult& answer);
  // "NotFound", or the number if it has no name.
  static std::string NameOfStatus(int status);
};
}  // namespace game
