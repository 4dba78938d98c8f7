/*
 * Turns picture files into surfaces in memory, on several threads. Identify hashes a file's
 * content, and Draw uses that hash as the file name of the finished drawing, so an unchanged SVG
 * is found again and a changed one gets a new name. PNG files are read straight from their source.
 */
#include "Drawing.h"

#include <SDL2/SDL_image.h>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>

#include <atomic>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <thread>

namespace fs = std::filesystem;

void DropSurface::operator()(SDL_Surface* surface) const {
  SDL_FreeSurface(surface);
}

Picture Identify(const fs::path& source, std::string name) {
  std::ifstream file(source, std::ios::binary);
  uint64_t mark = 0xcbf29ce484222325;  // FNV-1a: the same on every machine and in every build
  // Without the cast, a byte from 0x80 up could be negative as a char and would flip the upper
  // bits of the mark too.
  for (std::istreambuf_iterator<char> c(file), end; c != end; ++c) mark = (mark ^ uint8_t(*c)) * 0x100000001b3;
  return {source, std::move(name), fmt::format("{:016x}", mark)};
}

namespace {
bool DrawOne(const fs::path& source, const fs::path& target) {
  const std::string from = source, to = target.string() + ".part";
  const char* const arguments[] = {"rsvg-convert", "--output", to.c_str(), from.c_str(), nullptr};
  pid_t child;
  int status = -1;
  // A child that did not start is not waited for. A status other than 0 covers both an error code
  // and a signal.
  if (posix_spawnp(&child, arguments[0], nullptr, nullptr, const_cast<char* const*>(arguments), environ) != 0 ||
      waitpid(child, &status, 0) != child || status != 0)
    return false;
  fs::rename(to, target);  // so an interrupted drawing is never taken for a finished one
  return true;
}

Surface Read(const fs::path& file) {
  const Surface read(IMG_Load(file.c_str()));
  // In RGBA32 the bytes lie as red, green, blue, alpha on any machine.
  return Surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr);
}
}  // namespace

std::vector<Surface> Draw(const std::vector<Picture>& pictures, const fs::path& drawn) {
  std::vector<Surface> surfaces(pictures.size());
  std::atomic<size_t> next = 0;
  const auto work = [&] {
    // The shared counter gives each index to one worker, so no two write the same surface.
    for (size_t i; (i = next++) < pictures.size();) {
      const auto& [source, name, mark] = pictures[i];
      const bool isSvg = source.extension() == ".svg";
      const fs::path file = isSvg ? drawn / (mark + ".png") : source;
      if (!isSvg || fs::exists(file) || DrawOne(source, file)) surfaces[i] = Read(file);
      if (!surfaces[i]) fmt::print(stderr, "{}: cannot be drawn\n", source.string());
    }
  };
  std::vector<std::jthread> workers(std::min<size_t>(std::thread::hardware_concurrency(), pictures.size()));
  for (auto& worker : workers) worker = std::jthread(work);
  // Joins the workers, which still use the local variables by reference.
  workers.clear();
  return surfaces;
}
