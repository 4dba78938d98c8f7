#include "Fields.h"

#include <stdexcept>

namespace sounds {

using nlohmann::json;

Fields::Fields(const json& object, std::string place) : _object(object), _place(std::move(place)) {
  if (!_object.is_object()) throw std::runtime_error(_place + ": an object is needed");
}

template <class T>
T Fields::As(const std::string& name, const json& value, const char* wanted) const {
  try {
    return value.get<T>();
  } catch (const json::exception&) {
    Fail(name, std::string(wanted) + " is needed");
  }
}

std::vector<std::string> Fields::Names() const {
  std::vector<std::string> names;
  for (const auto& field : _object.items()) names.push_back(field.key());
  return names;
}

double Fields::Number(const std::string& name, double fallback) const {
  _known.insert(name);
  return Has(name) ? As<double>(name, _object[name], "a number") : fallback;
}

std::string Fields::Text(const std::string& name, const std::string& fallback) const {
  _known.insert(name);
  return Has(name) ? As<std::string>(name, _object[name], "a text") : fallback;
}

std::vector<double> Fields::Numbers(const std::string& name) const {
  _known.insert(name);
  if (!Has(name)) return {};
  if (_object[name].is_number()) return {_object[name].get<double>()};
  return As<std::vector<double>>(name, _object[name], "a list of numbers");
}

std::vector<std::string> Fields::Texts(const std::string& name) const {
  _known.insert(name);
  if (!Has(name)) return {};
  return As<std::vector<std::string>>(name, _object[name], "a list of texts");
}

std::vector<std::vector<double>> Fields::Rows(const std::string& name, size_t width) const {
  _known.insert(name);
  if (!Has(name)) return {};
  const std::string wanted = "lists of " + std::to_string(width) + " numbers";
  auto rows = As<std::vector<std::vector<double>>>(name, _object[name], wanted.c_str());
  for (const auto& row : rows)
    if (row.size() != width) Fail(name, wanted + " are needed");
  return rows;
}

Fields Fields::Object(const std::string& name) const {
  _known.insert(name);
  if (!Has(name)) Fail(name, "is missing");
  return Fields(_object[name], _place + "." + name);
}

std::vector<Fields> Fields::Objects(const std::string& name) const {
  if (!Has(name) || _object[name].is_object()) return {Object(name)};
  _known.insert(name);
  std::vector<Fields> objects;
  for (size_t i = 0; i < _object[name].size(); ++i)
    objects.emplace_back(_object[name][i], _place + "." + name + "[" + std::to_string(i) + "]");
  return objects;
}

void Fields::Finish() const {
  for (const auto& field : _object.items())
    if (!_known.contains(field.key())) Fail(field.key(), "no such field");
}

void Fields::Fail(const std::string& name, const std::string& what) const {
  throw std::runtime_error(_place + "." + name + ": " + what);
}

}  // namespace sounds
