#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Fields.h"

namespace engine {
struct Shader;
class Texture;

// The name of a shader's input, such as "_Ratio". Code that runs in every frame should keep it in a constant.
class Property {
 public:
  Property(std::string_view name);
  Property(const char* name) : Property(std::string_view(name)) {}
  const std::string& Name() const;
  bool operator==(const Property&) const = default;

 private:
  int _id;
};

// Values by property. A template gives numbers, colours, lists of up to four numbers, and textures by their path.
class MaterialValues {
 public:
  bool Has(Property property) const { return Find(property); }
  // 0 where nothing is set.
  Vec4 Get(Property property) const;
  std::shared_ptr<Texture> GetTexture(Property property) const;

  void Set(Property property, float value) { Set(property, Vec4(value, 0, 0, 0)); }
  void Set(Property property, Colour value) { Set(property, Vec4(value.R, value.G, value.B, value.A)); }
  void Set(Property property, Vec4 value);
  void Set(Property property, std::shared_ptr<Texture> value);

  bool operator==(const MaterialValues&) const = default;

 private:
  friend class Material;
  struct Entry {
    Property Name;
    Vec4 Value{0};
    std::shared_ptr<Texture> Picture;
    bool operator==(const Entry&) const = default;
  };
  const Entry* Find(Property property) const;
  Entry& FindOrAdd(Property property);
  std::vector<Entry> _entries;  // few, in the order in which they were set
};
template <>
struct FieldReader<MaterialValues> {
  static void Read(MaterialValues& field, const Value& value, SceneObject* root);
  static void Redirect(MaterialValues&, const Copies&) {}
  static bool IsMissing(const MaterialValues&) { return false; }
};

// How something is drawn: a shader, and the values of its inputs. Materials may be shared by many renderers.
class Material {
 public:
  // ShaderTable.cpp lists the shaders with their inputs. An unknown one is logged, and draws everything in magenta.
  explicit Material(std::string shader);
  // The file at this path: {"Shader": "Vignette", "Values": {"_Color": "#00000080"}}. Those of texts add a "Font".
  static std::shared_ptr<Material> Read(const std::string& path);
  std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

  const std::string& Shader() const { return _shader; }
  // The path of the font for texts in this material; empty for the default one.
  const std::string& Font() const { return _font; }
  const engine::Shader& Code() const { return *_code; }
  // Whether the shader knows this property, or it was set all the same.
  bool Has(Property property) const { return _values.Has(property); }

  float GetFloat(Property property) const { return _values.Get(property).x; }
  Vec4 GetVector(Property property) const { return _values.Get(property); }
  Colour GetColour(Property property) const;
  std::shared_ptr<Texture> GetTexture(Property property) const { return _values.GetTexture(property); }
  template <class T>
  void Set(Property property, T value) {
    _values.Set(property, std::move(value));
  }
  const MaterialValues& Values() const { return _values; }

 private:
  std::string _shader, _font;
  const engine::Shader* _code;
  MaterialValues _values;
};
}  // namespace engine
