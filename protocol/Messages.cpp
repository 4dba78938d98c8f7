/*
 * Turns protobuf messages and enumeration values into text for keys and logs, and compares
 * messages.
 */
#include "protocol/Messages.h"

#include <google/protobuf/util/json_util.h>
#include <google/protobuf/util/message_differencer.h>

#include <cctype>

namespace game {

std::string ToText(const google::protobuf::Message& message) {
  std::string text;
  google::protobuf::util::MessageToJsonString(message, &text);
  return text;
}

bool Equal(const google::protobuf::Message& a, const google::protobuf::Message& b) {
  // The kinds are compared first, because MessageDifferencer treats two messages of different
  // types as a programming error.
  return a.GetDescriptor() == b.GetDescriptor() && google::protobuf::util::MessageDifferencer::Equals(a, b);
}

std::string LogName(const google::protobuf::EnumDescriptor& names, int value) {
  const auto* found = names.FindValueByNumber(value);
  if (!found) return std::to_string(value);
  std::string name;
  // True at the start and after an underscore: PING_MSG keeps P and M and lowers the rest.
  bool first = true;
  for (char c : found->name()) {
    if (c != '_') name += static_cast<char>(first ? std::toupper(c) : std::tolower(c));
    first = c == '_';
  }
  return name;
}

}  // namespace game
