/*
 * Keeps the inputs of shaders as short lists of values by property, and reads them from files. A
 * property's name is turned into a number once, after which lookups compare only numbers. A
 * material starts with the defaults of its shader, and the values of its file then replace them
 * one by one.
 */
#include "engine/drawing/Material.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/drawing/Shaders.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/FieldReaders.h"

namespace engine {
// Made at the first call, so that a constant Property can be built before main, whichever file is
// initialised first.
static std::vector<std::string>& Names() {
  static std::vector<std::string> names;
  return names;
}
Property::Property(std::string_view name) {
  auto& names = Names();
  const auto known = std::find(names.begin(), names.end(), name);
  // For an unknown name this is the current length, which is the index it gets below: with two
  // names known, the third becomes 2.
  _id = int(known - names.begin());
  if (known == names.end()) names.emplace_back(name);
}
const std::string& Property::Name() const {
  return Names()[size_t(_id)];
}

const MaterialValues::Entry* MaterialValues::Find(Property property) const {
  for (const Entry& entry : _entries)
    if (entry.Name == property) return &entry;
  return nullptr;
}
MaterialValues::Entry& MaterialValues::FindOrAdd(Property property) {
  const Entry* known = Find(property);
  // The cast is allowed since the entry belongs to this object, which is not const here. The
  // reference holds only until the next entry is added.
  return known ? const_cast<Entry&>(*known) : _entries.emplace_back(Entry{property, Vec4(0), nullptr});
}
Vec4 MaterialValues::Get(Property property) const {
  const Entry* entry = Find(property);
  return entry ? entry->Value : Vec4(0);
}
std::shared_ptr<Texture> MaterialValues::GetTexture(Property property) const {
  const Entry* entry = Find(property);
  return entry ? entry->Picture : nullptr;
}
void MaterialValues::Set(Property property, Vec4 value) {
  FindOrAdd(property).Value = value;
}
void MaterialValues::Set(Property property, std::shared_ptr<Texture> value) {
  FindOrAdd(property).Picture = std::move(value);
}

void FieldReader<MaterialValues>::Read(MaterialValues& field, const Value& value, SceneObject* root) {
  MaterialValues values;
  value.ForEach([&](const std::string& name, const Value& item) {
    const Property property(name);
    // Colours must be tried before other texts, which are taken as paths of textures.
    if (item.IsText() && item.Text().starts_with('#')) {
      Colour colour;
      engine::Read(colour, item);
      values.Set(property, colour);
    } else if (item.IsText()) {
      std::shared_ptr<Texture> texture;
      FieldReader<std::shared_ptr<Texture>>::Read(texture, item, root);
      values.Set(property, std::move(texture));
    } else if (item.IsArray()) {
      Vec4 vector(0);
      // Missing numbers stay 0 and those after the fourth are ignored: [1, 2] gives (1, 2, 0, 0).
      for (size_t i = 0; i < std::min<size_t>(item.Size(), 4); ++i) vector[int(i)] = float(item[i].Number());
      values.Set(property, vector);
    } else {
      values.Set(property, float(item.Number()));
    }
  });
  field = std::move(values);
}

// `_code` is looked up by the member because the parameter has already been moved from; this
// relies on `_shader` being declared first.
Material::Material(std::string shader) : _shader(std::move(shader)), _code(engine::Shader::Find(_shader)) {
  if (!_code) {
    Log::Error("no such shader: {}", _shader);
    _code = &engine::Shader::Loud();
  }
  // Makes Has true for each input of the shader, which Read uses to recognise unknown names.
  for (const auto& input : _code->Inputs) _values.Set(input.Name, input.Default);
}

namespace {
struct MaterialFile : Record {
  std::string Shader, Font;
  MaterialValues Values;
  FIELDS(Record, Shader, Font, Values)
};
}  // namespace
std::shared_ptr<Material> Material::Read(const std::string& path) {
  const auto file = ReadRecordFile<MaterialFile>(path);
  if (!file) return nullptr;
  auto material = std::make_shared<Material>(file->Shader);
  material->_font = file->Font;
  for (const auto& entry : file->Values._entries) {
    if (!material->Has(entry.Name))
      Log::Error("{}.json: {}: not known to the shader {}", path, entry.Name.Name(), file->Shader);
    // The whole entry replaces the default, and an unknown one is kept as well, though logged.
    material->_values.FindOrAdd(entry.Name) = entry;
  }
  return material;
}

Colour Material::GetColour(Property property) const {
  const Vec4 value = GetVector(property);
  return {value.x, value.y, value.z, value.w};
}
}  // namespace engine
