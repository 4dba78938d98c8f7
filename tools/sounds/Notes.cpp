#include "Notes.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

namespace sounds {
namespace {

// Reads "F#" or "Bb" from `text` at `at`, as semitones above C.
int ReadTone(const std::string& text, size_t& at) {
  constexpr int Tones[] = {9, 11, 0, 2, 4, 5, 7};
  if (at >= text.size() || text[at] < 'A' || text[at] > 'G') throw std::runtime_error("no note: \"" + text + "\"");
  int tone = Tones[text[at++] - 'A'];
  for (; at < text.size() && (text[at] == '#' || text[at] == 'b'); ++at) tone += text[at] == '#' ? 1 : -1;
  return tone;
}

// The first note at or above `base` that has this tone.
int Above(int base, int tone) {
  return base + ((tone - base) % 12 + 12) % 12;
}

}  // namespace

double Hertz(double pitch) {
  return 440 * std::pow(2, (pitch - 69) / 12);
}

std::vector<int> ReadChord(const std::string& name) {
  static const std::map<std::string, std::vector<int>> Kinds{
      {"", {0, 4, 7}},          {"m", {0, 3, 7}},       {"7", {0, 4, 7, 10}},   {"m7", {0, 3, 7, 10}},
      {"maj7", {0, 4, 7, 11}},  {"6", {0, 4, 7, 9}},    {"m6", {0, 3, 7, 9}},   {"sus4", {0, 5, 7}},
      {"7sus4", {0, 5, 7, 10}}, {"add9", {0, 2, 4, 7}}, {"9", {0, 2, 4, 10}},   {"m9", {0, 2, 3, 7, 10}},
      {"maj9", {0, 2, 4, 11}},  {"dim", {0, 3, 6}},     {"m7b5", {0, 3, 6, 10}}};
  size_t at = 0;
  const int root = ReadTone(name, at);
  const size_t slash = name.find('/');
  const auto kind = Kinds.find(name.substr(at, slash == std::string::npos ? slash : slash - at));
  if (kind == Kinds.end()) throw std::runtime_error("no chord: \"" + name + "\"");
  std::vector<int> tones;
  if (slash != std::string::npos) tones.push_back(ReadTone(name, at = slash + 1));
  for (int tone : kind->second) tones.push_back((root + tone) % 12);
  return tones;
}

std::vector<Note> ReadStep(const std::string& step, const std::vector<int>& chord, int base) {
  const auto holds = [&](int pitch) { return std::ranges::find(chord, pitch % 12) != chord.end(); };
  std::vector<Note> notes;
  std::istringstream parts(step);
  for (std::string part; step != "." && std::getline(parts, part, '+');) {
    double force = 0.7;
    if (part.ends_with('!')) force = 1;
    if (part.ends_with('~')) force = 0.4;
    if (force != 0.7) part.pop_back();

    if (part == "R" || part == "V") {
      if (chord.empty()) throw std::runtime_error("no chord for \"" + step + "\"");
      int pitch = Above(base, chord.front());
      // Not every bass tone has its fifth in the chord; the next tone of the chord serves as well.
      if (part == "V" && holds(pitch + 7))
        pitch += 7;
      else if (part == "V")
        while (!holds(++pitch)) {
        }
      notes.push_back({static_cast<double>(pitch), force});
    } else if (part.size() == 1 && std::isdigit(part[0])) {
      if (chord.empty()) throw std::runtime_error("no chord for \"" + step + "\"");
      int pitch = base - 1;
      for (int left = part[0] - '0'; left > 0;)
        if (holds(++pitch)) --left;
      notes.push_back({static_cast<double>(pitch), force});
    } else {
      size_t at = 0;
      const int tone = ReadTone(part, at);
      if (at + 1 != part.size() || !std::isdigit(part[at])) throw std::runtime_error("no note: \"" + part + "\"");
      notes.push_back({static_cast<double>((part[at] - '0' + 1) * 12 + tone), force});
    }
  }
  return notes;
}

std::vector<std::string> Steps(const std::string& text) {
  std::istringstream stream(text);
  std::vector<std::string> steps;
  for (std::string step; stream >> step;) steps.push_back(step);
  return steps;
}

}  // namespace sounds
