#pragma once
#include <google/protobuf/message.h>

#include <span>
#include <string>

namespace game {
// A field of a request as its stored command keeps it.
struct StoredField {
  enum Role { Kept, Identity };

  const char* Key;  // in the stored JSON
  int Number;       // in the message: Request::kEventIdFieldNumber
  Role Is = Kept;   // a new command replaces the stored ones that have the same identity
  // For a list of records: what each of them keeps. For a single one: what stands of it beside the other fields.
  std::span<const StoredField> (*Records)() = nullptr;
};

// Stored commands are JSON objects, in which the fields of the request have names of their own. A record inside the
// request is a list of its bytes, unless its fields have names as well. Of plain lists, only those of long numbers are
// known.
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
}  // namespace game
