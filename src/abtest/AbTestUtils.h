#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include "protocol/Messages.h"

namespace card::protobuf::messages {
class AbTestCondition;
}

namespace game {
// Whether the player takes part in a test now, perhaps later, or never.
enum class ConditionResult { Process, Save, Discard };

class AbTestUtils {
 public:
  // What all conditions of a test say together. Throws if one of them cannot be read.
  static ConditionResult GetResultStatus(const google::protobuf::RepeatedPtrField<pb::AbTestCondition>& conditions);
};
}  // namespace game

template <>
struct engine::EnumNames<game::ConditionResult> {
  static constexpr std::string_view Names[] = {"Process", "Save", "Discard"};
};
