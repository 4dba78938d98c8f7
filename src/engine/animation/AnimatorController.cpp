#include "engine/animation/AnimatorController.h"

#include <sstream>

#include "engine/scene/FieldReaders.h"

namespace engine {
std::shared_ptr<AnimatorController> AnimatorController::Read(const std::string& path) {
  return ReadRecordFile<AnimatorController>(path);
}

void FieldReader<AnimatorCondition>::Read(AnimatorCondition& field, const Value& value, SceneObject*) {
  std::istringstream words(value.Text());
  std::string name, sign, rest;
  int number = 0;
  words >> name >> sign >> number;
  const bool isNumber =
      !words.fail() && !(words >> rest) && (sign == "==" || sign == "!=" || sign == ">" || sign == "<");
  if (name.empty() || (!sign.empty() && !isNumber)) throw std::runtime_error("is no condition: " + value.Text());
  field = {name, isNumber ? sign[0] : '!', number};
  if (name[0] == '!') field = {name.substr(1), '=', 0};
}
}  // namespace engine
