#pragma once
#include <memory>
#include <string>
#include <vector>

namespace engine {
class SceneObject;

// A tree of objects described by a file below content/Protoforms/, from which scenes are put together:
//   {"name": "PauseDialog", "components": {"PauseDialog": {"CloseButton": "Panel/Close"}},
//    "children": [{"name": "Panel", "use": "Kit/Panel", "at": [0, 1, 0], "set": {"Title/TextRenderer.Text": "Pause"}}]}
// docs/templates.md tells all that such a file can say.
struct Template {
  std::unique_ptr<SceneObject> Root;

  // Throws when there is none. It stays until unused assets are released.
  static Template& At(const std::string& path);
  static std::shared_ptr<Template> Read(const std::string& path);
  // Required references that name nothing, as "Panel:PauseDialog.CloseButton", for the content check.
  std::vector<std::string> MissingReferences() const;
};
}  // namespace engine
