#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// From which folder the shipped levels come: "Levels" with this postfix, or "Levels" itself for files that are missing
// there.
class ClientLevelAbService final : public Service<ClientLevelAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _postfix.clear(); }
  const std::string& GetLevelDataPathPostfix() const { return _postfix; }

 private:
  std::string _postfix;
};
}  // namespace game
