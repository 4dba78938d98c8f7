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
  // If the field is a record or a list of records: which of the record's own fields are kept. Those of a single record
  // stand beside the other fields in the JSON object, and each record of a list is an object of its own.
  std::span<const StoredField> (*Records)() = nullptr;
};

// Stored commands are JSON objects, in which the fields of the request have names of their own. A record inside the
// request is a list of its bytes, unless StoredField::Records names its fields. The only other lists that can be stored
// are those of int64.
class StoredForm {
 public:
  static std::string Write(const google::protobuf::Message& request, std::span<const StoredField> fields);
  // A missing key leaves the default. False if the text is no JSON object, or if a value has the wrong type.
  [[nodiscard]] static bool Read(const std::string& json, std::span<const StoredField> fields,
                                 google::protobuf::Message& request);
  // False if no field is marked as identity.
  static bool HaveSameIdentity(const google::protobuf::Message& a, const google::protobuf::Message& b,
                               std::span<const StoredField> fields);
};
}  // namespace game
