#pragma once
#include <span>

#include "backend/CommandOf.h"
#include "backend/PriorityCommand.h"

namespace game {
// A field of the request as the stored command keeps it.
struct StoredField {
  enum Role { Kept, Identity };

  const char* Key;  // in the stored JSON
  int Number;       // in the message: Request::kEventIdFieldNumber
  Role Is = Kept;   // a new command replaces the stored ones that have the same identity
};
class StoredForm {
 public:
  static std::string Write(const google::protobuf::Message& request, std::span<const StoredField> fields);
  // A missing key leaves the default. False where the text is no JSON object, or a value is of another kind.
  [[nodiscard]] static bool Read(const std::string& json, std::span<const StoredField> fields,
                                 google::protobuf::Message& request);
  // Never where no field is marked as identity.
  static bool HaveSameIdentity(const google::protobuf::Message& a, const google::protobuf::Message& b,
                               std::span<const StoredField> fields);
};

// Base of a feature's commands that are stored until the server has them. It adds one list to what CommandOf asks for,
// with every field that the constructor fills:
//   std::span<const StoredField> Fields() const override {
//     static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
//                                              {"progress", Request::kProgressFieldNumber}};
//     return fields;
//   }
// The command also needs a constructor without arguments, and its line in StoredCommands.cpp.
template <PriorityCommandType Stored, pb::MessageTypes Message, class RequestMessage, class AnswerMessage>
class StoredCommandOf : public CommandOf<Message, RequestMessage, AnswerMessage, PriorityCommand> {
 public:
  PriorityCommandType Type() const final { return Stored; }
  std::string Serialize() const override { return StoredForm::Write(this->_request, Fields()); }
  [[nodiscard]] bool Deserialize(const std::string& json) override {
    return StoredForm::Read(json, Fields(), this->_request);
  }
  // Asked about commands of the same type only.
  bool CanOverride(const PriorityCommand& older) const override {
    return StoredForm::HaveSameIdentity(this->_request, static_cast<const StoredCommandOf&>(older)._request, Fields());
  }

 protected:
  using CommandOf<Message, RequestMessage, AnswerMessage, PriorityCommand>::CommandOf;
  virtual std::span<const StoredField> Fields() const = 0;
};
}  // namespace game
