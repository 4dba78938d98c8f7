#pragma once
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace engine {
// Calls the operation of that name on each component of the object that has it. False when none has.
bool Perform(SceneObject& object, std::string_view name, int number = 0, const std::string& text = {});

using OperationCall = bool (*)(Component& component, int number, const std::string& text);
int RegisterOperation(std::string name, OperationCall call);
template <class T, class F>
int RegisterOperation(const char* name, F) {
  return RegisterOperation(name, [](Component& component, int number, const std::string& text) {
    T* target = dynamic_cast<T*>(&component);
    if (target) F{}(*target, number, text);
    return target != nullptr;
  });
}

// Lets animations call a public function by its name. Stands in the source file, below COMPONENT:
// OPERATION(ChestView, PlayAudio). The function takes a number, a text, both in this order, or nothing.
#define OPERATION(Class, Name)                                                                          \
  [[maybe_unused]] static const int Class##Can##Name =                                                  \
      ::engine::RegisterOperation<Class>(#Name, [](auto& target, int number, const std::string& text) { \
    if constexpr (requires { target.Name(number, text); })                                              \
      target.Name(number, text);                                                                        \
    else if constexpr (requires { target.Name(number); })                                               \
      target.Name(number);                                                                              \
    else if constexpr (requires { target.Name(text); })                                                 \
      target.Name(text);                                                                                \
    else                                                                                                \
      target.Name();                                                                                    \
  })
}  // namespace engine
