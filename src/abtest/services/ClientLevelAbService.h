#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// From which folder of the game the levels come: "Levels" with this at its end, and from "Levels" what is not there.
class ClientLevelAbService final : public Service<ClientLevelAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _postfix.clear(); }
  const std::string& GetLevelDataPathPostfix() const { return _postfix; }

 private:
  std::string _postfix;
};
}  // namespace game
