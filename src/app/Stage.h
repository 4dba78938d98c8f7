#pragma once
#include <string>

#include "ui/input/SceneInputService.h"

// One template on a neutral ground, as large as in the game. In a window it can be touched.
class Stage {
 public:
  Stage();
  void Show(const std::string& path);

 private:
  game::SceneInputService _fingers;
  engine::Subscription _quitting;
};
