#pragma once
#include <functional>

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
  // Plays until the level is over. Each picture on the way comes after a longer while than the one before.
  void PlayOn(const std::function<void()>& step, const std::function<bool()>& isPlaying, const char* picture,
              double nextPicture, double seldomer);
  void WaitForLevel();
  void OpenFirstLevel();
  void OpenLevel(int level);
  void OpenLoadedLevel();
};
