#pragma once
#include "backend/CommandOf.h"
#include "backend/PriorityCommand.h"
#include "backend/PriorityCommandService.h"
#include "backend/StoredCommands.h"
#include "backend/StoredForm.h"

namespace game {
// Base of a feature's commands that are stored until the server has them. It adds one list to what CommandOf asks for,
// with every field that the constructor fills:
//   std::span<const StoredField> Fields() const override {
//     static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
//                                              {"progress", Request::kProgressFieldNumber}};
//     return fields;
//   }
// The command also needs a constructor without arguments, and STORED_COMMAND(ItsName) in its source file.
template <PriorityCommandType Stored, pb::MessageTypes Message, class RequestMessage, class AnswerMessage>
class StoredCommandOf : public CommandOf<Message, RequestMessage, AnswerMessage, PriorityCommand> {
 public:
  static constexpr PriorityCommandType StoredAs = Stored;
  PriorityCommandType Type() const final { return Stored; }
  std::string Serialize() const override { return StoredForm::Write(this->_request, Fields()); }
  [[nodiscard]] bool Deserialize(const std::string& json) override {
    return StoredForm::Read(json, Fields(), this->_request);
  }
  // The older command always has the same type as this one.
  bool CanOverride(const PriorityCommand& older) const override {
    return StoredForm::HaveSameIdentity(this->_request, static_cast<const StoredCommandOf&>(older)._request, Fields());
  }

  // These four are for commands that name a PayingEvent. An event is overtaken if another phone was faster: what this
  // phone has reached since it last told the server is gone, together with its prizes. The event then asks for the
  // server's record, stores it in place of its own, and calls SettleOvertaking. It calls SettleOvertaking after any
  // other answer, too, because an event that the server has forgotten would otherwise stay overtaken.
  static bool IsOvertaken(int64_t event) { return PriorityCommandService::Instance().IsOvertaken(Stored, event); }
  static void SettleOvertaking(int64_t event) { PriorityCommandService::Instance().SettleOvertaking(Stored, event); }
  // The event is overtaken, or a full sync on its way may still show that it is. Until the server has said which prizes
  // hold, the event pays no others.
  static bool IsInDoubt(int64_t event) { return PriorityCommandService::Instance().IsInDoubt(Stored, event); }
  // The server has yet to hear of something that was reached in that event.
  static bool IsUntold(int64_t event) { return PriorityCommandService::Instance().IsUntold(Stored, event); }

 protected:
  using CommandOf<Message, RequestMessage, AnswerMessage, PriorityCommand>::CommandOf;
  virtual std::span<const StoredField> Fields() const = 0;
};
}  // namespace game
