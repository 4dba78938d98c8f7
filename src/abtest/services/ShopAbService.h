#pragma once
#include "abtest/services/AbData.h"
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
// Other packages for the shop. The shop reads them, and sells them when the store knows them all.
class ShopAbService final : public Service<ShopAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data) { Set(IsOneOf(data, {"not-available", "control"}) ? "" : data); }
  void Reset() override { Set(""); }
  const std::string& Data() const { return _data; }
  Event<> Changed;

 private:
  void Set(const std::string& data) {
    if (std::exchange(_data, data) != data) Changed();
  }
  std::string _data;
};
}  // namespace game
