/*
 * Turns a sound's recipe in JSON into the bytes of a WAV or Ogg Vorbis file. Player holds two
 * lists of samples, one for each side, and notes are added into them one over another; a line of a
 * tune is first split into such notes. Echo works on what is already mixed, so it comes after the
 * last note, and Encode scales the result at the end. Noise is seeded from the pitch and Ogg
 * streams get a fixed number, which keeps chance out of the result.
 */
#include "tools/pack/Sounds.h"

#include <ogg/ogg.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <numeric>
#include <random>

#include "engine/base/DescribeJson.h"

namespace {

constexpr int Rate = 44100;

// What a voice is made of: how loud each overtone is, and how it comes and goes.
enum class Voice { sine, soft, bell, pluck, wood, brush, air, bass };
constexpr auto NamesOf(Voice) {
  using enum Voice;
  return Names<Voice>(
      {{"sine", sine}, {"soft", soft}, {"bell", bell}, {"pluck", pluck}, {"wood", wood}, {"brush", brush}, {"air", air}, {"bass", bass}});
}

struct Note {
  double at = 0, length = 0.3, volume = 0.5, pan = 0;
  std::string pitch = "C5", to;
  Voice voice = Voice::soft;

  template <class Fields>
  void Describe(Fields& f) {
    f("at", at);
    f("length", length);
    f("volume", volume);
    f("pan", pan);
    f("pitch", pitch);
    f("to", to);
    f("voice", voice);
  }
};

// A tune in one line: "C5 E5 G5 -" plays a beat each, "_" holds the last one, "C4+E4" is a chord.
struct Line {
  std::string tune;
  double at = 0, beat = 0.25, length = 0.5, volume = 0.4, pan = 0;
  int times = 1;
  Voice voice = Voice::soft;

  template <class Fields>
  void Describe(Fields& f) {
    f("tune", tune, Required);
    f("at", at);
    f("beat", beat);
    f("length", length);
    f("volume", volume);
    f("pan", pan);
    f("times", times);
    f("voice", voice);
  }
};

struct Sound {
  double length = 0;
  double volume = 0.8, echo = 0;
  std::vector<Note> notes;
  std::vector<Line> lines;

  template <class Fields>
  void Describe(Fields& f) {
    f("length", length, Required);
    f("volume", volume);
    f("echo", echo);
    f("notes", notes);
    f("lines", lines);
  }
};

// Counts half tones from A4, which has 440 Hz, with each octave starting at C. "C5" is step 0 in
// octave 5: 440 * 2^(-9/12 + 1), about 523 Hz. The octave is read from the last character, so it
// has one digit.
double Frequency(const std::string& pitch) {
  static constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};  // A to G
  if (pitch.size() < 2 || pitch[0] < 'A' || pitch[0] > 'G')
    throw DataError("pitch", "\"" + pitch + "\" is no note such as \"C5\" or \"F#4\"");
  int step = steps[pitch[0] - 'A'], octave = pitch.back() - '0';
  if (pitch[1] == '#') ++step;
  if (pitch[1] == 'b') --step;
  return 440 * std::pow(2, (step - 9) / 12.0 + octave - 4);
}

class Player {
 public:
  explicit Player(double seconds) : left(size_t(seconds * Rate)), right(left.size()) {}

  void Play(const Note& note) {
    double from = Frequency(note.pitch), to = note.to.empty() ? from : Frequency(note.to);
    size_t first = size_t(note.at * Rate), count = size_t(note.length * Rate);
    std::minstd_rand chance(unsigned(from * 10) + 1);
    double phase = 0, noise = 0, low = 0;
    for (size_t i = 0; i < count && first + i < left.size(); ++i) {
      double t = double(i) / Rate, share = double(i) / double(count);
      // The phase is summed up step by step, so that the wave has no jumps while the pitch glides.
      // The glide is even in half tones: halfway from C5 to C6 it is at 523 * 2^0.5, about 740 Hz.
      phase += 2 * M_PI * (from * std::pow(to / from, share)) / Rate;
      noise = (chance() % 20001) / 10000.0 - 1;
      // A simple low-pass filter: the lower the note, the duller its noise. From 3000 Hz on the
      // noise stays as it is.
      low += (noise - low) * std::min(1.0, from / 3000);
      double value = Shape(note.voice, phase, t, share, low) * note.volume;
      // Fades in over 3 ms and out over 12 ms, as a wave that starts or stops at once would click.
      double fade = std::min({1.0, t / 0.003, (note.length - t) / 0.012});
      left[first + i] += value * fade * std::min(1.0, 1 - note.pan);
      right[first + i] += value * fade * std::min(1.0, 1 + note.pan);
    }
  }

  void Play(const Line& line) {
    double at = line.at;
    for (int time = 0; time < line.times; ++time) {
      for (size_t i = 0; i < line.tune.size();) {
        size_t end = std::min(line.tune.find(' ', i), line.tune.size());
        std::string beat = line.tune.substr(i, end - i);
        i = end + 1;
        double hold = line.length;
        // Each "_" that follows lengthens the note by a beat. The steps of 2 count on a single
        // space between beats: with a beat of 0.25 and a length of 0.5, the C5 of "C5 _ _ E5"
        // lasts 1 second, and E5 starts at 0.75.
        for (size_t j = i; j < line.tune.size() && line.tune[j] == '_'; j += 2) hold += line.beat;
        for (size_t k = 0; beat != "-" && beat != "_" && k < beat.size();) {
          size_t plus = std::min(beat.find('+', k), beat.size());
          Note note;
          note.at = at, note.length = hold, note.volume = line.volume, note.pan = line.pan, note.voice = line.voice;
          note.pitch = beat.substr(k, plus - k);
          Play(note);
          k = plus + 1;
        }
        at += line.beat;
      }
    }
  }

  void Echo(double strength) {
    for (auto [delay, share] : {std::pair(0.11, 0.5), std::pair(0.19, 0.36), std::pair(0.31, 0.22)}) {
      size_t back = size_t(delay * Rate);
      for (size_t i = back; i < left.size(); ++i) {
        // Reads samples that this loop has changed already, so an echo echoes again and changes
        // sides each time: with the first delay, a click on the left comes back on the right after
        // 0.11 seconds and on the left after 0.22.
        left[i] += right[i - back] * strength * share;
        right[i] += left[i - back] * strength * share;
      }
    }
  }

  // The encoder numbers each stream by chance, so the same sound would be another file each time.
  static void NumberStream(std::string& ogg) {
    for (size_t at = 0; at < ogg.size();) {
      auto* head = reinterpret_cast<unsigned char*>(ogg.data()) + at;
      // An Ogg page has 27 bytes of header, the last of which counts the sizes that follow; these
      // add up to the length of the body.
      long headSize = 27 + head[26], bodySize = std::accumulate(head + 27, head + headSize, 0L);
      std::fill_n(head + 14, 4, 0);
      ogg_page page{head, headSize, head + headSize, bodySize};
      // The checksum covers the stream's number, too, and a decoder drops pages where it doesn't
      // fit.
      ogg_page_checksum_set(&page);
      at += size_t(headSize + bodySize);
    }
  }

  // Short sounds are WAV files, longer ones Ogg Vorbis.
  std::string Encode(double volume) const {
    // The loudest sample ends up at `volume`. The floor of 0.05 avoids dividing by zero in silence
    // and keeps faint sounds faint: a peak of 0.02 at volume 0.8 becomes 0.32.
    double loudest = 0.05;
    for (size_t i = 0; i < left.size(); ++i) loudest = std::max({loudest, std::abs(left[i]), std::abs(right[i])});
    std::vector<float> samples;
    for (size_t i = 0; i < left.size(); ++i) {
      samples.push_back(float(left[i] / loudest * volume));
      samples.push_back(float(right[i] / loudest * volume));
    }
    struct Memory {
      std::string bytes;
      sf_count_t at = 0;
    } memory;
    SF_VIRTUAL_IO io{[](void* file) { return sf_count_t(static_cast<Memory*>(file)->bytes.size()); },
                     [](sf_count_t offset, int from, void* file) {
                       auto& memory = *static_cast<Memory*>(file);
                       return memory.at = offset + (from == SEEK_CUR ? memory.at : from == SEEK_END ? sf_count_t(memory.bytes.size()) : 0);
                     },
                     [](void*, sf_count_t, void*) { return sf_count_t(0); },
                     [](const void* data, sf_count_t count, void* file) {
                       auto& memory = *static_cast<Memory*>(file);
                       // The library may go back to fill in the header, so a write can land inside
                       // the bytes and must not shorten them.
                       memory.bytes.resize(std::max(memory.bytes.size(), size_t(memory.at + count)));
                       std::copy_n(static_cast<const char*>(data), count, memory.bytes.begin() + memory.at);
                       memory.at += count;
                       return count;
                     },
                     [](void* file) { return static_cast<Memory*>(file)->at; }};
    SF_INFO info{.frames = 0,
                 .samplerate = Rate,
                 .channels = 2,
                 .format = IsLong() ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &memory);
    if (!file) throw std::runtime_error(sf_strerror(nullptr));
    // The encoder has a small stack.
    for (size_t at = 0; at < samples.size(); at += 8192)
      sf_write_float(file, samples.data() + at, sf_count_t(std::min<size_t>(8192, samples.size() - at)));
    // Closing writes what the encoder still holds, so the bytes are complete only from here on.
    sf_close(file);
    if (IsLong()) NumberStream(memory.bytes);
    return memory.bytes;
  }
  bool IsLong() const { return left.size() > Rate * 3; }

 private:
  // `t` is in seconds, `share` runs from 0 to 1 over the note. Voices that fade by `t` die away at
  // the same pace however long the note is; those that fade by `share` stretch with it.
  static double Shape(Voice voice, double phase, double t, double share, double noise) {
    using enum Voice;
    auto tone = [&](double overtone) { return std::sin(phase * overtone); };
    switch (voice) {
      case sine: return tone(1) * (1 - share);
      case soft: return (tone(1) + 0.25 * tone(2) + 0.08 * tone(3)) * std::min(1.0, t / 0.03) * std::pow(1 - share, 1.5);
      case bell: return (tone(1) + 0.5 * tone(2.76) * std::exp(-t * 9) + 0.3 * tone(5.4) * std::exp(-t * 16)) * std::exp(-t * 5);
      case pluck:
        return (tone(1) + 0.45 * tone(2) * std::exp(-t * 6) + 0.25 * tone(3) * std::exp(-t * 10) + 0.12 * tone(4) * std::exp(-t * 14)) *
               std::exp(-t * 4);
      case wood: return (tone(1) + 0.6 * tone(2.4)) * std::exp(-t * 38) + noise * 0.6 * std::exp(-t * 140);
      case brush: return noise * std::sin(M_PI * share) * 2;
      case air: return (noise * 0.8 + 0.2 * tone(1)) * std::pow(std::sin(M_PI * share), 2) * 2;
      case bass: return (tone(1) + 0.4 * tone(2) * std::exp(-t * 5)) * std::min(1.0, t / 0.01) * std::exp(-t * 2.2);
    }
    return 0;
  }

  // `right` takes its size from `left` in the constructor, so `left` must stay declared first.
  std::vector<double> left, right;
};

}  // namespace

// A mistake in the recipe gives a SoundFile with no bytes and no ending; if the encoder can't be
// opened, the error goes on to the caller.
SoundFile RenderSound(const fs::path& file, Mistakes& mistakes) {
  try {
    Sound sound;
    ReadJson(ReadJsonFile(file, mistakes), sound);
    Player player(sound.length);
    for (auto& note : sound.notes) player.Play(note);
    for (auto& line : sound.lines) player.Play(line);
    if (sound.echo > 0) player.Echo(sound.echo);
    return {player.Encode(sound.volume), player.IsLong() ? ".ogg" : ".wav"};
  } catch (const DataError& error) {
    mistakes.Add(file, error);
    return {};
  }
}
