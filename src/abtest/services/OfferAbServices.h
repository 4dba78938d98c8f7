#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "abtest/services/AbData.h"
#include "foundation/scopes/Service.h"

namespace game {
// Sets up the starter offer otherwise.
class StarterOfferAbService final : public Service<StarterOfferAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data) { _data = IsOneOf(data, {"control"}) ? "" : data; }
  void Reset() override { _data.clear(); }
  const std::string& StarterOfferData() const { return _data; }
  bool IsCustomDataExist() const { return !_data.empty(); }

 private:
  std::string _data;
};

// Chooses among the special offers, and orders them by their keys: "spring,toys".
class SpecialOfferAbService final : public Service<SpecialOfferAbService, ServiceScopeType::ApplicationScope> {
 public:
  // Without keys there are no special offers at all.
  void Initialize(const std::string& data) {
    _keys.clear();
    _isEnabled = data != "control";
    if (!_isEnabled || IsOneOf(data, {"", "null"})) return;
    for (size_t from = 0; from <= data.size();) {
      const size_t to = std::min(data.find(',', from), data.size());
      _keys.push_back(data.substr(from, to - from));
      from = to + 1;
    }
  }
  void Reset() override {
    _keys.clear();
    _isEnabled = false;
  }
  bool IsEnabled() const { return _isEnabled; }
  template <class Rows>
  Rows UpdateOfferList(const Rows& offers) const {
    Rows chosen;
    for (const std::string& key : _keys)
      if (const auto found = std::ranges::find_if(offers, [&](const auto& offer) { return offer->OfferKey == key; });
          found != offers.end())
        chosen.push_back(*found);
    return chosen;
  }

 private:
  std::vector<std::string> _keys;
  bool _isEnabled = false;
};
}  // namespace game
