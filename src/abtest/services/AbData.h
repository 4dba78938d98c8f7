#pragma once
#include <algorithm>
#include <concepts>
#include <initializer_list>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "foundation/data/ServerJson.h"

namespace game {
// The text of a test may be one of a few words in place of values: "control", "not-available", "off", or nothing at
// all. What each of them means is up to the test.
inline bool IsOneOf(std::string_view data, std::initializer_list<std::string_view> words) {
  return std::ranges::find(words, data) != words.end();
}
inline ServerJson ParseAbData(std::string_view data) {
  ServerJson json = ServerJson::Parse(data);
  if (json.IsMissing()) throw std::runtime_error("it is no JSON");
  return json;
}
template <class T>
std::vector<T> ReadNumbers(const ServerJson& list) {
  std::vector<T> numbers;
  for (const ServerJson& element : list.Elements())
    if constexpr (std::integral<T>)
      numbers.push_back(element.Integer());
    else
      numbers.push_back(T(element.Number()));
  return numbers;
}
}  // namespace game
