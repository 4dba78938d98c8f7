// atlas SOURCES OUT DRAWN
//
// Puts all pictures (.svg, .png) below SOURCES on atlas pages in OUT: for each folder of SOURCES an index FOLDER.json
// and its pages. Data that belongs to a picture (cuts for stretching, inner face, pivot) stands beside it in
// Pictures.json and is handed on in the index. DRAWN keeps finished drawings, so that a changed picture costs one
// drawing and the pages of its folder.
#include <SDL2/SDL_image.h>
#include <fmt/format.h>

#include <cstring>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>

#include "Drawing.h"
#include "Packing.h"
#include "Pages.h"

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

namespace {
constexpr const char* Version = "4";  // raise it when the same pictures give other pages

struct Folder {
  std::vector<Picture> Pictures;
  Json Details = Json::object();  // by picture name
};

Json ReadJson(const fs::path& file) {
  std::ifstream stream(file);
  Json json = Json::parse(stream, nullptr, false);
  if (json.is_object()) return json;
  if (stream.is_open()) fmt::print(stderr, "{}: not a JSON object\n", file.string());
  return Json::object();
}

std::map<std::string, Folder> Find(const fs::path& sources) {
  std::vector<fs::path> files;
  for (const auto& entry : fs::recursive_directory_iterator(sources))
    if (entry.is_regular_file()) files.push_back(fs::relative(entry.path(), sources));
  std::sort(files.begin(), files.end());
  std::map<std::string, Folder> folders;
  for (const fs::path& file : files) {
    const std::string top = *file.begin();
    if (file.extension() == ".svg" || file.extension() == ".png")
      folders[top].Pictures.push_back(Identify(sources / file, fs::path(file).replace_extension()));
    if (file.filename() != "Pictures.json") continue;
    const Json pictures = ReadJson(sources / file);
    for (const auto& [name, details] : pictures.items())
      folders[top].Details[(file.parent_path() / name).string()] = details;
  }
  std::erase_if(folders, [](const auto& folder) { return folder.second.Pictures.empty(); });
  return folders;
}

uint32_t* Row(SDL_Surface& surface, int y) {
  return reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(surface.pixels) + y * surface.pitch);
}

bool IsOpaque(SDL_Surface& picture, int x, int y) {
  return reinterpret_cast<uint8_t*>(Row(picture, y) + x)[3] == 255;
}
// Whether all pixels along the edge are opaque, as in a plain square or a background.
bool IsSolid(SDL_Surface& picture) {
  for (int x = 0; x < picture.w; ++x)
    if (!IsOpaque(picture, x, 0) || !IsOpaque(picture, x, picture.h - 1)) return false;
  for (int y = 0; y < picture.h; ++y)
    if (!IsOpaque(picture, 0, y) || !IsOpaque(picture, picture.w - 1, y)) return false;
  return true;
}
bool HasHole(SDL_Surface& picture) {
  for (int y = 0; y < picture.h; ++y)
    for (int x = 0; x < picture.w; ++x)
      if (!IsOpaque(picture, x, y)) return true;
  return false;
}

// A solid picture repeats its edge in the gap around it, so that it can be stretched or joined without a seam. Around
// any other the gap stays transparent, which smooths its outline.
void Put(SDL_Surface& page, SDL_Surface& picture, const Area& at, bool solid) {
  const int rim = solid ? Gap : 0;
  for (int y = -rim; y < at.Height + rim; ++y) {
    const uint32_t* const from = Row(picture, std::clamp(y, 0, at.Height - 1));
    uint32_t* const to = Row(page, at.Y + y) + at.X;
    std::memcpy(to, from, at.Width * sizeof(uint32_t));
    std::fill(to - rim, to, from[0]);
    std::fill(to + at.Width, to + at.Width + rim, from[at.Width - 1]);
  }
}

void Write(const std::string& name, const Folder& folder, const std::string& mark, const fs::path& sources,
           const fs::path& out, const fs::path& drawn) {
  std::vector<Surface> surfaces = Draw(folder.Pictures, drawn);
  std::vector<Area> sizes;
  for (const Surface& surface : surfaces) sizes.push_back(surface ? Area{0, 0, surface->w, surface->h} : Area{});
  const Layout layout = Pack(sizes);

  std::vector<Surface> pages;
  for (const Area& page : layout.Pages)
    pages.emplace_back(SDL_CreateRGBSurfaceWithFormat(0, page.Width, page.Height, 32, SDL_PIXELFORMAT_RGBA32));
  Json index = {{"Mark", mark}, {"Sources", sources}};
  Json& pictures = index["Pictures"] = Json::object();
  for (size_t i = 0; i < surfaces.size(); ++i) {
    if (!surfaces[i]) continue;
    const auto& [page, at] = layout.Places[i];
    const bool solid = IsSolid(*surfaces[i]);
    Put(*pages[page], *surfaces[i], at, solid);
    Json& picture = pictures[folder.Pictures[i].Name] = {{"Page", fmt::format("{}-{}", name, page + 1)},
                                                         {"At", {at.X, at.Y, at.Width, at.Height}}};
    if (solid) picture["Solid"] = true;
    if (const auto details = folder.Details.find(folder.Pictures[i].Name); details != folder.Details.end())
      picture.update(*details);
    // The game draws nothing behind a solid picture that covers the screen, and a hole would show that.
    if (solid && !picture.contains("Cuts") && HasHole(*surfaces[i]))
      throw std::runtime_error(folder.Pictures[i].Name + ": a hole in a solid frame needs Cuts");
  }
  for (size_t i = 0; i < pages.size(); ++i) {
    WritePage(*pages[i], out / fmt::format("{}-{}.page", name, i + 1));
  }
  std::ofstream(out / (name + ".json")) << index.dump() << '\n';
}
}  // namespace

int main(int count, char** arguments) {
  if (count != 4) {
    fmt::print(stderr, "atlas SOURCES OUT DRAWN\n");
    return 2;
  }
  const fs::path sources = arguments[1], out = arguments[2], drawn = arguments[3];
  fs::create_directories(out);
  fs::create_directories(drawn);
  const std::map<std::string, Folder> folders = Find(sources);
  for (const auto& entry : fs::directory_iterator(out))
    if (entry.path().extension() == ".json" && !folders.contains(entry.path().stem()) &&
        ReadJson(entry.path()).value("Sources", "") == sources)
      fs::remove(entry.path());
  for (const auto& [name, folder] : folders) {
    std::string mark = Version + folder.Details.dump();
    for (const Picture& picture : folder.Pictures) mark += picture.Name + picture.Mark;
    mark = std::to_string(std::hash<std::string>()(mark));
    if (const fs::path index = out / (name + ".json"); !fs::exists(index) || ReadJson(index).value("Mark", "") != mark)
      Write(name, folder, mark, sources, out, drawn);
  }
}
