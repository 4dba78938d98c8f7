/*
 * Turns the words of the command line into Options and settles which folder holds the player's
 * files. Read goes through the words once, from left to right, and stops at the first one it
 * refuses. What depends on several words together waits until the loop is over, so that they may
 * come in any order. A run without --data then gets a new temporary folder or the player's usual
 * one.
 */
#include "app/Options.h"

#include <fmt/format.h>
#include <stdlib.h>

#include <cstdio>
#include <functional>
#include <map>

namespace {
// ./play prints these lines from here, so that nothing has to be built for them.
constexpr char Help[] = R"(./play [OPTIONS]
  --headless        without a window
  --live            with a game server on this machine, which docs/backend.md describes, and a player of its own
  --without NAME    with --live: leaves out what tools/live/answers/NAME.json says, as starrace
  --join SETTINGS   with --live: asks the server of another game, which has printed this folder, as a second device
  --stats           prints what each phase of a frame costs, and each picture
  --events          lists at the end what analytics was told
  --size WxH        of the screen in pixels, 540x960 if nothing is said
  --data DIR        the player's files are in its folder "gearloom". If nothing is said, a game without a window has
                    fresh ones, and so has what shows only one thing: --demo, --home, --rescue, --levels, --show
  --demo LEVEL      plays that level by itself, with pictures on the way
  --rescue NAME     opens that rescue level, as RescueLevel_Tutorial; without a window it plays it by itself
  --home LEVEL      opens the home screen of a player at that level; without a window it visits all pages and dialogs,
                    with pictures on the way
  --levels FROM-TO  saves a picture of each of these levels
  --levels DIR      the same with the level files of a folder, and a list of them in manifest.json
  --stay            with --levels: the window stays open at the last level
  --film FROM-TO    with --demo: 15 pictures of each second between these two
  --show TEMPLATE   shows one object template, as Kit/Panel
  --pictures DIR    where a headless run saves pictures
  --language CODE   in which the game speaks, as de; otherwise that of the device
  --help
)";

// Words that only switch something on, each with the member it sets, so Read needs no branch for a
// new one.
const std::map<std::string, bool Options::*> Flags{{"--headless", &Options::Headless},
                                                   {"--live", &Options::Live},
                                                   {"--stats", &Options::Stats},
                                                   {"--events", &Options::Events}};

// XDG_DATA_HOME counts only if it is set and not empty. Otherwise the folder is below HOME, as
// $HOME/.local/share/gearloom, and without HOME below the working directory. It is only named
// here, not made.
std::filesystem::path PlayersFolder(bool isLive) {
  const char* const shared = std::getenv("XDG_DATA_HOME");
  const char* const home = std::getenv("HOME");
  const std::filesystem::path data =
      shared && *shared ? shared : std::filesystem::path(home ? home : ".") / ".local/share";
  return data / (isLive ? "gearloom-live" : "gearloom");
}
}  // namespace

std::filesystem::path FreshFolder() {
  // mkdtemp writes the final name over the six X in place, so it needs a string that can be
  // changed, and the same string is returned as the path.
  std::string folder = std::filesystem::temp_directory_path() / "gearloom-XXXXXX";
  if (!mkdtemp(folder.data())) throw std::runtime_error("no folder can be made at " + folder);
  return folder;
}

std::optional<Options> Options::Read(const std::vector<std::string>& words) {
  Options options;
  // Gives back nullopt, so that a caller can say why and leave Read in one statement.
  const auto refuse = [](const std::string& reason) {
    std::fputs((reason + "\n" + ::Help).c_str(), stderr);
    return std::nullopt;
  };
  for (size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    // Help ends the reading at once: the words after it are not looked at, and no folder is
    // chosen.
    if (word == "--help") {
      std::fputs(::Help, stdout);
      options.Help = true;
      return options;
    }
    if (const auto flag = Flags.find(word); flag != Flags.end()) {
      options.*flag->second = true;
      continue;
    }
    if (word == "--stay") {
      options.ShouldExitOnEnd = false;
      continue;
    }
    const bool takesValue = word == "--size" || word == "--data" || word == "--demo" || word == "--home" ||
                            word == "--rescue" || word == "--levels" || word == "--film" || word == "--show" ||
                            word == "--pictures" || word == "--language" || word == "--without" || word == "--join";
    if (!takesValue) return refuse(fmt::format("What does {} mean?", word));
    // The value is the next word, and the step onto it here keeps the loop from reading it as an
    // option.
    if (++i == words.size()) return refuse(fmt::format("{} needs a value.", word));
    const std::string& value = words[i];
    // In a folder of its own, because the server may order the game to delete all that it keeps.
    if (word == "--data") options.Data = std::filesystem::path(value) / "gearloom";
    if (word == "--demo" || word == "--home") {
      // atoi gives 0 for a word that does not begin with a number, so the test below refuses it
      // together with 0 and negative levels.
      const int level = std::atoi(value.c_str());
      if (level < 1) return refuse(fmt::format("{} is no level.", value));
      (word == "--demo" ? options.Demo : options.Home) = level;
    }
    // A folder is tried first, so one that is named 1-20 is read as a folder and not as a range.
    // Otherwise both numbers have to be found: 5-20 sets FirstLevel to 5 and LastLevel to 20,
    // while 5 alone fills only one and is refused.
    if (word == "--levels" && std::filesystem::is_directory(value))
      options.LevelFiles = value;
    else if (word == "--levels" && (std::sscanf(value.c_str(), "%d-%d", &options.FirstLevel, &options.LastLevel) != 2 ||
                                    options.FirstLevel < 1))
      return refuse(fmt::format("{} are no levels; 1-20 would be some.", value));
    if (word == "--film" && std::sscanf(value.c_str(), "%lf-%lf", &options.FilmStart, &options.FilmEnd) != 2)
      return refuse(fmt::format("{} are no seconds; 0-1.5 would be some.", value));
    if (word == "--show") options.Show = value;
    if (word == "--rescue") options.Rescue = value;
    if (word == "--pictures") options.Pictures = value;
    if (word == "--language") options.Language = value;
    if (word == "--without") options.Without = value;
    if (word == "--join") {
      if (!std::filesystem::is_directory(value))
        return refuse(fmt::format("No game that runs with --live has its settings in {}.", value));
      options.Join = value;
      options.Live = true;
    }
    if (word == "--size" && (std::sscanf(value.c_str(), "%dx%d", &options.Width, &options.Height) != 2 ||
                             options.Width < 1 || options.Height < 1 || options.Width > 8192 || options.Height > 8192))
      return refuse(fmt::format("{} is no size; 1080x1920 would be one.", value));
  }
  // Without --data, two devices with a window would both use the folder gearloom-live. A headless
  // one gets a fresh folder below.
  if (!options.Join.empty() && options.Data.empty() && !options.Headless)
    return refuse("A second device needs a folder of its own: --data DIR");
  if (options.Data.empty()) {
    // A run that shows only one thing begins with a new player, and leaves the files of the real one alone.
    options.IsDataFresh = options.Headless || options.Demo || options.Home || options.FirstLevel ||
                          !options.LevelFiles.empty() || !options.Rescue.empty() || !options.Show.empty();
    options.Data = options.IsDataFresh ? FreshFolder() : PlayersFolder(options.Live);
  }
  return options;
}
