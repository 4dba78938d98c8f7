/*
 * Draws things into pictures and sets these on one page, which the program rsvg-convert turns into
 * the final file. DrawSheet saves one picture per thing in PictureFolder, builds an SVG text that
 * names them, and passes it to DrawPage and on to ConvertSvg.
 */
#include "Sheet.h"

#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>

#include <fstream>
#include <glm/ext/matrix_transform.hpp>

#include "Canvas.h"

using namespace engine;
namespace fs = std::filesystem;

bool ConvertSvg(const fs::path& svg, const fs::path& file) {
  const char* const command[] = {"rsvg-convert", "--output", file.c_str(), svg.c_str(), nullptr};
  pid_t child;
  int status = -1;
  // True means that the program started, was waited for and ended with 0. Without the wait the
  // file might not be complete when the caller uses it.
  return posix_spawnp(&child, command[0], nullptr, nullptr, const_cast<char* const*>(command), environ) == 0 &&
         waitpid(child, &status, 0) == child && status == 0;
}

bool DrawPage(const std::string& svg, const fs::path& file) {
  const fs::path page = PictureFolder() / "page.svg";
  // The stream is a temporary, so the page is written out and closed before the converter reads
  // it. The page lies beside the pictures because it names them without a folder.
  std::ofstream(page) << svg;
  return ConvertSvg(page, file);
}

fs::path PictureFolder() {
  const fs::path folder = fs::temp_directory_path() / "items-sheet";
  fs::create_directories(folder);
  return folder;
}

bool DrawSheet(const std::vector<Item>& items, const fs::path& file) {
  constexpr int View = 210, CellWidth = 3 * View, CellHeight = View + 30;
  const int columns = items.size() > 12 ? 4 : 2;
  // Rounded up, so 13 things in 4 columns take 4 rows.
  const int rows = (int(items.size()) + columns - 1) / columns;
  std::string svg = fmt::format(
      "<svg xmlns='http://www.w3.org/2000/svg' width='{0}' height='{1}'><rect width='{0}' height='{1}' "
      "fill='#2B8C8C'/>",
      std::min<int>(columns, int(items.size())) * CellWidth, rows * CellHeight);
  for (size_t i = 0; i < items.size(); ++i) {
    const Item& item = items[i];
    Canvas canvas(CellWidth, View, BoardUnit);
    // Runs through -1, 0 and 1, which puts the three views 210 pixels apart around the middle of
    // the cell.
    int column = -1;
    for (const Vec3 turn : {Vec3(0), Vec3(-60, 150, 0), Vec3(70, 20, 50)}) {
      const Mat4 place = glm::translate(Mat4(1), {float(column++) * View / BoardUnit, 0, 0}) *
                         glm::mat4_cast(FromEuler(turn)) * glm::scale(Mat4(1), Vec3(item.Scale));
      canvas.Draw(item.Mesh, place, BoardOutline);
    }
    canvas.AddShadows(0.8f);
    // The name of the thing is its file name here, so names have to differ within a sheet.
    const std::string picture = fmt::format("{}.png", item.Name);
    canvas.Save(PictureFolder() / picture);
    const int x = int(i) % columns * CellWidth, y = int(i) / columns * CellHeight;
    svg += fmt::format(
        "<image href='{}' x='{}' y='{}' width='{}' height='{}'/><text x='{}' y='{}' font-family='Dosis' "
        "font-weight='700' font-size='24' fill='#FFF'>{} {}  <tspan font-size='17'>{} triangles, {} points, {:.2f}"
        "</tspan></text>",
        picture, x, y, CellWidth, View, x + 16, y + View + 16, item.Id, item.Name, item.Mesh.Indices.size() / 3,
        item.Mesh.Hull.size(), item.Volume);
  }
  return DrawPage(svg + "</svg>", file);
}
