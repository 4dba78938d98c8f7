#pragma once
#include <nlohmann/json.hpp>
#include <set>
#include <string>
#include <vector>

namespace sounds {

// One object of a recipe. Whatever is wrong in it becomes an exception that names the field's place; a field that
// nobody asked for is wrong too, since it is mostly a slip of the pen.
class Fields {
 public:
  Fields(const nlohmann::json& object, std::string place);

  bool Has(const std::string& name) const { return _object.contains(name); }
  std::vector<std::string> Names() const;
  double Number(const std::string& name, double fallback) const;
  std::string Text(const std::string& name, const std::string& fallback) const;
  // A single number counts as a list of one, and so does a single object in Objects().
  std::vector<double> Numbers(const std::string& name) const;
  std::vector<std::string> Texts(const std::string& name) const;
  // Lists of `width` numbers each.
  std::vector<std::vector<double>> Rows(const std::string& name, size_t width) const;
  Fields Object(const std::string& name) const;
  std::vector<Fields> Objects(const std::string& name) const;

  // To be called when all fields have been asked for.
  void Finish() const;
  [[noreturn]] void Fail(const std::string& name, const std::string& what) const;

 private:
  template <class T>
  T As(const std::string& name, const nlohmann::json& value, const char* wanted) const;

  const nlohmann::json& _object;
  std::string _place;
  mutable std::set<std::string> _known;
};

}  // namespace sounds
