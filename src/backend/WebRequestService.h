#pragma once
#include <string>
#include <utility>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
// Plain questions to the web. Only answers are told; a failure ends in the log, so who must notice one waits no longer
// than it wants to.
class WebRequestService final : public Service<WebRequestService, ServiceScopeType::ApplicationScope> {
 public:
  using Parameters = std::vector<std::pair<std::string, std::string>>;
  // The answer's bytes and its status.
  using Answer = Callback<const std::string&, int>;

  void HttpGet(std::string url, Answer onComplete, const Parameters& parameters = {}, double timeout = 10);
  // At the game server, by an address relative to its own.
  void HttpGetFromDefaultApi(const std::string& relativeUrl, Answer onComplete, const Parameters& parameters = {},
                             double timeout = 10);
};
}  // namespace game
