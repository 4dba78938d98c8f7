#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "abtest/services/AbData.h"
#include "foundation/scopes/Service.h"
#include "foundation/texts/TextParts.h"

namespace game {
// Changes how the starter offer is set up.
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
    for (const std::string_view key : Split(data, ",")) _keys.emplace_back(key);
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

// Names the coin frenzies that may run: "spring,toys". Without it there is none.
class CoinFrenzyAbService final : public Service<CoinFrenzyAbService, ServiceScopeType::ApplicationScope> {
 public:
  // Adds to the keys of other tests of this type.
  void Initialize(const std::string& data) {
    if (IsOneOf(data, {"", "null", "control"})) return _keys.clear();
    for (const std::string_view key : Split(data, ",")) _keys.emplace_back(key);
  }
  void Reset() override { _keys.clear(); }
  const std::vector<std::string>& ActivatedProgressOfferKeys() const { return _keys; }

 private:
  std::vector<std::string> _keys;
};
}  // namespace game
