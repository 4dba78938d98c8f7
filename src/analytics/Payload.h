#pragma once
#include <charconv>
#include <concepts>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// A JSON object whose keys stay in the order in which they were added:
//   Payload().Add("step", 3).Add("segment_name", name).Add("rewards", listOfPayloads)
// Values are numbers, flags, texts, other payloads, and lists of them; what is absent is written as null.
class Payload {
 public:
  // Takes an object that is JSON text already.
  static Payload FromText(std::string_view json);

  template <class T>
  Payload& Add(std::string_view key, const T& value) & {
    BeginMember(key);
    Write(value);
    return *this;
  }
  template <class T>
  Payload&& Add(std::string_view key, const T& value) && {
    return std::move(Add(key, value));
  }
  // Adds all members of another object.
  Payload& Append(const Payload& other) &;
  Payload&& Append(const Payload& other) && { return std::move(Append(other)); }

  bool IsEmpty() const { return _members.empty(); }
  std::string Text() const { return '{' + _members + '}'; }

 private:
  void BeginMember(std::string_view key);
  void Write(std::string_view text);
  void Write(const std::string& text) { Write(std::string_view(text)); }
  void Write(const char* text) { Write(std::string_view(text)); }
  void Write(bool flag) { _members += flag ? "true" : "false"; }
  void Write(std::nullopt_t) { _members += "null"; }
  void Write(const Payload& object) { (_members += '{').append(object._members) += '}'; }
  void Write(std::integral auto number) { WriteNumber(number); }
  void Write(std::floating_point auto number) {
    if (number - number == 0)  // finite: JSON has neither infinity nor NaN
      WriteNumber(number);
    else
      Write(std::nullopt);
  }
  template <class T>
  void Write(const std::optional<T>& value) {
    value ? Write(*value) : Write(std::nullopt);
  }
  template <class T>
  void Write(const std::vector<T>& list) {
    char separator = '[';
    for (const T& value : list) {
      _members += std::exchange(separator, ',');
      Write(value);
    }
    _members += list.empty() ? "[]" : "]";
  }
  void WriteNumber(auto number) {
    char digits[32];
    _members.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
  }

  std::string _members;  // without the brackets
};
}  // namespace game
