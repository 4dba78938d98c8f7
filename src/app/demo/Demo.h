#pragma once
#include <functional>
#include <string>

#include "engine/Engine.h"

struct Options;

// The game runs without anybody's finger, frame by frame, and saves pictures on the way.
class Demo {
 protected:
  static constexpr double FrameTime = 1.0 / 60;
  // From this level on players have a super ball. At this level it is explained.
  static constexpr int SuperBallLevel = 100;

  Demo(engine::Engine& engine, const Options& options) : _engine(engine), _options(options) {}

  void Frame();
  void Run(double seconds);
  void OpenGame();
  void FinishSceneChange();
  // Films something that plays by itself but waits for taps, and taps when a player would have seen it.
  void TapThrough(const char* name, const std::function<bool()>& isOver);
  static void JoinSuperBall(int progress, bool isLessonDue);

  void Save(const std::string& name) const;
  // Pictures are numbered, and their names begin with the feature that they show: "012-shop".
  void Picture(const std::string& what);
  void Film(const std::string& what, double seconds, double every = 0.3);

  engine::Engine& _engine;
  const Options& _options;
  int _frames = -1;  // since the level began; negative before

 private:
  int _saved = 0;
};
