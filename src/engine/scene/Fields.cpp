/*
 * Makes field names out of the text that FIELDS passes, and converts single values into plain
 * members. ReadRecord joins the two: it looks up each key among those names, adds the field's
 * offset to the address of the record and calls the reader of its type. The conversions throw
 * without knowing the field, and ReadRecord puts the name in front.
 */
#include "engine/scene/Fields.h"

#include <cctype>

#include "engine/scene/FieldReaders.h"

namespace engine {
// `names` is the list as it stands in the source: "_closeButton, _title". This takes off the first one.
void FieldList::AddOne(std::string_view& names, const void* member, const FieldType* type) {
  // With "_closeButton, _title", `end` is 12, the name becomes "CloseButton" and " _title" is left
  // for the next call. The last name has no comma: it takes the rest and empties the view.
  const size_t end = names.find(',');
  std::string name(names.substr(0, end));
  names.remove_prefix(end == names.npos ? names.size() : end + 1);
  name.erase(0, name.find_first_not_of(" \n_"));
  name.erase(name.find_last_not_of(" \n") + 1);
  name[0] = char(std::toupper(name[0]));
  Fields.push_back({std::move(name), static_cast<const char*>(member) - _object, type});
}

void Read(bool& field, const Value& value) {
  field = value.Flag();
}
void Read(int& field, const Value& value) {
  const int64_t number = value.Integer();
  // Converting to int and back shows a loss: 3000000000 would become -1294967296, which differs,
  // so it throws and the field stays.
  if (number != int(number)) throw std::runtime_error("is too large a number");
  field = int(number);
}
void Read(float& field, const Value& value) {
  field = float(value.Number());
}
void Read(std::string& field, const Value& value) {
  field = value.Text();
}

template <class V>
static V ReadVector(const Value& value) {
  V vector(0);
  // The count must match exactly; a Vec3 given two numbers throws instead of keeping a zero.
  if (value.Size() != size_t(V::length()))
    throw std::runtime_error("should hold " + std::to_string(V::length()) + " numbers");
  for (int i = 0; i < V::length(); ++i) vector[i] = float(value[size_t(i)].Number());
  return vector;
}
void Read(Vec2& field, const Value& value) {
  field = ReadVector<Vec2>(value);
}
void Read(Vec3& field, const Value& value) {
  field = ReadVector<Vec3>(value);
}
void Read(Vec4& field, const Value& value) {
  field = ReadVector<Vec4>(value);
}

void Read(Colour& field, const Value& value) {
  const std::string text = value.Text();
  // Checked before the conversion, because std::stoi stops quietly at a wrong digit and would read
  // "1G" as 1.
  const bool wellFormed = (text.size() == 7 || text.size() == 9) && text[0] == '#' &&
                          text.find_first_not_of("0123456789abcdefABCDEF", 1) == text.npos;
  if (!wellFormed) throw std::runtime_error("should be a colour as #RRGGBB or #RRGGBBAA, but is " + text);
  // Two hex digits make one part from 0 to 1: "80" is 128, which gives about 0.502. Without a
  // fourth pair, alpha is 1.
  const auto part = [&](size_t at) { return float(std::stoi(text.substr(at, 2), nullptr, 16)) / 255; };
  field = {part(1), part(3), part(5), text.size() == 9 ? part(7) : 1};
}

SceneObject& ObjectAt(const Value& path, SceneObject* root) {
  SceneObject* object = root ? root->Find(path.Text()) : nullptr;
  if (!object) throw std::runtime_error("no object at '" + path.Text() + "'");
  return *object;
}

// A wrong field does not keep the others from being read. All mistakes are reported together at the end.
void ReadRecord(void* record, const std::vector<Field>& fields, const Value& value, SceneObject* root) {
  // A record inside a record adds its own name in front, as in "Frame: Size: should hold 2
  // numbers".
  std::string mistakes;
  value.ForEach([&](const std::string& name, const Value& item) {
    try {
      const auto field = std::find_if(fields.begin(), fields.end(), [&](const Field& f) { return f.Name == name; });
      if (field == fields.end()) throw std::runtime_error("no such field");
      field->Type->Read(static_cast<char*>(record) + field->Offset, item, root);
    } catch (const std::exception& error) {
      mistakes += (mistakes.empty() ? "" : "; ") + name + ": " + error.what();
    }
  });
  if (!mistakes.empty()) throw std::runtime_error(mistakes);
}
}  // namespace engine
