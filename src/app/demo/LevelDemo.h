#pragma once
#include "app/demo/Demo.h"

// The game plays levels by itself.
class LevelDemo : public Demo {
 public:
  LevelDemo(engine::Engine& engine, const Options& options) : Demo(engine, options) {}

  // Tells whether the level was won.
  bool Play();
  // The same with a rescue level.
  bool PlayRescue();
  // Saves a picture of each level's heap. Tells whether all could be opened.
  bool VisitLevels();
  // The same with the files of a folder.
  bool VisitLevelFiles();

 private:
  void WaitForLevel();
  void OpenFirstLevel();
  void OpenLevel(int level);
  void OpenLoadedLevel();
};
