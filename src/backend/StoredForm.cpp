#include "backend/StoredForm.h"

#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "foundation/Namespace.h"

namespace game {
using google::protobuf::FieldDescriptor, google::protobuf::Message;
using nlohmann::ordered_json;

namespace {
const FieldDescriptor& FieldOf(const Message& message, const StoredField& field) {
  const auto* found = message.GetDescriptor()->FindFieldByNumber(field.Number);
  Assert(found && (field.Records || !found->is_repeated() || found->cpp_type() == FieldDescriptor::CPPTYPE_INT64),
         fmt::format("{} has no plain field for {}", message.GetTypeName(), field.Key));
  return *found;
}

ordered_json ValueOf(const Message& message, const FieldDescriptor& field) {
  const auto& values = *message.GetReflection();
  if (field.is_repeated()) {
    auto numbers = ordered_json::array();
    for (int i = 0; i < values.FieldSize(message, &field); ++i)
      numbers.push_back(values.GetRepeatedInt64(message, &field, i));
    return numbers;
  }
  switch (field.cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
      return values.GetInt32(message, &field);
    case FieldDescriptor::CPPTYPE_INT64:
      return values.GetInt64(message, &field);
    case FieldDescriptor::CPPTYPE_ENUM:
      return values.GetEnumValue(message, &field);
    case FieldDescriptor::CPPTYPE_BOOL:
      return values.GetBool(message, &field);
    case FieldDescriptor::CPPTYPE_STRING:
      return values.GetString(message, &field);
    case FieldDescriptor::CPPTYPE_MESSAGE: {
      const std::string bytes = values.GetMessage(message, &field).SerializeAsString();
      return std::vector<uint8_t>(bytes.begin(), bytes.end());
    }
    default:
      break;
  }
  Assert(false, field.full_name() + " cannot be stored like this: the command must do it itself");
  return {};
}
void SetValue(Message& message, const FieldDescriptor& field, const ordered_json& value) {
  const auto& values = *message.GetReflection();
  if (field.is_repeated()) {
    for (const ordered_json& number : value.get_ref<const ordered_json::array_t&>())
      values.AddInt64(&message, &field, number.get<int64_t>());
    return;
  }
  switch (field.cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
      return values.SetInt32(&message, &field, value.get<int>());
    case FieldDescriptor::CPPTYPE_INT64:
      return values.SetInt64(&message, &field, value.get<int64_t>());
    case FieldDescriptor::CPPTYPE_ENUM:
      return values.SetEnumValue(&message, &field, value.get<int>());
    case FieldDescriptor::CPPTYPE_BOOL:
      return values.SetBool(&message, &field, value.get<bool>());
    case FieldDescriptor::CPPTYPE_MESSAGE: {
      const auto bytes = value.get<std::vector<uint8_t>>();
      if (!values.MutableMessage(&message, &field)->ParseFromArray(bytes.data(), int(bytes.size())))
        values.ClearField(&message, &field);
      return;
    }
    default:
      return values.SetString(&message, &field, value.get<std::string>());
  }
}

void Keep(const Message& message, std::span<const StoredField> fields, ordered_json& stored) {
  for (const StoredField& each : fields) {
    const FieldDescriptor& field = FieldOf(message, each);
    const auto& values = *message.GetReflection();
    if (!each.Records) {
      stored[each.Key] = ValueOf(message, field);
    } else if (!field.is_repeated()) {
      Keep(values.GetMessage(message, &field), each.Records(), stored);
    } else {
      auto& records = stored[each.Key] = ordered_json::array();
      for (int i = 0; i < values.FieldSize(message, &field); ++i)
        Keep(values.GetRepeatedMessage(message, &field, i), each.Records(),
             records.emplace_back(ordered_json::object()));
    }
  }
}
void Fill(Message& message, std::span<const StoredField> fields, const ordered_json& stored) {
  for (const StoredField& each : fields) {
    const FieldDescriptor& field = FieldOf(message, each);
    const auto& values = *message.GetReflection();
    if (each.Records && !field.is_repeated()) {
      Fill(*values.MutableMessage(&message, &field), each.Records(), stored);
      continue;
    }
    const auto value = stored.find(each.Key);
    if (value == stored.end()) continue;
    if (!each.Records) {
      SetValue(message, field, *value);
      continue;
    }
    for (const ordered_json& record : value->get_ref<const ordered_json::array_t&>())
      Fill(*values.AddMessage(&message, &field), each.Records(), record);
  }
}
}  // namespace

std::string StoredForm::Write(const Message& request, std::span<const StoredField> fields) {
  ordered_json stored = ordered_json::object();
  Keep(request, fields, stored);
  return stored.dump(-1, ' ', false, ordered_json::error_handler_t::replace);
}

bool StoredForm::Read(const std::string& json, std::span<const StoredField> fields, Message& request) {
  const ordered_json stored = ordered_json::parse(json, nullptr, false);
  if (!stored.is_object()) return false;
  try {
    Fill(request, fields, stored);
    return true;
  } catch (const ordered_json::exception&) {
    return false;
  }
}

bool StoredForm::HaveSameIdentity(const Message& a, const Message& b, std::span<const StoredField> fields) {
  bool hasIdentity = false;
  for (const StoredField& each : fields) {
    if (each.Is != StoredField::Identity) continue;
    const FieldDescriptor& field = FieldOf(a, each);
    if (ValueOf(a, field) != ValueOf(b, field)) return false;
    hasIdentity = true;
  }
  return hasIdentity;
}
}  // namespace game
