#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// What the player says on the command line.
struct Options {
  // None if a word is unknown or wrong; the player has been told why.
  static std::optional<Options> Read(const std::vector<std::string>& words);

  bool Help = false;
  bool Headless = false;
  bool Live = false;           // with a game server on this machine
  std::string Without;         // one of the server's files of answers, which is left out
  std::filesystem::path Join;  // the settings folder of another game, whose server this one asks
  bool Stats = false;          // tells what the frames cost
  bool Events = false;         // tells what analytics has heard
  int Width = 540, Height = 960;
  std::filesystem::path Data;         // the player's files
  bool IsDataFresh = false;           // made for this run, and gone with it
  int Demo = 0;                       // a level that the game plays by itself
  std::string Rescue;                 // a rescue level that the game plays by itself, or the player in a window
  int Home = 0;                       // the home screen of a player at that level, with what can happen there
  int FirstLevel = 0, LastLevel = 0;  // of which pictures are wanted
  std::filesystem::path LevelFiles;   // a folder with levels of which pictures are wanted
  bool ShouldExitOnEnd = true;        // when these pictures are saved; otherwise the window stays open
  double FilmStart = 0, FilmEnd = 0;  // seconds of the level, of which every fourth frame is saved
  std::string Show;                   // a template
  std::filesystem::path Pictures;     // where pictures are saved
  std::string Language;               // its code; empty for that of the device
};

// Makes a new folder below the system's temporary one. The caller removes it.
std::filesystem::path FreshFolder();
