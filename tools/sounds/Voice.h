#pragma once
#include <map>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "Fields.h"
#include "Wave.h"

namespace sounds {

// The same seed gives the same sound in every build.
using Random = std::minstd_rand;
// Between -1 and 1. Our own, since the library's distributions differ from one machine to the next.
double Scatter(Random& random);

// A value that moves from one end to the other and stays there. Without `Seconds` that takes the whole sound.
struct Move {
  double From = 0, To = 0, Seconds = 0;

  double At(double time, double whole) const;
};

// One way in which a thing makes air move: what is struck or plucked rings in partials of its own, what is blown or
// bowed sounds in harmonics for as long as it is held, what is brushed or breathes is noise. Pitch, loudness over time
// and filters are the same for all three.
class Voice {
 public:
  explicit Voice(const Fields& fields);

  // `force` from 0 to 1 makes a struck thing brighter, not louder.
  Samples Play(double hertz, double force, Random& random) const;
  double Level() const { return _level; }

 private:
  struct Partial {
    double Ratio, Level, Seconds;  // seconds until it has faded by 60 dB, at middle C
  };

  void ReadString(const Fields& fields);
  double Length(double hertz) const;
  double Ring(const Partial& partial, double hertz) const;
  void Strike(Samples& out, double hertz, double force) const;
  void Blow(Samples& out, double hertz, Random& random) const;
  void Filter(Samples& out) const;
  void Shape(Samples& out) const;

  std::vector<Partial> _partials;
  std::vector<double> _harmonics;
  double _contact = 0.001;  // seconds that the striker touches: long is felt, short is metal
  double _attack = 0, _hold = 0, _fall = 0;
  bool _held = false;  // has a loudness over time of its own, beside what the partials do
  Move _glide;         // semitones away from the note
  double _vibratoDepth = 0, _vibratoRate = 0, _throbDepth = 0, _throbRate = 0;
  std::optional<Move> _low, _high, _band;  // hertz
  double _narrow = 1;
  double _level = 1;
};

// What a recipe plays by name: a few voices that sound together.
using Instrument = std::vector<Voice>;
Instrument ReadInstrument(const std::vector<Fields>& voices);

}  // namespace sounds
