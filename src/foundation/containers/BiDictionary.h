#pragma once
#include <list>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "foundation/containers/SteadyIterator.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"

namespace game {
// Finds values by their key, and keys by the value's own `GetKey()`. Both are unique. GetKey() must stay the same while
// the value is stored. V also needs a text form for log lines.
template <class K, class V>
class BiDictionary {
 public:
  using ValueKey = std::decay_t<decltype(std::declval<const V&>().GetKey())>;
  using Pair = std::pair<K, V>;

  // Not copyable, because the indices of the copy would point into the original.
  BiDictionary() = default;
  BiDictionary(BiDictionary&&) = default;
  BiDictionary& operator=(BiDictionary&&) = default;

  int Count() const { return int(_pairs.size()); }

  // Refuses a pair whose key or value is stored already, and logs an error.
  void Add(K key, V value) {
    if (ContainsKey(key) || ContainsValue(value.GetKey())) {
      LogManager::LogError(LogTag::Debug, "Duplicate key or value! Key: {}, Value: {}", TextOf(key), TextOf(value));
      return;
    }
    _pairs.emplace_back(std::move(key), std::move(value));
    const auto pair = std::prev(_pairs.end());
    _forward[pair->first] = _reverse[pair->second.GetKey()] = pair;
    ++_changes;
  }

  // Null when it is not there.
  const V* TryGetByKey(const K& key) const {
    const auto found = _forward.find(key);
    return found == _forward.end() ? nullptr : &found->second->second;
  }
  const K* TryGetByValue(const ValueKey& valueKey) const {
    const auto found = _reverse.find(valueKey);
    return found == _reverse.end() ? nullptr : &found->second->first;
  }
  const V& GetByKey(const K& key) const {
    Assert(ContainsKey(key), "Key not found.");
    return *TryGetByKey(key);
  }
  const K& GetByValue(const ValueKey& valueKey) const {
    Assert(ContainsValue(valueKey), "Value not found.");
    return *TryGetByValue(valueKey);
  }
  bool ContainsKey(const K& key) const { return _forward.contains(key); }
  bool ContainsValue(const ValueKey& valueKey) const { return _reverse.contains(valueKey); }

  void RemoveByKey(const K& key) {
    if (const auto found = _forward.find(key); found != _forward.end()) Remove(found->second);
  }
  void RemoveByValue(const ValueKey& valueKey) {
    if (const auto found = _reverse.find(valueKey); found != _reverse.end()) Remove(found->second);
  }

  // Pairs in the order in which they came.
  auto begin() const { return Iterator(_pairs.begin(), _changes); }
  auto end() const { return Iterator(_pairs.end(), _changes); }
  std::string ToString() const {
    return textforms::Join('{', _pairs, '}', [](const Pair& pair) {
      return textforms::InQuotes(TextOf(pair.first)) + ": " + ToJsonString(pair.second);
    });
  }

 private:
  using Place = typename std::list<Pair>::const_iterator;
  using Iterator = SteadyIterator<Place, std::identity{}>;
  void Remove(Place pair) {
    _forward.erase(pair->first);
    _reverse.erase(pair->second.GetKey());
    _pairs.erase(pair);
    ++_changes;
  }

  std::list<Pair> _pairs;
  std::unordered_map<K, Place> _forward;
  std::unordered_map<ValueKey, Place> _reverse;
  unsigned _changes = 0;
};
}  // namespace game
