// How long the caller needs for a log line. Ours hands it to a thread, the plain way writes each one to the file.
#include <benchmark/benchmark.h>

#include "bench/Folder.h"
#include "foundation/logging/Logger.h"

namespace {
using namespace game;

void OurLog(benchmark::State& state) {
  static const Folder folder;
  static Logger logger(folder.Path);
  int coins = 0;
  for (auto _ : state) LogManager::LogInfo(LogTag::Shop, "bought {} with {} coins left", "a magnet", ++coins);
}
void PlainFile(benchmark::State& state) {
  static const Folder folder;
  static std::FILE* const file = std::fopen((folder.Path / "plain.log").c_str(), "a");
  int coins = 0;
  for (auto _ : state) {
    const auto line = fmt::format("Info | Shop: bought {} with {} coins left\n", "a magnet", ++coins);
    std::fwrite(line.data(), line.size(), 1, file);
    std::fflush(file);
  }
}
BENCHMARK(OurLog)->Threads(1)->Threads(4)->UseRealTime();
BENCHMARK(PlainFile)->Threads(1)->Threads(4)->UseRealTime();
}  // namespace
BENCHMARK_MAIN();
