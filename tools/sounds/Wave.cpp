/*
 * Gathers mono sounds into a stereo wave, measures how loud it is and writes it as Ogg Vorbis. Mix
 * adds each sound at its place and lengthens the wave through Resize, which keeps both sides
 * equally long. Size looks at the left side only, so measuring and saving rely on that. Loudness
 * works on running sums from WeightedPower and leaves the wave as it is.
 */
#include "Wave.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <stdexcept>

namespace sounds {
namespace {

// One second-order section of the weighting that broadcasters use to measure loudness, for 48 kHz.
struct Section {
  // The factors are already divided by the first feedback factor, which is why there is no A0.
  double B0, B1, B2, A1, A2;
  double X1 = 0, X2 = 0, Y1 = 0, Y2 = 0;

  double operator()(double x) {
    double y = B0 * x + B1 * X1 + B2 * X2 - A1 * Y1 - A2 * Y2;
    // The older value must be moved on before the newer one overwrites it.
    X2 = X1, X1 = x, Y2 = Y1, Y1 = y;
    return y;
  }
};

// Sums of the weighted power up to each sample, so that any window is one subtraction.
std::vector<double> WeightedPower(const Wave& wave) {
  // One entry more than there are samples: sum[0] stays 0, and samples a to b - 1 hold sum[b] -
  // sum[a].
  std::vector<double> sum(wave.Size() + 1);
  for (const Samples* side : {&wave.Left, &wave.Right}) {
    // The sections remember past samples, so each side needs new ones. These numbers hold for 48
    // kHz only and must change together with Rate.
    Section head{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585};
    Section low{1.0, -2.0, 1.0, -1.99004745483398, 0.99007225036621};
    double total = 0;
    for (size_t i = 0; i < side->size(); ++i) {
      double weighted = low(head((*side)[i]));
      // Half of each side, so that the same sound on both counts as much as one of them.
      total += weighted * weighted / 2;
      sum[i + 1] += total;
    }
  }
  return sum;
}

}  // namespace

void Wave::Resize(size_t size) {
  Left.resize(size);
  Right.resize(size);
}

void Wave::Scale(double factor) {
  for (Samples* side : {&Left, &Right})
    for (float& sample : *side) sample *= static_cast<float>(factor);
}

void Wave::Mix(const Samples& mono, size_t at, double level, double pan) {
  // Grows but never shrinks, and adds to what is there, so sounds may overlap in any order.
  if (at + mono.size() > Size()) Resize(at + mono.size());
  const double angle = (std::clamp(pan, -1.0, 1.0) + 1) * Pi / 4;
  // The root of 2 lets a sound in the middle through unchanged: cos(45°) * 1.414 = 1. Hard to one
  // side it gets 1.414 there and 0 on the other.
  float left = static_cast<float>(level * std::cos(angle) * std::sqrt(2.0));
  float right = static_cast<float>(level * std::sin(angle) * std::sqrt(2.0));
  for (size_t i = 0; i < mono.size(); ++i) {
    Left[at + i] += left * mono[i];
    Right[at + i] += right * mono[i];
  }
}

double Decibels(double amplitude) {
  // Silence gives -180 dB instead of minus infinity.
  return 20 * std::log10(std::max(amplitude, 1e-9));
}
double Amplitude(double decibels) {
  return std::pow(10, decibels / 20);
}

double Peak(const Wave& wave) {
  double peak = 0;
  for (const Samples* side : {&wave.Left, &wave.Right})
    for (float sample : *side) peak = std::max(peak, std::abs(static_cast<double>(sample)));
  return peak;
}

double Loudness(const Wave& wave, bool whole) {
  if (wave.Size() == 0) return 0;
  std::vector<double> power = WeightedPower(wave);
  if (whole) return std::sqrt(power.back() / wave.Size());
  const size_t window = Rate / 10;
  double loudest = 0;
  // Windows of 4800 samples, moved by 480. The first ones reach back only to the start.
  for (size_t end = 0; end < power.size(); end += window / 10)
    loudest = std::max(loudest, power[end] - power[end < window ? 0 : end - window]);
  // The steps may miss the very end, so the last full window is measured as well.
  loudest = std::max(loudest, power.back() - power[power.size() <= window ? 0 : power.size() - 1 - window]);
  // Always divides by a full window, so a steady sound of 50 ms counts as 0.71 of the same sound
  // at 100 ms or more.
  return std::sqrt(loudest / window);
}

void Save(const Wave& wave, const std::filesystem::path& file) {
  vorbis_info info;
  vorbis_info_init(&info);
  constexpr float quality = 0.3f;  // a fifteenth of the size, and nobody hears it
  if (vorbis_encode_init_vbr(&info, 2, Rate, quality) != 0) throw std::runtime_error("no encoder for sounds");
  vorbis_dsp_state encoder;
  vorbis_analysis_init(&encoder, &info);
  vorbis_block block;
  vorbis_block_init(&encoder, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 0);

  std::filesystem::create_directories(file.parent_path());
  std::ofstream out(file, std::ios::binary);
  ogg_page page;
  const auto write = [&] {
    out.write(reinterpret_cast<const char*>(page.header), page.header_len);
    out.write(reinterpret_cast<const char*>(page.body), page.body_len);
  };
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  ogg_packet header[3];
  vorbis_analysis_headerout(&encoder, &comment, &header[0], &header[1], &header[2]);
  // The headers are flushed onto pages of their own, since Vorbis wants the sound to begin on a
  // new page.
  for (ogg_packet& part : header) ogg_stream_packetin(&stream, &part);
  while (ogg_stream_flush(&stream, &page)) write();

  constexpr size_t portion = 4096;
  // The encoder must be told of the end exactly once. With 8192 samples a third round has count 0
  // and does it. With 10000 the third round has 1808, the line for short portions does it, and
  // there is no fourth.
  for (size_t from = 0; from <= wave.Size(); from += portion) {
    const size_t count = std::min(portion, wave.Size() - from);  // 0 ends the sound
    if (count > 0) {
      float** const sides = vorbis_analysis_buffer(&encoder, int(count));
      std::copy_n(&wave.Left[from], count, sides[0]);
      std::copy_n(&wave.Right[from], count, sides[1]);
    }
    vorbis_analysis_wrote(&encoder, int(count));
    if (count > 0 && count < portion) vorbis_analysis_wrote(&encoder, 0);
    // Each portion may complete no block or several, so all that are ready are drained before the
    // next one: blocks to packets, packets to pages.
    while (vorbis_analysis_blockout(&encoder, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      for (ogg_packet packet; vorbis_bitrate_flushpacket(&encoder, &packet);) ogg_stream_packetin(&stream, &packet);
      while (ogg_stream_pageout(&stream, &page)) write();
    }
  }
  while (ogg_stream_flush(&stream, &page)) write();

  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&encoder);
  vorbis_comment_clear(&comment);
  // The encoder refers to info, which is therefore cleared last.
  vorbis_info_clear(&info);
  // A stream stays failed once it has failed, so this one check also covers the opening and every
  // page.
  if (!out.flush()) throw std::runtime_error(file.string() + ": cannot be written");
}

}  // namespace sounds
