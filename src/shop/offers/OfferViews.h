#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace engine {
struct Template;
}

namespace game {
// The templates of an offer, from a group that may have to be downloaded. They are ready when all of them are loaded.
class OfferViews final : public Life {
 public:
  // `onReady` is called when they are ready, which may be at once.
  void Load(const std::string& group, std::vector<std::string> keys, Callback<> onReady);
  bool AreReady() const { return !_keys.empty() && _views.size() == _keys.size(); }
  // Only when they are ready.
  const std::shared_ptr<Template>& At(const std::string& key) const { return _views.at(key); }

 private:
  std::vector<std::string> _keys;
  std::map<std::string, std::shared_ptr<Template>> _views;
};
}  // namespace game
