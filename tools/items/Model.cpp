/*
 * Turns the JSON description of a thing into the meshes for pictures and for the board. ReadItem
 * merges the file with the one it is "like" and hands the parts to a Builder, which walks their
 * tree and gathers the solids in one surface. Matrix, colour and shine pass down from a group to
 * its parts. The colours come from ReadPalette, which has to run first. Input that makes no sense
 * ends in an exception, not in a half-built thing.
 */
#include "Model.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "Hull.h"
#include "Solids.h"

using namespace engine;
using Json = nlohmann::ordered_json;

namespace {
// How far the chords of a curve may lie beside it. In pictures this is less than a pixel of a screen 1080 pixels wide.
// On the board half a pixel more is seen only on stickers, and spares cheap phones many triangles.
constexpr float PictureTolerance = 0.008f, BoardTolerance = 0.012f, BoardLeeway = 0.01f;

// A file that cannot be opened gives an empty stream, and the parser throws on that as it does on
// broken JSON.
Json ReadJson(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return Json::parse(stream);
}

// A single number stands for all three axes, so "scale": 2 gives (2, 2, 2). A shorter array
// throws, while entries after the third are ignored, which lets a tube's beads carry a radius and
// a colour there.
Vec3 ToVec3(const Json& value) {
  if (value.is_number()) return Vec3(value.get<float>());
  return {value.at(0).get<float>(), value.at(1).get<float>(), value.at(2).get<float>()};
}

// A misspelt field would silently do nothing.
void CheckFields(const Json& object, std::initializer_list<std::string_view> known) {
  for (const auto& [name, value] : object.items())
    if (std::find(known.begin(), known.end(), name) == known.end()) throw std::runtime_error("no such field: " + name);
}

// What a part inherits from the group around it. The colour points into the Builder's palette, and
// Build starts the tree with white, so it is not null when a shape is made.
struct Place {
  Mat4 Matrix{1};
  const Vec3* Colour = nullptr;
  float Shine = 1;
};

class Builder {
 public:
  // `repaint` replaces some of the colours that the parts name.
  Builder(const Palette& palette, const Json& repaint, float tolerance) : _palette(palette), _tolerance(tolerance) {
    // The new colour is looked up in the palette that was passed in, not in the changed copy, so
    // two colours can swap: red as blue and blue as red.
    for (const auto& [name, other] : repaint.items()) _palette[name] = ColourOf(palette, other);
  }

  // Starts from an empty surface, so one Builder can build the same parts several times with
  // different matrices. The palette needs a "white", or this throws.
  Mesh Build(const Json& parts, const Mat4& whole, float leeway = 0) {
    _surface = {};
    AddAll(parts, {whole, &Colour("white")});
    return _surface.Finish(leeway);
  }

 private:
  static const Vec3& ColourOf(const Palette& palette, const std::string& name) {
    const auto found = palette.find(name);
    if (found == palette.end()) throw std::runtime_error("no such colour: " + name);
    return found->second;
  }
  const Vec3& Colour(const std::string& name) const { return ColourOf(_palette, name); }

  void AddAll(const Json& parts, const Place& place) {
    for (const Json& part : parts) {
      CheckFields(part, {"ball",   "box",   "turned", "cut",    "tube",   "ring",   "sticker", "parts",
                         "at",     "turn",  "scale",  "mirror", "repeat", "colour", "shine",   "round",
                         "corner", "depth", "taper",  "dome",   "thick",  "closed", "sectors"});
      // Read from the right: the part is scaled, then turned, then moved within its group.
      Mat4 own = glm::translate(Mat4(1), ToVec3(part.value("at", Json(0)))) *
                 glm::mat4_cast(FromEuler(ToVec3(part.value("turn", Json(0))))) *
                 glm::scale(Mat4(1), ToVec3(part.value("scale", Json(1))));
      const Vec3* colour = part.contains("colour") ? &Colour(part["colour"]) : place.Colour;
      const float shine = part.value("shine", place.Shine);
      const Json repeat = part.value("repeat", Json::object());
      const Mat4 step = glm::translate(Mat4(1), ToVec3(repeat.value("move", Json(0)))) *
                        glm::mat4_cast(FromEuler(ToVec3(repeat.value("turn", Json(0)))));
      // The step is applied after the part's own placing, so a turn swings the copy around the
      // origin of the group. With "times" 3 and "move" [1, 0, 0] the copies lie at 0, 1 and 2. A
      // count of 0 draws nothing.
      for (int i = repeat.value("times", 1); i-- > 0; own = step * own) {
        AddOne(part, {place.Matrix * own, colour, shine});
        // Each letter adds one copy, mirrored through the middle of the group. "xz" makes three in
        // all: the part, its image in x and its image in z, but none mirrored in both.
        for (const char axis : part.value("mirror", std::string())) {
          Vec3 mirror(1);
          mirror[axis - 'x'] = -1;
          AddOne(part, {place.Matrix * glm::scale(Mat4(1), mirror) * own, colour, shine});
        }
      }
    }
  }

  void AddOne(const Json& part, const Place& place) {
    _surface.Begin(place.Matrix, !part.contains("sticker"));
    // The size in the world of one unit of the part.
    const float unit = std::cbrt(std::abs(glm::determinant(glm::mat3(place.Matrix))));
    // The shapes below are measured in units of the part, so the tolerance is too: a part drawn
    // twice as large gets half of it and thus finer chords. Stickers keep the fine tolerance on
    // the board as well.
    const float tolerance = (part.contains("sticker") ? PictureTolerance : _tolerance) / unit;
    const float round = part.value("round", 0.04f);
    const OutlineStyle style{_palette, part.value("corner", round), tolerance};
    const Paint paint{*place.Colour, place.Shine};
    const Cut cut{part.value("depth", 0.2f), round, part.value("taper", 1.f), part.value("dome", 0.f), tolerance};

    // The first field found decides the shape, so a part that holds "parts" ignores a shape beside
    // them.
    if (part.contains("parts")) {
      AddAll(part["parts"], place);
    } else if (part.contains("ball")) {
      const Vec3 size = ToVec3(part["ball"]);
      // The profile is a half circle of diameter 1, stretched to the ball's size by the matrix.
      // Its tolerance shrinks by the widest measure to make up for that: a ball 2 wide is turned
      // with half the tolerance.
      _surface.Begin(place.Matrix * glm::scale(Mat4(1), size));
      const float widest = std::max({size.x, size.y, size.z});
      AddTurned(part, ReadProfile("S 0 -.5 .3536 -.3536 .5 0 .3536 .3536 0 .5", {_palette, 0, tolerance / widest}),
                paint, tolerance / widest);
    } else if (part.contains("box")) {
      const Vec3 size = ToVec3(part["box"]);
      // The thickness of a box comes from its third measure, so "depth" has no effect on it.
      CutOut(_surface, ReadOutline("rect " + std::to_string(size.x) + " " + std::to_string(size.y), style),
             {size.z, round, cut.Taper, cut.Dome, tolerance}, paint);
    } else if (part.contains("turned")) {
      AddTurned(part, ReadProfile(part["turned"], style), paint, tolerance);
    } else if (part.contains("cut")) {
      CutOut(_surface, ReadOutline(part["cut"], style), cut, paint);
    } else if (part.contains("sticker")) {
      Stick(_surface, ReadOutline(part["sticker"], style), paint);
    } else if (part.contains("ring")) {
      // Both measures are diameters: [2, 0.5] sets the beads on a circle of radius 1 and makes
      // each 0.25 in radius.
      const float middle = part["ring"].at(0).get<float>() / 2, radius = part["ring"].at(1).get<float>() / 2;
      std::vector<Bead> beads;
      const int count = SidesFor(middle, tolerance);
      for (int i = 0; i < count; ++i) {
        const float angle = 2 * Pi * float(i) / float(count);
        beads.push_back({Vec3(std::sin(angle), std::cos(angle), 0) * middle, radius, paint.Colour});
      }
      Thread(_surface, beads, true, paint, tolerance);
    } else if (part.contains("tube")) {
      std::vector<Bead> beads;
      float radius = part.value("thick", 0.2f) / 2;
      Vec3 colour = paint.Colour;
      for (const Json& bead : part["tube"]) {
        // Radius and colour stay in force for the following beads until another bead changes them.
        if (bead.size() > 3) radius = bead[3].get<float>() / 2;
        if (bead.size() > 4) colour = Colour(bead[4]);
        beads.push_back({ToVec3(bead), radius, colour});
      }
      Thread(_surface, beads, part.value("closed", false), paint, tolerance);
    } else {
      throw std::runtime_error("a part without a shape: " + part.dump());
    }
  }

  // The number of sides follows the widest point of the profile, where the chords are longest.
  void AddTurned(const Json& part, const Outline& profile, const Paint& paint, float tolerance) {
    float radius = 0;
    for (const Outline::Point& point : profile.Points) radius = std::max(radius, point.At.x);
    std::vector<Vec3> sectors;
    const Json colours = part.value("sectors", Json::array());
    for (const Json& colour : colours) sectors.push_back(Colour(colour));
    int sides = SidesFor(radius, tolerance);
    // Rounds up to a multiple of the sectors, so that each gets the same number of whole sides: 16
    // sides for 5 sectors become 20.
    if (const int count = int(sectors.size())) sides = (sides + count - 1) / count * count;
    Turn(_surface, profile, sectors, paint, sides);
  }

  Palette _palette;
  const float _tolerance;
  Surface _surface;
};

float ScaleFor(const std::string& size) {
  if (size == "small") return 0.8f;
  if (size == "medium") return 1;
  if (size == "large") return 1.2f;
  throw std::runtime_error("the last tag is the size: small, medium or large");
}
}  // namespace

Palette ReadPalette(const std::filesystem::path& file) {
  Palette palette;
  const Json colours = ReadJson(file);
  for (const auto& [name, colour] : colours.items()) {
    // The first character is skipped and the rest read as hexadecimal, so "#FF8000" gives 255, 128
    // and 0, or about (1, 0.5, 0).
    const unsigned long value = std::stoul(colour.get<std::string>().substr(1), nullptr, 16);
    palette[name] = Vec3(value >> 16 & 255, value >> 8 & 255, value & 255) / 255.f;
  }
  return palette;
}

Item ReadItem(const std::filesystem::path& file, const Palette& palette) {
  Json source = ReadJson(file);
  // Fields of this file replace those of the other whole, so its own "parts" are not added to the
  // others. The number, tags and portrait are not taken over. A "like" in the other file is not
  // followed.
  if (source.contains("like")) {
    Json other = ReadJson(file.parent_path() / (source["like"].get<std::string>() + ".json"));
    other.erase("id");
    other.erase("tags");
    other.erase("portrait");
    other.update(source);
    source = std::move(other);
  }
  // Checked after the merge, so that a misspelt field in the other file is found too.
  CheckFields(source, {"id", "tags", "length", "pose", "parts", "like", "repaint", "portrait"});
  Item item;
  item.Id = source.value("id", 0);
  item.Name = file.stem();
  item.Tags = source.value("tags", std::vector<std::string>());
  item.HasPortrait = source.value("portrait", false);
  if (!item.Tags.empty()) item.Scale = ScaleFor(item.Tags.back());

  // The thing is built once to be measured, and then in its true size, turned so that it shows its best side in
  // pictures.
  const Json repaint = source.value("repaint", Json::object());
  Builder builder(palette, repaint, PictureTolerance);
  const Vec3 angles = ToVec3(source.value("pose", Json{-22, 25, 0}));
  const Mat4 pose =
      glm::mat4_cast(AngleAxis(angles.x, {1, 0, 0}) * AngleAxis(angles.y, {0, 1, 0}) * AngleAxis(angles.z, {0, 0, 1}));
  const Vec3 size = builder.Build(source.at("parts"), Mat4(1)).Box.Size();
  // The longest side of the unturned box becomes "length": a box of 3 by 1 by 2 with length 1.5 is
  // scaled by 0.5.
  const float fit = source.value("length", 1.5f) / std::max({size.x, size.y, size.z});
  const Mat4 scaled = pose * glm::scale(Mat4(1), Vec3(fit));
  // The centre is measured after scaling and turning, because turning changes the box. Moving by
  // its negative then puts the middle of the posed thing at the origin.
  const Vec3 centre = builder.Build(source["parts"], scaled).Box.Centre();
  const Mat4 whole = glm::translate(Mat4(1), -centre) * scaled;
  item.Mesh = builder.Build(source["parts"], whole);
  item.Volume = FitHull(item.Mesh);
  item.OnBoard = Builder(palette, repaint, BoardTolerance).Build(source["parts"], whole, BoardLeeway);
  // The coarser mesh falls and lies as the finer one does.
  item.OnBoard.Hull = item.Mesh.Hull;
  item.OnBoard.Box = item.Mesh.Box;
  return item;
}
