#pragma once
#include <string>
#include <utility>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
// Plain HTTP requests. The callback is called for answers only, while a failure is written to the log. A caller that
// must notice failures needs a time-out of its own.
class WebRequestService final : public Service<WebRequestService, ServiceScopeType::ApplicationScope> {
 public:
  using Parameters = std::vector<std::pair<std::string, std::string>>;
  // The answer's bytes and its status.
  using Answer = Callback<const std::string&, int>;

  static std::string WithParameters(std::string url, const Parameters& parameters);
  // For logs and analytics.
  static std::string WithoutParameters(const std::string& url);
  void HttpGet(std::string url, Answer onComplete, const Parameters& parameters = {}, double timeout = 10);
  // Asks the game server. The address is relative to the server's own.
  void HttpGetFromDefaultApi(const std::string& relativeUrl, Answer onComplete, const Parameters& parameters = {},
                             double timeout = 10);
};
}  // namespace game
