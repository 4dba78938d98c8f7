#pragma once
#include <google/protobuf/generated_enum_reflection.h>
#include <google/protobuf/message.h>

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace card::protobuf::messages {}
namespace card::protobuf::socket::messages {}

namespace game {

// Accessors of messages are all lower case: eventId is eventid(). Reading a record that is absent gives one full of
// defaults: ask has_...() first where the difference matters.
//
// Our own records share names with messages, so these namespaces are never opened with "using namespace". The team
// socket has a GenericMessage and MessageTypes of its own.
namespace pb = card::protobuf::messages;
namespace socketpb = card::protobuf::socket::messages;

// Nothing when the bytes do not hold a whole message: cut short, badly nested or with broken text. Fields and
// enumeration numbers that we do not know are kept and written back.
template <std::derived_from<google::protobuf::Message> T>
[[nodiscard]] std::optional<T> ParseMessage(std::string_view bytes) {
  T message;
  if (!std::in_range<int>(bytes.size()) || !message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size())))
    return std::nullopt;
  return message;
}

// JSON without default values and unknown fields. Equal messages give equal texts, so that stored keys may hold them.
std::string ToText(const google::protobuf::Message& message);

// Compares kind, fields and unknown fields.
bool Equal(const google::protobuf::Message& a, const google::protobuf::Message& b);

std::string LogName(const google::protobuf::EnumDescriptor& names, int value);

// "PingMsg" for PING_MSG, and the number if it has no name.
template <class Enum>
  requires google::protobuf::is_proto_enum<Enum>::value
std::string LogName(Enum value) {
  return LogName(*google::protobuf::GetEnumDescriptor<Enum>(), value);
}

}  // namespace game
