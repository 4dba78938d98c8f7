#pragma once
#include <filesystem>

// The disk of a phone that loses its power: `left` has the files of `data` as they were when they were last synced.
//   PowerCut power(data, left);
//   HeadlessGame game({.Data = data});
//   Buy(game, bag);
//   power.Happens();  // and another game starts with `left`
class PowerCut {
 public:
  PowerCut(std::filesystem::path data, std::filesystem::path left);
  ~PowerCut();
  PowerCut(const PowerCut&) = delete;
  // What the game syncs from now on comes too late. What it has sent before still reaches the server.
  void Happens();
};
