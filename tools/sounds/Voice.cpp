/*
 * Reads a voice from its fields and renders single notes of it as mono samples. Play takes the
 * size of the buffer from Length and fills it from one source: partials if there are any, else
 * harmonics, else noise. Filter and then Shape work on that buffer in place, whatever the source
 * was. A Voice does not change after its construction. The only state that moves on is the
 * caller's random generator, so the order in which notes are played is part of the result.
 */
#include "Voice.h"

#include <algorithm>
#include <cmath>
#include <complex>

namespace sounds {
namespace {

constexpr double MiddleC = 261.6256;
constexpr double Silence = 6.907755;  // a fall by 60 dB, as a power of e
// Pitch and filters follow their moves in steps of this many samples.
constexpr size_t Step = 16;

// One number stands still, two move over the whole sound, and a third sets the seconds. So 800
// alone becomes 800, 800, 0, and the pair 800, 200 becomes 800, 200, 0, where 0 seconds means the
// whole sound. Nothing given is no move at all, and then Filter skips that filter.
std::optional<Move> ReadMove(const Fields& fields, const std::string& name) {
  std::vector<double> numbers = fields.Numbers(name);
  if (numbers.empty()) return {};
  if (numbers.size() > 3) fields.Fail(name, "from, to and seconds are needed");
  numbers.resize(3, numbers.size() == 1 ? numbers[0] : 0);
  return Move{numbers[0], numbers[1], numbers.size() == 1 ? 0 : numbers[2]};
}

// A missing field leaves depth and rate as the caller had them.
void ReadWave(const Fields& fields, const std::string& name, double& depth, double& rate) {
  std::vector<double> numbers = fields.Numbers(name);
  if (numbers.empty()) return;
  if (numbers.size() != 2) fields.Fail(name, "depth and times a second are needed");
  depth = numbers[0], rate = numbers[1];
}

// Keeps its shape while its frequency moves, unlike the textbook filters.
struct StateFilter {
  // First and Second are the memory of the filter. Low, Band and High are its three outputs for
  // the latest sample, all worked out at once.
  double Q;
  double G = 0, First = 0, Second = 0;
  double Low = 0, Band = 0, High = 0;

  // The tangent makes the filter turn at the wanted frequency in spite of the sampling. It grows
  // without bound towards half the rate, hence the limit at 21600 Hz.
  void Tune(double hertz) { G = std::tan(Pi * std::clamp(hertz, 10.0, Rate * 0.45) / Rate); }
  void operator()(double in) {
    double damping = 1 / Q;
    // High is solved from the input and the old memory in one go, with no sample of delay in the
    // loop. Band and Low also need the old memory, so it is renewed after them.
    High = (in - (damping + G) * First - Second) / (1 + damping * G + G * G);
    Band = First + G * High;
    Low = Second + G * Band;
    First = Band + G * High;
    Second = Low + G * Band;
  }
};

}  // namespace

double Scatter(Random& random) {
  // Draws exactly one number. The 2.0 comes first so that all the arithmetic is done in double.
  return 2.0 * (random() - Random::min()) / (Random::max() - Random::min()) - 1;
}

double Move::At(double time, double whole) const {
  double length = Seconds > 0 ? Seconds : whole;
  // The way left is squared, so the move starts fast and settles gently: from 4 to 0, half the
  // time leaves 4 * 0.25 = 1. With no length at all the value is at its end at once.
  double left = 1 - std::clamp(length > 0 ? time / length : 1, 0.0, 1.0);
  return To + (From - To) * left * left;
}

Voice::Voice(const Fields& fields) {
  // Partials and string come first, because whether there are any partials decides below about
  // _held and the usual attack.
  for (const auto& row : fields.Rows("partials", 3)) _partials.push_back({row[0], row[1], row[2]});
  if (fields.Has("string")) ReadString(fields.Object("string"));
  _harmonics = fields.Numbers("harmonics");
  _contact = fields.Number("contact", _contact);

  _held = fields.Has("hold") || fields.Has("fall") || _partials.empty();
  _attack = fields.Number("attack", _partials.empty() ? 0.002 : 0);  // nothing blown or brushed begins at full strength
  _hold = fields.Number("hold", 0);
  _fall = fields.Number("fall", 0);
  if (_held && _attack + _hold + _fall <= 0) fields.Fail("fall", "is missing");
  _glide = ReadMove(fields, "glide").value_or(Move{});
  ReadWave(fields, "vibrato", _vibratoDepth, _vibratoRate);
  ReadWave(fields, "throb", _throbDepth, _throbRate);
  _low = ReadMove(fields, "low");
  _high = ReadMove(fields, "high");
  _band = ReadMove(fields, "band");
  _narrow = fields.Number("narrow", _narrow);
  _level = fields.Number("level", _level);
  fields.Finish();
}

// A string rings in whole multiples of its pitch, which are a little sharp if it is stiff. Where it is plucked decides
// how loud each of them is.
void Voice::ReadString(const Fields& fields) {
  double pluck = fields.Number("pluck", 0.2), ring = fields.Number("ring", 2), damping = fields.Number("damping", 0.02);
  double stiff = fields.Number("stiff", 0), bright = fields.Number("bright", 1), pair = fields.Number("pair", 0);
  for (int k = 1; k <= 24; ++k) {
    // With stiff 0.0004 the tenth partial lies at 10 * sqrt(1.04) = 10.2 instead of 10.
    double ratio = k * std::sqrt(1 + stiff * k * k);
    // A pluck at 0.2 silences every fifth partial, as the sine is 0 there. With bright 1 the
    // levels fall as 1 / k, with bright 2 they do not fall.
    double level = std::abs(std::sin(Pi * k * pluck)) / std::pow(k, 2 - bright);
    // With the usual values the first partial rings for 2 / 1.02 = 1.96 seconds and the tenth for
    // 2 / 3 = 0.67.
    double seconds = ring / (1 + damping * k * k);
    if (pair > 0) {  // two strings a few cents apart, as in a piano
      // Each string moves by half of pair, so 2400 and not the 1200 cents of an octave. The levels
      // add up to that of a single string, and the lower one rings on alone when the other has
      // gone.
      double apart = std::pow(2, pair / 2400);
      _partials.push_back({ratio * apart, level * 0.55, seconds});
      _partials.push_back({ratio / apart, level * 0.45, seconds * 1.3});
    } else {
      _partials.push_back({ratio, level, seconds});
    }
  }
  fields.Finish();
}

// High notes of the same instrument fade sooner.
double Voice::Ring(const Partial& partial, double hertz) const {
  // An octave above middle C leaves 0.5 to the power 0.6, or 66% of the time. Lower notes ring
  // longer than the partial says.
  return partial.Seconds * std::pow(MiddleC / hertz, 0.6);
}

double Voice::Length(double hertz) const {
  // A held voice ends with its fall, even if its partials would ring on.
  if (_held) return _attack + _hold + _fall;
  double longest = 0;
  for (const Partial& partial : _partials) longest = std::max(longest, Ring(partial, hertz));
  return longest;
}

Samples Voice::Play(double hertz, double force, Random& random) const {
  Samples out(static_cast<size_t>(Length(hertz) * Rate) + 1);
  if (!_partials.empty())
    Strike(out, hertz, force);
  else if (!_harmonics.empty())
    Blow(out, hertz, random);
  else
    for (float& sample : out) sample = static_cast<float>(Scatter(random));
  // Shape must come last: it brings the end down to zero, and a filter after it would ring past
  // that.
  Filter(out);
  Shape(out);
  return out;
}

void Voice::Strike(Samples& out, double hertz, double force) const {
  const double whole = static_cast<double>(out.size()) / Rate;
  // At full force the contact lasts as long as the recipe says, at force 0 it lasts 1.6 times that
  // and sounds duller.
  const double contact = _contact * (1.6 - 0.6 * force);
  auto heard = [&](double frequency) { return 1 / (1 + std::pow(2 * frequency * contact, 2)); };
  for (const Partial& partial : _partials) {
    const double frequency = hertz * partial.Ratio;
    // 19200 Hz leaves room for glide and vibrato below half the rate, where tones would fold back.
    if (frequency > Rate * 0.4) continue;
    // Dividing by what is heard of the note itself keeps a partial of ratio 1 at its own level. So
    // force changes the balance of the others and hardly the loudness.
    const double level = partial.Level * heard(frequency) / heard(hertz);
    const double ring = Ring(partial, hertz);
    const size_t end = std::min(out.size(), static_cast<size_t>(ring * Rate));
    // A pointer that turns and shrinks with each multiplication. Its imaginary part is a fading
    // sine that begins at 0, without a sine and a power for every sample.
    std::complex<double> state(level, 0), turn;
    for (size_t i = 0; i < end; ++i) {
      if (i % Step == 0) {
        double time = static_cast<double>(i) / Rate;
        double bend = _glide.At(time, whole) + _vibratoDepth * std::sin(2 * Pi * _vibratoRate * time);
        turn = std::polar(std::exp(-Silence / (ring * Rate)), 2 * Pi * frequency * std::pow(2, bend / 12) / Rate);
      }
      out[i] += static_cast<float>(state.imag());
      state *= turn;
    }
  }
  // The force of the striker grows and goes during the contact, it does not jump.
  const size_t touch = std::min(out.size(), static_cast<size_t>(contact * Rate));
  // If the contact is shorter than one sample, touch is 0 and the loop does not divide by it.
  for (size_t i = 0; i < touch; ++i) out[i] *= static_cast<float>(0.5 - 0.5 * std::cos(Pi * i / touch));
}

void Voice::Blow(Samples& out, double hertz, Random& random) const {
  const double whole = static_cast<double>(out.size()) / Rate;
  // A random start keeps voices that play together from lining up.
  double phase = Scatter(random) * Pi, turn = 0;
  for (size_t i = 0; i < out.size(); ++i) {
    if (i % Step == 0) {
      double time = static_cast<double>(i) / Rate;
      double bend = _glide.At(time, whole) + _vibratoDepth * std::sin(2 * Pi * _vibratoRate * time);
      turn = 2 * Pi * hertz * std::pow(2, bend / 12) / Rate;
    }
    // The phase is summed up rather than computed from the time, so a change of pitch bends the
    // tone without a jump.
    phase += turn;
    double sum = 0;
    // Harmonics stop below 19200 Hz at the pitch of the moment: a note of 1000 Hz has at most 19.
    for (size_t k = 0; k < _harmonics.size() && turn * (k + 1) < Pi * 0.8; ++k)
      sum += _harmonics[k] * std::sin(phase * (k + 1));
    out[i] = static_cast<float>(sum);
  }
}

void Voice::Filter(Samples& out) const {
  const double whole = static_cast<double>(out.size()) / Rate;
  auto run = [&](const std::optional<Move>& move, double q, double StateFilter::* kept) {
    if (!move) return;
    // The move runs in octaves, as pitch is heard, so both ends must be above 0 Hz. From 3200 to
    // 200 Hz, half the time leaves one octave of four: 400 Hz.
    const Move octaves{std::log2(move->From), std::log2(move->To), move->Seconds};
    StateFilter filter{q};
    for (size_t i = 0; i < out.size(); ++i) {
      if (i % Step == 0) filter.Tune(std::exp2(octaves.At(static_cast<double>(i) / Rate, whole)));
      filter(out[i]);
      out[i] = static_cast<float>(filter.*kept);
    }
  };
  // The filters run one after the other, each from an empty memory. 0.707 is the highest Q without
  // a bump at the edge.
  run(_low, 0.707, &StateFilter::Low);
  run(_high, 0.707, &StateFilter::High);
  // Band passes its middle with a gain of Q, so a larger _narrow also makes that tone louder.
  run(_band, _narrow, &StateFilter::Band);
}

void Voice::Shape(Samples& out) const {
  for (size_t i = 0; i < out.size(); ++i) {
    double time = static_cast<double>(i) / Rate, level = 1;
    if (time < _attack) level = std::pow(std::sin(Pi / 2 * time / _attack), 2);
    if (_held && time > _attack + _hold && _fall > 0) level *= std::exp(-Silence * (time - _attack - _hold) / _fall);
    // The throb only takes away: the level swings between 1 and 1 - _throbDepth, beginning at 1.
    if (_throbDepth > 0) level *= 1 - _throbDepth * (0.5 - 0.5 * std::cos(2 * Pi * _throbRate * time));
    out[i] *= static_cast<float>(level);
  }
  // What is left at the end is far too quiet to be heard, but would click if it broke off.
  const size_t last = std::min<size_t>(out.size(), Rate / 200);
  // Counts back from the end over 240 samples, or 5 ms, and the very last sample becomes 0.
  for (size_t i = 0; i < last; ++i) out[out.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(last);
}

Instrument ReadInstrument(const std::vector<Fields>& voices) {
  Instrument instrument;
  for (const Fields& voice : voices) instrument.emplace_back(voice);
  return instrument;
}

}  // namespace sounds
