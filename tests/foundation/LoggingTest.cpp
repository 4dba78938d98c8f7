/*
 * Checks the log through the files it leaves: card.log for current lines, card_archive.log for
 * older ones, and logs.zip for the pack. Lines come in through LogManager and the engine's Log
 * while a Logger lives, or directly through a LogFileWriter. Compress moves the current lines into
 * the archive and packs the folder. The files are read back after Compress, after Dispose or once
 * the writer is gone, so that what was written has reached them.
 */
#include <gmock/gmock.h>
#include <minizip/unzip.h>

#include <filesystem>
#include <regex>
#include <sstream>

#include "engine/files/Files.h"
#include "foundation/logging/Logger.h"
#include "tests/support/World.h"

namespace game {
namespace {
using testing::HasSubstr;
namespace fs = std::filesystem;

class TheLog : public testing::Test {
 protected:
  // A missing file reads as "none", which tells it apart from one that is there but empty.
  std::string Read(const char* file) { return ReadFile(world.Folder() / "logs" / file).value_or("none"); }
  // The files in the packed log, with their content.
  std::map<std::string, std::string> Unpacked() {
    // The map sorts by name, so the expectations do not depend on the order inside the pack.
    std::map<std::string, std::string> files;
    const unzFile zip = unzOpen((world.Folder() / "logs.zip").c_str());
    for (int found = unzGoToFirstFile(zip); found == UNZ_OK; found = unzGoToNextFile(zip)) {
      char name[100];
      unz_file_info info;
      unzGetCurrentFileInfo(zip, &info, name, sizeof name, nullptr, 0, nullptr, 0);
      std::string& content = files[name];
      // The buffer must have its full size before the read, which writes straight into it.
      content.resize(info.uncompressed_size);
      unzOpenCurrentFile(zip);
      EXPECT_EQ(unzReadCurrentFile(zip, content.data(), unsigned(content.size())), int(content.size()));
      // When a file was read to its end, minizip compares the checksum on closing, so this also
      // proves the content whole.
      EXPECT_EQ(unzCloseCurrentFile(zip), UNZ_OK);
    }
    unzClose(zip);
    return files;
  }
  World world;
};

TEST_F(TheLog, KeepsOurLinesAndTheEnginesTroubles) {
  {
    // The block ends the logger before the file is read, so even "last words" must be on the disk
    // by then.
    Logger logger(world.Folder());
    LogManager::LogTrace(LogTag::Shop, "opened with {} coins", 5);
    // Tag 70 has no name, so its number is expected in the line.
    LogManager::Log(LogLevel::Warning, LogTag(70), "untold");
    Log::Info("a frame");
    world.ExpectError("no paint");
    Log::Error("no paint\nat the wall");
    LogManager::LogError(LogTag::WebPurchase, "last words");
  }
  std::string all = Read("card.log");
  // The real clock is used here, so times are replaced by a fixed word. A time in another format
  // would not be replaced and the comparison would fail.
  all = std::regex_replace(all, std::regex(R"(\d\d-\d\d-\d{4} \| \d\d:\d\d:\d\d\.\d{3})"), "TIME");
  // This is one unbroken piece, so it also proves that the engine's Info line "a frame" was left
  // out between "untold" and "no paint". The second line of an error gets no time of its own.
  EXPECT_THAT(all, HasSubstr("TIME | Info | Shop: opened with 5 coins\n"
                             "TIME | Warning | 70: untold\n"
                             "TIME | Error | Engine: no paint\nat the wall\n"
                             "TIME | Error | WebPurchase: last words\n"));
}

TEST_F(TheLog, IsPackedWithoutTheFileThatIsOpen) {
  using namespace std::chrono;
  // A fixed clock makes the whole line predictable, with its padded zeros.
  LogFileWriter log(world.Folder(), [] { return sys_days(2026y / 3 / 4) + 5h + 6min + 7s + 8ms; });
  log.Write(LogLevel::Info, LogTag::Life, "first");
  ASSERT_TRUE(log.Compress());
  log.Write(LogLevel::Info, LogTag::Life, "second");
  WriteFile(world.Folder() / "logs/notes.txt", "notes");
  // The second packing must add to the archive and not replace it, so "first" and "second" are
  // both expected in it. The current file is missing from the pack.
  ASSERT_TRUE(log.Compress());
  const std::string time = "04-03-2026 | 05:06:07.008";
  EXPECT_THAT(Unpacked(), testing::ElementsAre(testing::Pair("card_archive.log", time + " | Info | Life: first\n" +
                                                                                     time + " | Info | Life: second\n"),
                                               testing::Pair("notes.txt", "notes")));
  EXPECT_EQ(Read("card.log"), "");
}

// The server may ask for the log again and again.
TEST_F(TheLog, StaysSmallHoweverOftenItIsPacked) {
  LogFileWriter log(world.Folder());
  const std::string line(100'000, 'x');
  for (int pack = 0; pack < 4; ++pack) {
    // One round writes about 30 MB and all four about 120 MB, far more than the archive may keep.
    for (int i = 0; i < 300; ++i) log.Write(LogLevel::Info, LogTag::Life, line);
    ASSERT_TRUE(log.Compress());
  }
  log.Write(LogLevel::Info, LogTag::Life, "last");
  ASSERT_TRUE(log.Compress());
  const std::string kept = Read("card_archive.log");
  // The lower bound makes sure that trimming keeps nearly as much as is allowed and does not
  // simply empty the archive.
  EXPECT_GT(kept.size(), 7 << 20);
  EXPECT_LE(kept.size(), 8 << 20);
  // The long lines consist of x alone, so a cut in the middle of one would leave no time and tag
  // within the first 60 characters.
  EXPECT_THAT(kept.substr(0, 60), HasSubstr("| Info | Life: x")) << "from the beginning of a line";
  EXPECT_TRUE(kept.ends_with("last\n"));
}

TEST_F(TheLog, GoesOnWhenTheDiskTakesLinesAgain) {
  // A plain file with the folder's name keeps the writer from creating its own files.
  WriteFile(world.Folder() / "logs", "a file where the folder should be");
  LogFileWriter log(world.Folder());
  log.Write(LogLevel::Info, LogTag::Life, "lost");
  world.ExpectError("log lines are lost");
  world.ExpectError("could not be packed");
  EXPECT_FALSE(log.Compress());
  // With the obstacle gone the same writer has to recover, without being built anew.
  fs::remove(world.Folder() / "logs");
  log.Write(LogLevel::Info, LogTag::Life, "kept");
  log.Dispose();
  EXPECT_THAT(Read("card.log"), HasSubstr("kept"));
}

// Eight threads write while the file fills up, is put away and packed.
TEST_F(TheLog, LosesNoLineUnderLoad) {
  // This makes 50,000 lines of up to 108 bytes, about 5.4 MB. Keep the total below the archive's 8
  // MiB, or lines trimmed on purpose would count as lost.
  constexpr int lineCount = 6250;
  {
    LogFileWriter log(world.Folder());
    // Declared after the log, so the threads are joined before the log they write to is destroyed.
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 8; ++thread)
      threads.emplace_back([&log, thread] {
        for (int line = 0; line < lineCount; ++line)
          log.Write(LogLevel::Info, LogTag::Life, fmt::format("{} {}{:>60}", thread, line, "end"));
      });
    while (!fs::exists(world.Folder() / "logs/card_archive.log")) std::this_thread::yield();
    // The archive exists by now, so a full file was already put away, and the packing may meet
    // threads that are still writing.
    EXPECT_TRUE(log.Compress());
  }
  // The archive holds the older lines and must come first, because the order is checked across the
  // seam of the two files.
  std::istringstream lines(Read("card_archive.log") + Read("card.log"));
  std::vector<int> next(8);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line.substr(line.find("Life: ") + 6));
    size_t thread = 8;
    int number = 0;
    std::string end;
    words >> thread >> number >> end;
    // A torn line would lack its padded end, so this is checked before the numbers are used.
    ASSERT_EQ(end, "end") << line;
    // Within a thread the numbers go up by one, so a lost, doubled or swapped line fails here.
    // Lines of different threads may mix freely.
    ASSERT_EQ(number, next.at(thread)++) << line;
  }
  EXPECT_THAT(next, testing::Each(lineCount));
}
}  // namespace
}  // namespace game
