#include "Recipe.h"

#include <algorithm>
#include <cmath>

#include "Notes.h"
#include "Room.h"

namespace sounds {
namespace {

// If the first hit of a clip is too sharp, the clip may be quieter than its kind by so many decibels.
constexpr double Leeway = 3;
constexpr double Ceiling = -1;

struct Part {
  Part(const Kit& kit, const Fields& fields)
      : Level(fields.Number("level", 1)), Pan(fields.Number("pan", 0)), Force(fields.Number("force", 1)) {
    const std::string name = fields.Has("voices") ? "" : fields.Text("play", "");
    if (fields.Has("voices"))
      Players = ReadInstrument(fields.Objects("voices"));
    else if (auto found = kit.Instruments.find(name); found != kit.Instruments.end())
      Players = found->second;
    else
      fields.Fail("play", "no instrument \"" + name + "\"");
  }

  template <class Mix>
  void Play(const Note& note, Random& random, Mix mix) const {
    for (const Voice& voice : Players)
      mix(voice.Play(Hertz(note.Pitch), Force * note.Force, random), Level * voice.Level() * (0.4 + 0.6 * note.Force),
          Pan);
  }

  Instrument Players;
  double Level, Pan, Force;
};

std::vector<Note> Read(const Fields& fields, const std::string& field, const std::string& step,
                       const std::vector<int>& chord, int base) {
  try {
    return ReadStep(step, chord, base);
  } catch (const std::runtime_error& error) {
    fields.Fail(field, error.what());
  }
}

Wave Layers(const Kit& kit, const Fields& recipe, Random& random) {
  const double shift = recipe.Number("shift", 0);
  Wave wave;
  for (const Fields& layer : recipe.Objects("layers")) {
    const Part part(kit, layer);
    const double step = layer.Number("step", 0), growth = layer.Number("growth", 1), loose = layer.Number("loose", 0);
    double at = layer.Number("at", 0), level = 1;
    for (const std::string& text : Steps(layer.Text("notes", "C4"))) {
      const size_t start = static_cast<size_t>((at + step * loose * (1 + Scatter(random)) / 2) * Rate);
      const double strength = level * (1 + 0.5 * loose * Scatter(random)), aside = 0.6 * loose * Scatter(random);
      for (const Note& note : Read(layer, "notes", text, {}, 60))
        part.Play({note.Pitch + shift, note.Force}, random, [&](const Samples& samples, double loud, double pan) {
          wave.Mix(samples, start, loud * strength, pan + aside);
        });
      at += step, level *= growth;
    }
    layer.Finish();
  }
  return wave;
}

struct Score {
  Score(const Fields& fields)
      : Beat(60 / fields.Number("tempo", 90)), Bar(Beat * fields.Number("beats", 4)), Swing(fields.Number("swing", 0)) {
    for (const std::string& bar : fields.Texts("chords")) {
      Chords.emplace_back();
      for (const std::string& name : Steps(bar)) try {
          Chords.back().push_back(ReadChord(name));
        } catch (const std::runtime_error& error) {
          fields.Fail("chords", error.what());
        }
      if (Chords.back().empty()) fields.Fail("chords", "a bar without a chord");
    }
    if (Chords.empty()) fields.Fail("chords", "is missing");
  }

  // Swung music is late with the second half of each beat.
  double Seconds(size_t bar, double part) const {
    const double beats = part * Bar / Beat, whole = std::floor(beats + 1e-9), rest = beats - whole;
    const double half = 0.5 + Swing;
    return bar * Bar + (whole + (rest < 0.5 ? rest / 0.5 * half : half + (rest - 0.5) / 0.5 * (1 - half))) * Beat;
  }

  const std::vector<int>& Chord(size_t bar, double part) const {
    return Chords[bar][static_cast<size_t>(part * Chords[bar].size() + 1e-9)];
  }

  double Beat, Bar, Swing;
  std::vector<std::vector<std::vector<int>>> Chords;
};

// What rings on beyond the end goes to the beginning, where it is heard when the sound starts again.
void Fold(Wave& wave, size_t size) {
  Wave loop;
  loop.Resize(size);
  for (size_t i = 0; i < wave.Size(); ++i) {
    loop.Left[i % size] += wave.Left[i];
    loop.Right[i % size] += wave.Right[i];
  }
  wave = std::move(loop);
}

Wave Music(const Kit& kit, const Fields& fields, Random& random) {
  const Score score(fields);
  Wave wave;
  for (const Fields& track : fields.Objects("tracks")) {
    const Part part(kit, track);
    const int base = static_cast<int>(Read(track, "base", track.Text("base", "C4"), {}, 0).at(0).Pitch);
    const std::vector<std::string> bars = track.Texts("bars");
    if (bars.empty()) track.Fail("bars", "is missing");
    for (size_t bar = 0; bar < score.Chords.size(); ++bar) {
      const std::vector<std::string> steps = Steps(bars[bar % bars.size()]);
      for (size_t i = 0; i < steps.size(); ++i) {
        const double place = static_cast<double>(i) / steps.size();
        // Nobody plays quite on time or quite evenly.
        const double late = 0.006 * (1 + Scatter(random));
        const size_t at = static_cast<size_t>((score.Seconds(bar, place) + late) * Rate);
        for (const Note& note : Read(track, "bars", steps[i], score.Chord(bar, place), base))
          part.Play(note, random, [&](const Samples& samples, double level, double pan) {
            wave.Mix(samples, at, level * (1 + 0.1 * Scatter(random)), pan);
          });
      }
    }
    track.Finish();
  }
  fields.Finish();
  Fold(wave, static_cast<size_t>(std::lround(score.Chords.size() * score.Bar * Rate)));
  return wave;
}

void AddRoom(Wave& wave, double amount, double seconds, bool loops) {
  if (amount <= 0) return;
  // Music is played to the room twice: the second time, it still answers to the end of the first.
  const size_t from = loops ? wave.Size() : 0;
  Wave heard = wave;
  if (loops) {
    heard.Left.insert(heard.Left.end(), wave.Left.begin(), wave.Left.end());
    heard.Right.insert(heard.Right.end(), wave.Right.begin(), wave.Right.end());
  }
  const Wave answer = Room(heard, seconds);
  if (!loops) wave.Resize(answer.Size());
  for (size_t i = 0; i < wave.Size(); ++i) {
    wave.Left[i] += static_cast<float>(amount) * answer.Left[from + i];
    wave.Right[i] += static_cast<float>(amount) * answer.Right[from + i];
  }
}

void CutSilence(Wave& wave) {
  const double quiet = Peak(wave) * Amplitude(-60);
  size_t size = wave.Size();
  while (size > 0 && std::abs(wave.Left[size - 1]) < quiet && std::abs(wave.Right[size - 1]) < quiet) --size;
  wave.Resize(size);
  const size_t fade = std::min<size_t>(size, Rate / 50);
  for (size_t i = 0; i < fade; ++i)
    for (Samples* side : {&wave.Left, &wave.Right}) (*side)[size - 1 - i] *= static_cast<float>(i) / fade;
}

void Level(Wave& wave, const Fields& recipe, double wanted, bool music) {
  const double loud = Decibels(Loudness(wave, music)), peak = Decibels(Peak(wave));
  if (loud < -120) recipe.Fail("layers", "nothing is heard");
  const double gain = std::min(wanted - loud, Ceiling - peak);
  if (gain < wanted - loud - Leeway) recipe.Fail("kind", "too sharp to be as loud as its kind; soften its first hit");
  wave.Scale(Amplitude(gain));
}

}  // namespace

Kit::Kit(const Fields& fields) {
  const Fields kinds = fields.Object("kinds"), instruments = fields.Object("instruments");
  for (const std::string& name : kinds.Names()) Kinds[name] = kinds.Number(name, 0);
  for (const std::string& name : instruments.Names()) Instruments[name] = ReadInstrument(instruments.Objects(name));
  fields.Finish();
}

Wave Cook(const Kit& kit, const Fields& recipe, unsigned seed) {
  Random random(seed + 1);
  const std::string kind = recipe.Text("kind", "");
  if (!kit.Kinds.contains(kind)) recipe.Fail("kind", "no kind \"" + kind + "\"");
  const bool music = recipe.Has("score");
  const double round = recipe.Number("round", 0);
  const bool loops = music || round > 0;
  Wave wave = music ? Music(kit, recipe.Object("score"), random) : Layers(kit, recipe, random);
  if (round > 0) Fold(wave, static_cast<size_t>(round * Rate));
  AddRoom(wave, recipe.Number("room", 0.12), recipe.Number("echo", 0.5), loops);
  if (!loops) CutSilence(wave);
  Level(wave, recipe, kit.Kinds.at(kind), music);
  recipe.Finish();
  return wave;
}

}  // namespace sounds
