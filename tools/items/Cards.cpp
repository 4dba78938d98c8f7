/*
 * Turns the scene texts of the card sets into square pictures. DrawCards marks each thing and
 * ground by a hash and prepares the grounds one after another; then worker threads build a Scene
 * for each card, look for its mark in the kept folder and draw only what is not there. A Scene
 * sizes and places its figures by the words, applies the corrections and scales all into the
 * frame, so the figures are final when they are hashed and drawn. DrawCardSheet reads the sets
 * again and relies on the numbers that DrawCards gave the pictures.
 */
#include "Cards.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <glm/ext/matrix_transform.hpp>
#include <map>
#include <nlohmann/json.hpp>
#include <sstream>

#include "Canvas.h"
#include "Cores.h"
#include "Sheet.h"
#include "engine/files/Files.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {
constexpr const char* Version = "1";  // raise it when the same words give another picture
constexpr int Size = 300;             // in pixels
// 300 pixels at 98 to the unit show about 3.06 units, so 1.53 to each side of the middle. Floor,
// Top and Side stay inside that and leave room for the outline.
constexpr float Unit = 98, OutlineWidth = 5;
// The part of the scene that is seen, in units from the middle of the picture.
constexpr float Floor = -1.25f, Top = 1.35f, Side = 1.4f;

struct Figure {
  const Item* What = nullptr;
  Vec3 At{0};        // its middle; z away from the viewer
  float Length = 1;  // of its longest side as seen
  float Lean = 0;    // in degrees
  bool IsGolden = false;
  bool HasShadow = false;

  // World units for one unit of the mesh. Depth does not count: a thing of 2 x 4 x 9 with a Length
  // of 1 gets 1 / 4.
  float Scale() const {
    const Vec3 size = What->Mesh.Box.Size();
    return Length / std::max(size.x, size.y);
  }
  Vec3 Extent() const { return What->Mesh.Box.Size() * Scale(); }
  float Head() const { return At.y + Extent().y / 2; }
  // The height follows from Length, so Length has to be set before. A thing 1.9 high on the Floor
  // of -1.25 gets its middle at -0.3 and its Head at 0.65.
  Figure& StandOn(float height) {
    At.y = height + Extent().y / 2;
    return *this;
  }
};

// Reads the words of a card's scene, and places its things where such a pair looks best.
class Scene {
 public:
  Scene(const std::string& words, const std::map<std::string, const Item*>& items) : _items(items) {
    std::istringstream stream(words);
    std::string word;
    stream >> word;
    if (word == "2" || word == "3") {
      stream >> word;
      // The count is the first character of the whole text, so nothing may stand before the digit.
      Line(word, word.empty() ? 0 : words.front() - '0');
    } else {
      Figure first = Read(word, stream);
      std::string relation;
      // A lone thing leaves the stream failed, so the corrections below are skipped for it.
      if (stream >> relation) {
        stream >> word;
        Pair(first, relation, Read(word, stream));
      } else {
        first.Length = 2.2f;
        first.StandOn(Floor).HasShadow = true;
        Figures = {first};
      }
    }
    // Numbers behind the words correct the usual places: how far the first thing moves, its size, and how far it moves
    // back.
    Figure& first = Figures.front();
    // After a failed read all later ones fail too, so a number can be left out only together with
    // those behind it. The size changes a thing around its middle, not from its feet.
    if (Vec2 move; stream >> move.x >> move.y) first.At += Vec3(move, 0);
    if (float size; stream >> size) first.Length *= size;
    if (float back; stream >> back) first.At.z += back;
    Fit();
  }
  std::vector<Figure> Figures;

 private:
  // `Golden` is a prefix, and the thing's name is the word after it. An unknown name throws, which
  // ForEach reports together with the card.
  Figure Read(std::string word, std::istream& more) const {
    Figure figure;
    figure.IsGolden = word == "Golden";
    if (figure.IsGolden) more >> word;
    const auto found = _items.find(word);
    if (found == _items.end()) throw std::runtime_error("there is no thing '" + word + "'");
    figure.What = found->second;
    return figure;
  }

  // Shows the same thing two or three times, listed from back to front, so the numbers behind the
  // words correct the hindmost one.
  void Line(const std::string& name, int count) {
    const Item* const item = _items.count(name) ? _items.at(name) : throw std::runtime_error("no thing '" + name + "'");
    const std::vector<std::array<float, 3>> places =  // x, z, length; the last one stands in front
        count == 2 ? std::vector<std::array<float, 3>>{{0.52f, 1, 1.7f}, {-0.55f, -1, 1.45f}}
                   : std::vector<std::array<float, 3>>{{0.05f, 2, 1.75f}, {0.8f, 0, 1.35f}, {-0.75f, -2, 1.25f}};
    for (const auto& [x, z, length] : places) {
      Figure figure{.What = item, .At = {x, 0, z}, .Length = length, .HasShadow = true};
      // Depth does not shift a thing in the picture, so those behind are raised instead: by 0.4 at
      // z = 2, by 0.2 at z = 1, the others not at all.
      Figures.push_back(figure.StandOn(Floor + (z > 1 ? 0.4f : z > 0 ? 0.2f : 0)));
    }
  }

  // Each Length is set before Extent, Head, StandOn or PeakOf use it; keep that order. `name`
  // refers to the Item's own string, so it is not touched when the figures are swapped.
  void Pair(Figure a, const std::string& relation, Figure b) {
    const std::string& name = a.What->Name;
    b.HasShadow = true;
    if (relation == "on") {
      b.Length = 1.9f;
      b.StandOn(Floor);
      const bool isWorn = name == "Crown" || name == "Hat";
      a.Length = isWorn ? 1.0f : 1.25f;
      if (isWorn) a.At.x = PeakOf(b);
      // The upper thing sinks in by a part of its own height: a third if it is worn, and then it
      // is in front, otherwise a fifth, and then it is behind. On a Head of 0.65, a thing 1.25
      // high begins at 0.4.
      a.StandOn(b.Head() - a.Extent().y * (isWorn ? 0.33f : 0.2f)).At.z = isWorn ? -2 : 2;
    } else if (relation == "over") {
      b.Length = 1.55f;
      b.StandOn(Floor);
      const bool isUmbrella = name == "Umbrella";
      a.Length = isUmbrella ? 2.0f : 1.3f;
      a.Lean = -8;
      // The upper edge touches Top, reckoned without the lean. An umbrella hangs behind the other
      // thing, anything else in front of it.
      a.At = {isUmbrella ? 0.1f : 0.15f, Top - a.Extent().y / 2, isUmbrella ? 2.f : -2.f};
    } else if (relation == "by") {
      a.Length = 1.85f;
      a.At = {-0.42f, 0, 1};
      a.StandOn(Floor + 0.18f).HasShadow = true;
      b.Length = 1.2f;
      b.At = {0.72f, 0, -1};
      b.StandOn(Floor);
    } else if (relation == "with") {
      std::swap(a, b);  // the held thing comes first, so that the numbers behind the words move it
      b.Length = 2.15f;
      // The shadow set at the start went to the thing that is now `a`, so both are set again.
      b.HasShadow = true;
      b.StandOn(Floor);
      a.HasShadow = false;
      const std::string& held = a.What->Name;
      if (held == "Sunglasses" || held == "Headphones") {
        // Length is the longest side, so this is 72 percent of the wearer's width if the held
        // thing is wider than high.
        a.Length = b.Extent().x * 0.72f;
        a.At = {0, b.At.y, -2};
      } else {
        a.Length = 1.25f;
        a.At = {0.68f, 0, -2};
        a.StandOn(Floor - 0.05f).HasShadow = true;
      }
    } else {
      throw std::runtime_error("things stand on, over, by or with another one, not '" + relation + "'");
    }
    Figures = {a, b};
  }

  // How far to the right the thing is highest.
  static float PeakOf(const Figure& figure) {
    const Mesh& mesh = figure.What->Mesh;
    // Takes the mean of the vertices in the topmost 6 percent of the height, since a single
    // highest one may lie at the edge of a flat top. In a mesh from -1 to 1 these are the vertices
    // above 0.88.
    float sum = 0, count = 0;
    for (const Mesh::Vertex& vertex : mesh.Vertices)
      if (vertex.Position.y > mesh.Box.Max.y - mesh.Box.Size().y * 0.06f) sum += vertex.Position.x, ++count;
    return figure.At.x + sum / count * figure.Scale();
  }

  // Scales the scene so that it fills the picture and nothing is cut off.
  void Fit() {
    // The limits start the wrong way round, so that the first figure replaces both.
    Vec2 low(100), high(-100);
    for (const Figure& figure : Figures) {
      const Vec2 half = figure.Extent() / 2.f;
      low = glm::min(low, Vec2(figure.At) - half);
      high = glm::max(high, Vec2(figure.At) + half);
    }
    // The tightest limit wins. A lone thing 2.2 high and 1 wide has the limits 1.2, 1.07, 2.8 and
    // 1.18, so it is scaled by 1.07 to a Length of 2.35.
    float largest = 0;
    for (const Figure& figure : Figures) largest = std::max(largest, figure.Length);
    const float scale =
        std::min({1.2f, 2.35f / largest, 2 * Side / (high.x - low.x), (Top - Floor) / (high.y - Floor)});
    const float middle = (low.x + high.x) / 2;
    // Heights are scaled from the Floor, so what stood on it still does. Depth stays as it is.
    for (Figure& figure : Figures) {
      figure.At.x = (figure.At.x - middle) * scale;
      figure.At.y = Floor + (figure.At.y - Floor) * scale;
      figure.Length *= scale;
    }
  }

  // Only borrowed. The figures point to the same items, which have to outlive the scene.
  const std::map<std::string, const Item*>& _items;
};

// Works on a copy, because other threads may be drawing the same mesh. Brightness chooses between
// a dark and a light gold: 0.4 gives 0.4 * 1.5 - 0.1 = 0.5, halfway between them.
Mesh Gild(Mesh mesh) {
  for (Mesh::Vertex& vertex : mesh.Vertices) {
    const auto& [r, g, b, shine] = vertex.Colour;
    const float light = (0.4f * r + 0.45f * g + 0.15f * b) / 255;
    const Vec3 gold = glm::mix(Vec3(214, 112, 18), Vec3(255, 222, 84), Clamp01(light * 1.5f - 0.1f));
    vertex.Colour = {uint8_t(gold.r), uint8_t(gold.g), uint8_t(gold.b), 255};
  }
  return mesh;
}

void Draw(const Scene& scene, const fs::path& ground, const fs::path& file) {
  Canvas canvas(Size, Size, Unit);
  // Canvas wants flat shadows before any thing, hence two loops.
  for (const Figure& figure : scene.Figures)
    if (figure.HasShadow) {
      const float bottom = figure.At.y - figure.Extent().y / 2;
      canvas.AddFlatShadow({figure.At.x + 0.06f, bottom + 0.05f}, {figure.Extent().x * 0.47f, 0.15f});
    }
  for (const Figure& figure : scene.Figures) {
    // Read from the right: the mesh is scaled, leaned around its own origin and only then moved,
    // so the lean does not swing it around the middle of the picture.
    const Mat4 place = glm::translate(Mat4(1), figure.At) * glm::mat4_cast(AngleAxis(figure.Lean, {0, 0, 1})) *
                       glm::scale(Mat4(1), Vec3(figure.Scale()));
    canvas.Draw(figure.IsGolden ? Gild(figure.What->Mesh) : figure.What->Mesh, place, OutlineWidth);
  }
  if (!canvas.Save(file, ground)) throw std::runtime_error("the picture cannot be written");
}

using Json = nlohmann::ordered_json;
// The map sorts the sets by name, since a directory is listed in no fixed order. Broken JSON
// throws to the caller.
std::map<std::string, Json> ReadSets() {
  std::map<std::string, Json> sets;
  for (const auto& entry : fs::directory_iterator(CARD_SETS)) {
    std::ifstream file(entry.path());
    sets[entry.path().stem()] = Json::parse(file);
  }
  return sets;
}

struct CardPicture {
  std::string Set, Words;
  int Place = 1;  // in its set
  std::string Ground;
};

// Version goes into the hash, so raising it gives new marks and the old pictures are no longer
// found.
std::string Mark(const std::string& content) {
  return fmt::format("{:016x}", std::hash<std::string>()(Version + content));
}

// Returns the picture that the folder keeps under this mark, and draws it first if it is missing. Two cards may draw
// the same picture at the same time, so each writes to a file of its own, named by `who`.
template <class Draw>
fs::path Kept(const fs::path& folder, const std::string& mark, const std::string& who, const Draw& draw) {
  const fs::path file = folder / (mark + ".png");
  if (fs::exists(file)) return file;
  const fs::path part = folder / fmt::format("{}-{}.part", mark, who);
  // If this throws, nothing stands under the mark, and the next run tries again.
  draw(part);
  fs::rename(part, file);  // so an interrupted drawing is never taken for a finished one
  return file;
}

// Draws the picture of a set: its first card, seen through a porthole of brass.
void DrawPorthole(const fs::path& card, const fs::path& file) {
  // The page lies beside the card in the kept folder, so the bare file name in it is enough. The
  // card is 152 wide from x = 24, which puts its middle at 100, like that of the clipping circle.
  const fs::path page = file.string() + ".svg";
  const bool isWritten = WriteFile(
      page, fmt::format("<svg xmlns='http://www.w3.org/2000/svg' width='200' height='200'><clipPath id='c'><circle "
                        "cx='100' cy='98' r='70'/></clipPath><circle cx='100' cy='98' r='94' fill='#35204E'/><circle "
                        "cx='100' cy='98' r='88' fill='#A85F12'/><circle cx='100' cy='95' r='85' fill='#FFCB33'/><path "
                        "d='M28 74a76 76 0 0 1 44-50' stroke='#FFF3A0' stroke-width='7' stroke-linecap='round' "
                        "fill='none'/><circle cx='100' cy='98' r='75' fill='#35204E'/><image href='{}' x='24' y='22' "
                        "width='152' height='152' clip-path='url(#c)'/></svg>",
                        card.filename().string()));
  if (!isWritten || !ConvertSvg(page, file)) throw std::runtime_error("its porthole cannot be drawn");
  fs::remove(page);
}
}  // namespace

// The maps point into `items`, which must not change meanwhile. `kept` must not lie inside `out`,
// or it is deleted along with it.
bool DrawCards(const std::vector<Item>& items, const fs::path& out, const fs::path& kept) {
  std::map<std::string, const Item*> byName;
  std::map<const Item*, std::string> marks;
  for (const Item& item : items) {
    byName[item.Name] = &item;
    marks[&item] = Mark(item.Mesh.Save());
  }
  fs::remove_all(out);  // also cards that are no longer made
  fs::create_directories(out / "CardSets");
  fs::create_directories(kept);

  std::vector<CardPicture> cards;
  struct Ground {
    std::string Mark;
    fs::path Drawn;
  };
  // Filled before the threads start and only read by them, so it needs no lock.
  std::map<std::string, Ground> grounds;
  for (const auto& [set, content] : ReadSets()) {
    fs::create_directories(out / ("Cards" + set));
    int place = 0;
    for (const Json& card : content.at("Cards")) {
      // Golden cards share one ground, whatever their set.
      const std::string ground = card.value("Rarity", "") == "Golden" ? "Golden" : set;
      cards.push_back({set, card.at("Scene"), ++place, ground});
      if (grounds.contains(ground)) continue;
      const fs::path source = fs::path(CARD_GROUNDS) / (ground + ".svg");
      const std::string mark = Mark(ReadFile(source).value_or(""));
      grounds[ground] = {mark, Kept(kept, mark, ground, [&](const fs::path& file) { ConvertSvg(source, file); })};
    }
  }
  const auto draw = [&](const CardPicture& card) {
    const Scene scene(card.Words, byName);
    const Ground& ground = grounds.at(card.Ground);
    // The mark covers the figures as placed, not the words, so texts with the same result share a
    // picture and new numbers in Pair or Fit are noticed. Size, Unit, OutlineWidth, Gild and the
    // shadows are not in it: a change there needs a new Version.
    std::string content = ground.Mark;
    for (const Figure& figure : scene.Figures)
      content += fmt::format("{} {} {} {} {} {} {}", marks.at(figure.What), figure.At.x, figure.At.y, figure.At.z,
                             figure.Length, figure.Lean, figure.IsGolden);
    const std::string mark = Mark(content), who = fmt::format("{}{}", card.Set, card.Place);
    const fs::path drawn = Kept(kept, mark, who, [&](const fs::path& file) { Draw(scene, ground.Drawn, file); });
    // copy_file throws if the target exists, which relies on `out` being emptied above.
    fs::copy_file(drawn, out / ("Cards" + card.Set) / fmt::format("{}.png", card.Place));
    // The first card also gives the picture of its set. The suffix keeps the porthole apart from
    // the card under the same mark.
    if (card.Place == 1)
      fs::copy_file(Kept(kept, mark + "-set", who, [&](const fs::path& file) { DrawPorthole(drawn, file); }),
                    out / "CardSets" / (card.Set + ".png"));
  };
  // A card that fails is reported, the others are still drawn, and the result is false.
  return ForEach(cards, draw, [](const CardPicture& card) {
    return fmt::format("content/Collections/Sets/{}.json: {}", card.Set, card.Words);
  });
}

// `cards` is the folder that DrawCards filled.
bool DrawCardSheet(const fs::path& cards, const fs::path& file) {
  constexpr int Width = 214, Height = 250;
  const auto sets = ReadSets();
  // One row for each set, with room for nine cards.
  std::string svg = fmt::format("<svg xmlns='http://www.w3.org/2000/svg' width='{}' height='{}'>", 9 * Width,
                                int(sets.size()) * Height);
  int row = 0;
  for (const auto& [set, content] : sets) {
    int column = 0;
    for (const Json& card : content["Cards"]) {
      // Pictures of a page lie beside it.
      const std::string picture = fmt::format("{}{}.png", set, column + 1);
      fs::copy_file(cards / ("Cards" + set) / fmt::format("{}.png", column + 1), PictureFolder() / picture,
                    fs::copy_options::overwrite_existing);
      // A cell of 214 holds 7 free, 200 of picture and 7 free, so the name is centred at 107.
      svg += fmt::format(
          "<image href='{}' x='{}' y='{}' width='200' height='200'/><text x='{}' y='{}' text-anchor='middle' "
          "font-family='Dosis' font-weight='700' font-size='22' fill='#4A2F68'>{}</text>",
          picture, column * Width + 7, row * Height + 7, column * Width + 107, row * Height + 232,
          card["Names"][0].get<std::string>());
      ++column;
    }
    ++row;
  }
  return DrawPage(svg + "</svg>", file);
}
