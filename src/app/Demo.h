#pragma once
struct Options;

namespace engine {
class Engine;
}

// The game plays a level by itself and saves pictures on the way. Tells whether the level was won.
bool PlayDemo(engine::Engine& engine, const Options& options);
// The same with a rescue level.
bool PlayRescue(engine::Engine& engine, const Options& options);
// Saves a picture of each level's heap. Tells whether all could be opened.
bool VisitLevels(engine::Engine& engine, const Options& options);
// The same with the files of a folder.
bool VisitLevelFiles(engine::Engine& engine, const Options& options);
// Saves pictures of the home screen: at rest, while lives and coins fly, and with its settings.
void VisitHome(engine::Engine& engine, const Options& options);
