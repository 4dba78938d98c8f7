#pragma once
#include <memory>
#include <string>
#include <vector>

namespace engine {
class SceneObject;

// A tree of objects from a file below content/Protoforms/. Scenes are made of copies of such trees:
//   {"name": "PauseDialog", "components": {"PauseDialog": {"CloseButton": "Panel/Close"}},
//    "children": [{"name": "Panel", "use": "Kit/Panel", "at": [0, 1, 0], "set": {"Title/TextRenderer.Text": "Pause"}}]}
// docs/templates.md describes these files.
struct Template {
  std::unique_ptr<SceneObject> Root;

  // Throws when there is no such file. The template stays loaded until the scene ends, so that lists can refer to the
  // templates of their rows.
  static Template& At(const std::string& path);
  // The same for callers that hold the template themselves.
  static std::shared_ptr<Template> Load(const std::string& path);
  static std::shared_ptr<Template> Read(const std::string& path);
  // The required references that are empty, such as "Panel:PauseDialog.CloseButton", for the content check.
  std::vector<std::string> MissingReferences() const;
};
}  // namespace engine
