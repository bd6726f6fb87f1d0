// Makes the game's sounds and music, all of them from a few plucked bars, bells, bubbles and noise:
//
//     cmake --build build/game --target make_sounds && build/game/make_sounds content/sounds
//
// Everything is in C, so that whatever sounds together fits together.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <functional>
#include <map>
#include <sstream>
#include <string>
#include <vector>

#include <vorbis/vorbisenc.h>

namespace {

// Samples a second, for the one channel that all tapes have.
constexpr int kRate = 44100;
constexpr double kTurn = 2 * M_PI;

// The same in every run.
double Chance(double from, double to) {
    // The state is shared by all callers, so one more call anywhere changes the chance in whatever
    // is made after it. It must not start at 0, since shifting and xoring would then give 0 for
    // good.
    static uint32_t state = 20260501;
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return from + (to - from) * state / 4294967296.0;
}

// "c5" is the C above the middle one, "f#4" the F sharp below it.
double Hz(const std::string& note) {
    // Half tones above the C of the same octave. Any other letter makes at() throw, and the octave
    // is a single digit at the end.
    static const std::map<char, int> steps{{'c', 0}, {'d', 2}, {'e', 4}, {'f', 5}, {'g', 7}, {'a', 9}, {'b', 11}};
    const int step = steps.at(note[0]) + (note[1] == '#'), octave = note.back() - '0';
    // Counted from a4 = 440. For "c5" the exponent is (0 - 9) / 12 + 5 - 4 = 0.25, which gives
    // 523.25.
    return 440 * std::pow(2, (step - 9) / 12.0 + octave - 4);
}

// --- Voices: how far the air is moved at each moment after the start of a note

using Voice = std::function<double(double time)>;

struct Partial {
    double pitch, strength, fading;  // in multiples of the note; how much; how fast, as 1 / seconds
};
// Each partial is a sine that fades by itself. The last factor lifts the sum from 0, reaching 63%
// after the time given as softness, because a sudden start would click. The lambda holds copies,
// so the voice may outlive this call.
Voice Struck(double hz, std::vector<Partial> partials, double softness = 0.003) {
    return [=](double time) {
        double sum = 0;
        for (const Partial& partial : partials)
            sum += partial.strength * std::exp(-time * partial.fading) * std::sin(kTurn * hz * partial.pitch * time);
        return sum * (1 - std::exp(-time / softness));
    };
}
// High notes fade faster than low ones.
double Fading(double hz, double at_middle_c) {
    // 261.6 is middle C. An octave higher, a note fades 2^0.6 = 1.5 times as fast.
    return at_middle_c * std::pow(hz / 261.6, 0.6);
}
Voice Kalimba(double hz) {
    const double fading = Fading(hz, 2);
    // The last partial fades at 30 whatever the note is: it is the short knock of the plucking,
    // not part of the ringing tone.
    return Struck(hz, {{1, 1, fading}, {2, 0.12, fading * 2}, {3, 0.03, fading * 3}, {5.4, 0.05, 30}}, 0.003);
}
Voice Marimba(double hz) {
    const double fading = Fading(hz, 7);
    return Struck(hz, {{1, 1, fading}, {3.93, 0.18, fading * 3}, {9.6, 0.03, 60}}, 0.004);
}
Voice Celesta(double hz) {
    const double fading = Fading(hz, 1.6);
    return Struck(hz, {{1, 1, fading}, {2, 0.08, fading}, {4, 0.10, fading * 4}}, 0.004);
}
Voice Glass(double hz) {
    const double fading = Fading(hz, 1.4);
    return Struck(hz, {{1, 1, fading}, {2.76, 0.14, fading * 2}, {5.4, 0.04, fading * 4}}, 0.002);
}
Voice Coin(double hz) {
    // The partials are no whole multiples of each other, so they clink rather than sing, and they
    // fade equally fast at any pitch.
    return Struck(hz, {{1, 0.6, 16}, {1.51, 0.5, 20}, {2.36, 0.25, 28}, {3.2, 0.1, 40}}, 0.001);
}
// A drop: the air in it sounds higher the smaller it gets.
Voice Bubble(double hz, double rise, double fading) {
    return [=](double time) {
        // The pitch at a moment is hz * (1 + rise * time), and the sine needs its sum over time,
        // hence the half of the square. With 330 and a rise of 5, it has reached 660 after 0.2
        // seconds.
        return std::exp(-time * fading) * std::sin(kTurn * hz * (time + rise * time * time / 2)) *
               (1 - std::exp(-time / 0.002));
    };
}
// From one pitch to another.
Voice Glide(double from, double to, double seconds) {
    return [=](double time) {
        const double part = std::min(time / seconds, 1.0), lasting = std::min(time, seconds);
        // Turns made so far, as the sum of a pitch that moves evenly and then stays. From 400 to
        // 600 in 0.5 seconds makes 200 + 50 = 250 turns. Putting the current pitch straight into
        // the sine would overshoot it.
        const double turns = from * lasting + (to - from) * lasting * part / 2 + to * std::max(time - seconds, 0.0);
        return std::sin(kTurn * turns) + 0.1 * std::sin(2 * kTurn * turns);
    };
}
Voice Pad(double hz) {
    return [=](double time) {
        double sum = 0;
        // Three copies slightly out of tune drift against each other, which keeps a held note
        // alive. The harmonics weaken as 1, 1/8 and 1/27. Their shifted phases mean that the sound
        // does not begin at 0, so it needs Swelling around it.
        for (double detuned : {0.9975, 1.0, 1.003})
            for (int harmonic : {1, 2, 3})
                sum += std::sin(kTurn * hz * detuned * harmonic * time + harmonic) / (harmonic * harmonic * harmonic);
        return sum / 3;
    };
}
Voice Swelling(Voice voice, double swell, double hold, double fade) {
    return [=](double time) {
        // Both ends follow the curve x * x * (3 - 2 * x), which starts and stops without a corner.
        // With 0.25, 0.3 and 0.6 the voice is full from 0.25 to 0.55 and silent from 1.15 on.
        // Swell and fade are divisors and must be above 0.
        const double in = std::min(time / swell, 1.0), out = std::clamp((swell + hold + fade - time) / fade, 0.0, 1.0);
        return voice(time) * in * in * (3 - 2 * in) * out * out * (3 - 2 * out);
    };
}

// --- What they are recorded on

class Tape {
public:
    // Mixes the voice into what is already there and lengthens the tape where needed. The start
    // must not be negative, since it becomes an unsigned index.
    void Add(double at, double seconds, double strength, const Voice& voice) {
        const auto first = size_t(at * kRate), count = size_t(seconds * kRate);
        if (samples_.size() < first + count)
            samples_.resize(first + count);
        // The last 40% of a sound, but at most a quarter of a second, are faded: 0.064 seconds of
        // a tap of 0.16.
        const double release = std::min(0.4 * seconds, 0.25) * kRate;  // nothing is cut off
        for (size_t i = 0; i < count; ++i) {
            const double end = std::min(double(count - i) / release, 1.0);
            samples_[first + i] += strength * end * end * voice(double(i) / kRate);
        }
    }
    // Wind, soil, leaves: noise around a pitch. The smaller the width, the more it whistles.
    void AddNoise(double at, double seconds, double strength, const Voice& hz, double width, const Voice& loudness) {
        // The filter's memory moves into the lambda, so each noise starts from rest. It works
        // because Add asks the voice once for each sample, in order.
        double low = 0, band = 0, soft = 0;
        Add(at, seconds, strength, [=](double time) mutable {
            // The cap on the pitch keeps speed at or below 1.08, since too large a step would make
            // the filter swing out of control.
            const double speed = 2 * std::sin(M_PI * std::min(hz(time), 8000.0) / kRate);
            low += speed * band;
            band += speed * (Chance(-1, 1) - low - width * band);
            // Multiplying by the width keeps a narrow, whistling band from being much louder than
            // a wide one. The smoothing takes off some of the hiss.
            soft += 0.45 * (band * width - soft);
            return soft * loudness(time);
        });
    }
    void Add(double at, double strength, const Tape& other) {
        const auto first = size_t(at * kRate);
        samples_.resize(std::max(samples_.size(), first + other.samples_.size()));
        for (size_t i = 0; i < other.samples_.size(); ++i)
            samples_[first + i] += strength * other.samples_[i];
    }

    // The room around it, which rings on for so long.
    void AddRoom(double seconds, double strength) {
        // Eight echoes run in circles of 25 to 50 milliseconds and feed each other. Their lengths
        // are all primes, so their repeats seldom meet and no pitch of the room's own stands out.
        constexpr int kWays = 8;
        const int lengths[kWays] = {1117, 1277, 1423, 1559, 1693, 1877, 2053, 2213};
        std::vector<double> ways[kWays];
        double dull[kWays] = {};
        for (int i = 0; i < kWays; ++i)
            ways[i].resize(size_t(lengths[i]));
        // Silence is added first, so that the ringing has somewhere to go after the last sound.
        samples_.resize(samples_.size() + size_t(seconds * kRate));
        for (size_t now = 0; now < samples_.size(); ++now) {
            double heard[kWays], sum = 0, out = 0;
            for (int i = 0; i < kWays; ++i) {
                // This slot was written one length ago. All eight are read here before the loop
                // below overwrites any of them.
                heard[i] = ways[i][now % size_t(lengths[i])];
                dull[i] += 0.45 * (heard[i] - dull[i]);  // walls swallow the high tones first
                sum += dull[i];
                out += i % 2 ? heard[i] : -heard[i];
            }
            // Taking a quarter of the sum from each way mixes them without adding power. The last
            // factor brings every way down to a thousandth after the given seconds: for 1 second,
            // the shortest keeps 0.84 on each round. The dry sample goes in here, before the room
            // is added to it.
            for (int i = 0; i < kWays; ++i)
                ways[i][now % size_t(lengths[i])] =
                    samples_[now] + (dull[i] - sum * 2 / kWays) * std::pow(0.001, lengths[i] / (seconds * kRate));
            samples_[now] += strength * out / kWays;
        }
    }

    // Without rumble, as loud as all others, and silent at both ends.
    void Finish(double loudness, double fade_out) {
        double slow = 0, loudest = 0, highest = 0, power = 0;
        for (double& sample : samples_) {
            // The slow average follows only what lies below roughly 40 Hz, and taking it away
            // leaves the rest. This comes before measuring, or unheard rumble would count as
            // loudness.
            slow += 0.006 * (sample - slow);
            sample -= slow;
        }
        // Ears hear a tenth of a second at once, and high tones better than low ones.
        double before = 0;
        for (const double sample : samples_) {
            // The difference to the sample before is large for high tones and small for low ones,
            // so adding it weighs them as the ear does.
            const double heard = sample + 1.5 * (sample - before);
            before = sample;
            power += (heard * heard - power) / (0.1 * kRate);
            loudest = std::max(loudest, power);
            highest = std::max(highest, std::abs(sample));
        }
        // The smaller gain wins, so no peak passes 0.89 even if the sound stays quieter than
        // asked. Both divide by what was measured: the tape must not be silent.
        const double gain = std::min(loudness / std::sqrt(loudest), 0.89 / highest);
        const double count = double(samples_.size()), fade = fade_out * kRate;
        for (size_t i = 0; i < samples_.size(); ++i) {
            // The end fades over fade_out, and the first 40 samples, about a millisecond, rise
            // from 0.
            const double end = std::min((count - double(i)) / fade, 1.0);
            samples_[i] *= gain * end * end * std::min(double(i) / 40, 1.0);
        }
    }
    // Also lengthens a shorter tape with silence.
    void Cut(double seconds) { samples_.resize(size_t(seconds * kRate)); }

    void Save(const std::string& path, float quality) const;

private:
    std::vector<double> samples_;
};

void Tape::Save(const std::string& path, float quality) const {
    FILE* file = std::fopen(path.c_str(), "wb");
    if (!file) {
        std::perror(path.c_str());
        std::exit(1);
    }
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    ogg_page page;
    ogg_packet packets[3];
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 1, kRate, quality);
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    ogg_stream_init(&stream, 1);
    // Takes one of two functions of libogg: pageout gives only pages that are full enough, flush
    // also gives the unfinished one.
    const auto write = [&](auto next_page) {
        while (next_page(&stream, &page)) {
            std::fwrite(page.header, 1, size_t(page.header_len), file);
            std::fwrite(page.body, 1, size_t(page.body_len), file);
        }
    };

    vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets)
        ogg_stream_packetin(&stream, &packet);
    // Flushed so that the sound begins on a new page after the three headers, as Ogg Vorbis
    // requires.
    write(ogg_stream_flush);
    constexpr size_t kAtOnce = 4096;
    // The end must be told once, by a count of 0. A length of 8192 gets it from a last turn at
    // start = 8192, which the <= allows. With 10000, the last turn holds 1808 samples and the line
    // after tells the end.
    for (size_t start = 0; start <= samples_.size(); start += kAtOnce) {
        const size_t count = std::min(kAtOnce, samples_.size() - start);
        float* room = vorbis_analysis_buffer(&state, int(kAtOnce))[0];
        std::copy_n(samples_.begin() + ptrdiff_t(start), count, room);
        vorbis_analysis_wrote(&state, int(count));
        if (count > 0 && count < kAtOnce)
            vorbis_analysis_wrote(&state, 0);
        // One portion may complete several blocks or none, so the encoder is emptied before it
        // gets more.
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&state, &packets[0]))
                ogg_stream_packetin(&stream, &packets[0]);
            write(ogg_stream_pageout);
        }
    }
    write(ogg_stream_flush);

    std::fclose(file);
    // Taken down in the reverse order of the setup. The info goes last because the state refers to
    // it.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
}

// --- The interface and the garden

std::vector<std::string> Words(const std::string& text) {
    // Any run of spaces separates, so the double spaces in the melodies only mark the bars for the
    // reader.
    std::istringstream in(text);
    std::vector<std::string> words;
    for (std::string word; in >> word;)
        words.push_back(word);
    return words;
}

// One after the other, so many seconds apart, getting a little stronger.
void Run(Tape& tape, double at, double apart, const std::string& notes, Voice (*instrument)(double),
         double strength = 0.5, double ring = 1) {
    // The ring does not depend on the distance, so notes overlap. The fourth of four is 1.06^3 =
    // 1.19 times as strong as the first.
    for (const std::string& note : Words(notes)) {
        tape.Add(at, ring, strength, instrument(Hz(note)));
        at += apart;
        strength *= 1.06;
    }
}
// Falls from 1 to 0.
Voice Falling(double fading) {
    // It needs a few milliseconds to rise first. With a fading of 160 it peaks at about a third, 4
    // milliseconds in.
    return [=](double time) { return std::exp(-time * fading) * (1 - std::exp(-time / 0.004)); };
}
Voice Hump(double seconds) {
    // 0 at the start, 1 halfway, and 0 from the given seconds on.
    return [=](double time) { return std::pow(std::sin(M_PI * std::min(time / seconds, 1.0)), 2); };
}
Voice Steady(double value) {
    return [=](double) { return value; };
}
Voice Towards(double from, double to, double seconds) {
    // Moves by equal ratios, as pitch is heard: halfway from 700 to 1500 it is at 1025, not 1100.
    // Neither end may be 0.
    return [=](double time) { return from * std::pow(to / from, std::min(time / seconds, 1.0)); };
}
void Thud(Tape& tape, double at, double hz, double strength) {
    tape.Add(at, 0.25, strength, [=](double time) {
        // The inner term hurries the sine at first: a thud of 100 starts at 180 and sinks to 100
        // within a tenth of a second, like a struck skin.
        return std::exp(-time * 26) * std::sin(kTurn * hz * (time + 0.02 * (1 - std::exp(-time * 40)))) *
               (1 - std::exp(-time / 0.002));
    });
}

Tape Tap(double hz) {
    Tape tape;
    tape.Add(0, 0.16, 0.7, Marimba(hz));
    tape.AddNoise(0, 0.03, 0.15, Steady(1500), 0.8, Falling(160));
    return tape;
}
Tape Collect(const std::string& notes) {
    Tape tape;
    Run(tape, 0, 0.065, notes, Kalimba, 0.5, 0.6);
    // An octave above the last note, and just after it when there are three notes, which start at
    // 0, 0.065 and 0.13.
    tape.Add(0.14, 0.6, 0.12, Glass(2 * Hz(Words(notes).back())));
    tape.AddRoom(0.35, 0.3);
    return tape;
}
Tape Coins(int count) {
    Tape tape;
    // Each coin is 0.05 weaker than the one before, so the count must stay below eleven.
    for (int i = 0; i < count; ++i)
        tape.Add(i * 0.062 + Chance(0, 0.02), 0.3, 0.5 - 0.05 * i, Coin(Chance(1900, 2500)));
    tape.AddRoom(0.25, 0.25);
    return tape;
}
Tape Water() {
    Tape tape;
    double at = 0;
    for (int drop = 0; drop < 13; ++drop) {
        tape.Add(at, 0.14, Chance(0.25, 0.6), Bubble(Chance(420, 1250), Chance(3, 9), Chance(22, 40)));
        at += Chance(0.03, 0.09);
    }
    // By now at is the time after the last drop, so the splashing lies under all of them.
    tape.AddNoise(0, at, 0.25, Steady(2300), 0.9, Hump(at));
    tape.AddRoom(0.25, 0.2);
    return tape;
}
Tape Dig() {
    Tape tape;
    Thud(tape, 0, Chance(95, 115), 0.8);
    for (double at : {0.0, 0.05, 0.09, 0.15})  // crumbs of soil
        tape.AddNoise(at + Chance(0, 0.015), 0.14, Chance(0.7, 1.1), Steady(Chance(500, 1100)), 0.7, Falling(34));
    tape.AddNoise(0.03, 0.22, 0.5, Towards(700, 1500, 0.2), 0.6, Hump(0.22));
    return tape;
}
Tape Open(bool opens) {
    Tape tape;
    // Opening goes up in both notes and noise, closing comes down in both.
    Run(tape, 0, 0.07, opens ? "g4 c5" : "c5 g4", Kalimba, 0.5, 0.4);
    tape.AddNoise(0, 0.2, 0.35, opens ? Towards(500, 1800, 0.2) : Towards(1600, 450, 0.2), 0.6, Hump(0.2));
    return tape;
}
Tape LevelUp() {
    Tape tape;
    Run(tape, 0, 0.1, "c5 e5 g5 c6", Kalimba, 0.45, 1.2);
    // Only 0.02 apart, these four are heard as one chord on top of the run.
    Run(tape, 0.42, 0.02, "e5 g5 c6 e6", Celesta, 0.4, 1.4);
    tape.Add(0.3, 1.2, 0.2, Swelling(Pad(Hz("c4")), 0.25, 0.3, 0.6));
    tape.AddRoom(0.8, 0.35);
    return tape;
}
Tape Plant() {
    Tape tape;
    tape.AddNoise(0, 0.12, 0.9, Steady(650), 0.8, Falling(30));
    Thud(tape, 0, 120, 0.5);
    tape.Add(0.09, 0.2, 0.6, Bubble(330, 5, 16));
    tape.Add(0.17, 0.5, 0.3, Kalimba(Hz("g5")));
    tape.AddRoom(0.25, 0.2);
    return tape;
}
Tape Weed() {
    Tape tape;
    // The pull grows for 0.2 seconds, and the pop below comes just before it ends.
    tape.AddNoise(0, 0.2, 0.9, Towards(500, 1700, 0.2), 0.4, [](double time) {
        return std::min(time / 0.2, 1.0) * (0.7 + 0.3 * std::sin(kTurn * 55 * time));  // it gives way bit by bit
    });
    tape.Add(0.19, 0.12, 0.8, Bubble(260, 14, 26));
    Thud(tape, 0.2, 100, 0.3);
    return tape;
}
Tape Merge() {
    Tape tape;
    // Two voices, one from below and one from above, meet on g5 after 0.3 seconds, exactly when
    // the chord starts. The three times of Swelling add up to the 0.36 that are recorded.
    tape.Add(0, 0.36, 0.3, Swelling(Glide(Hz("c5"), Hz("g5"), 0.3), 0.12, 0.08, 0.16));
    tape.Add(0, 0.36, 0.3, Swelling(Glide(Hz("c6"), Hz("g5"), 0.3), 0.12, 0.08, 0.16));
    Run(tape, 0.3, 0.03, "g5 c6 e6", Celesta, 0.4, 1);
    tape.Add(0.3, 0.9, 0.3, Kalimba(Hz("c5")));
    tape.AddRoom(0.6, 0.35);
    return tape;
}
Tape Discover() {
    Tape tape;
    Run(tape, 0, 0.13, "c5 g5 d6 e6 b6", Celesta, 0.35, 1.6);
    tape.Add(0, 2, 0.25, Swelling(Pad(Hz("c4")), 0.5, 0.5, 0.9));
    tape.Add(0.1, 1.9, 0.2, Swelling(Pad(Hz("g4")), 0.6, 0.4, 0.8));
    tape.AddRoom(1.1, 0.45);
    return tape;
}
Tape Reward() {
    Tape tape;
    // Three rising chords, C, F and C again, 0.32 seconds apart.
    Run(tape, 0, 0.045, "g4 c5 e5 g5", Kalimba, 0.45, 1.2);
    Run(tape, 0.32, 0.045, "a4 c5 f5 a5", Kalimba, 0.35, 1.2);
    Run(tape, 0.64, 0.045, "c5 e5 g5 c6", Kalimba, 0.5, 1.4);
    tape.Add(0.82, 1.2, 0.2, Glass(Hz("g6")));
    tape.AddRoom(0.8, 0.35);
    return tape;
}
Tape Unlock() {
    Tape tape;
    tape.AddNoise(0, 1, 0.9, Towards(250, 1100, 0.9), 0.6, Hump(1));  // the mist goes
    tape.Add(0, 1.8, 0.35, Swelling(Pad(Hz("f3")), 0.6, 0.4, 0.8));
    tape.Add(0.2, 1.8, 0.3, Swelling(Pad(Hz("c4")), 0.6, 0.4, 0.8));
    Run(tape, 0.55, 0.09, "f4 a4 c5 g5 c6", Kalimba, 0.4, 1.3);
    tape.AddRoom(0.9, 0.35);
    return tape;
}
Tape Build() {
    Tape tape;
    // Three knocks on wood, uneven in time and pitch, each with a thud below it.
    for (auto [at, hz] : {std::pair(0.0, 300.0), {0.13, 340.0}, {0.27, 270.0}}) {
        tape.Add(at, 0.2, 0.7, Struck(hz, {{1, 1, 32}, {2.7, 0.5, 50}, {4.6, 0.2, 80}}, 0.001));
        Thud(tape, at, 105, 0.5);
    }
    tape.Add(0.4, 0.5, 0.3, Kalimba(Hz("c5")));
    tape.AddRoom(0.25, 0.25);
    return tape;
}
Tape Fairy() {
    Tape tape;
    Run(tape, 0, 0.055, "e6 g6 a6 c7 a6 g6 c7 d7", Glass, 0.25, 0.9);
    tape.AddRoom(0.8, 0.5);
    return tape;
}

// --- Music

// Notes and rests, with their beats if it is not one: "e5 g5:2 -:4".
void Melody(Tape& tape, double at, double beat, const std::string& notes, Voice (*instrument)(double),
            double strength) {
    // Time moves on by the beats for notes and rests alike: "e5 g5:2 -:4" takes 7. Each note rings
    // for 3 seconds however many beats it has, so the beats only place the next one.
    for (const std::string& word : Words(notes)) {
        const size_t colon = word.find(':');
        const std::string note = word.substr(0, colon);
        const double beats = colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1));
        if (note != "-")
            tape.Add(at + Chance(0, 0.02), 3, strength * Chance(0.8, 1), instrument(Hz(note)));
        at += beats * beat;
    }
}
// One chord a bar, from its lowest note up: held softly, and plucked one note after the other in the order of the
// steps. Now and then one is left out, so that no two bars are alike.
void Chords(Tape& tape, double at, double bar, const std::vector<std::string>& chords, const std::string& steps,
            double plucked, double held) {
    for (const std::string& chord : chords) {
        const auto notes = Words(chord);
        // Each held note starts 0.4 seconds before its bar and lasts 1.6 longer than a bar, so
        // neighbouring chords melt into each other. Swelling's times add up to just that length,
        // and the bar must be longer than 1.2.
        for (const std::string& note : notes)
            tape.Add(std::max(at - 0.4, 0.0), bar + 1.6, held, Swelling(Pad(Hz(note)), 1.4, bar - 1.2, 1.4));
        // The steps share the bar evenly, and "1" is the chord's lowest note. The first step is
        // always tried and is the strongest; each later one is left out one time in five. A digit
        // beyond the chord's notes makes at() throw.
        for (size_t i = 0; i < steps.size(); ++i)
            if (steps[i] != '-' && (i == 0 || Chance(0, 1) > 0.2))
                tape.Add(at + bar * double(i) / double(steps.size()) + Chance(0, 0.015), 2.5,
                         plucked * Chance(0.6, 1) * (i ? 0.8 : 1), Kalimba(Hz(notes.at(size_t(steps[i] - '1')))));
        at += bar;
    }
}
void Bird(Tape& tape, double at, double hz, int calls) {
    for (int i = 0; i < calls; ++i) {
        // At least 0.07, so that taking 0.06 for both ends leaves something to hold.
        const double seconds = Chance(0.07, 0.12);
        tape.Add(at, seconds, 0.5,
                 Swelling(Glide(hz * Chance(0.9, 1.1), hz * Chance(1.1, 1.35), seconds), 0.03, seconds - 0.06, 0.03));
        at += seconds + Chance(0.04, 0.12);
    }
}

Tape Garden() {
    constexpr double kBeat = 0.9, kBar = 4 * kBeat, kStart = 0.3;
    Tape tape;
    // Sixteen bars of 3.6 seconds end at 57.9. The melody's beats also fill sixteen bars, so a
    // change to one needs the same in the other.
    Chords(tape, kStart, kBar,
           {"c3 g3 c4 e4 b4", "a2 e3 c4 e4 g4", "f2 c3 a3 c4 e4", "e3 g3 c4 e4 g4", "f2 c3 a3 c4 g4", "e3 g3 b3 d4 g4",
            "d3 a3 c4 f4 a4", "g2 d3 g3 c4 d4", "a2 e3 c4 e4 b4", "f2 c3 a3 c4 g4", "c3 g3 c4 e4 g4", "g2 d3 b3 d4 g4",
            "a2 e3 c4 e4 g4", "f2 c3 a3 c4 e4", "g2 e3 c4 d4 g4", "c3 g3 c4 d4 e4"},
           "1-3-4-53", 0.16, 0.035);
    Melody(tape, kStart, kBeat,
           "-:2 e5 g5  a5:2 g5 e5  c5:3 d5  e5:4  - a5 c6 a5  g5:3 e5  d5:2 f5 a5  g5:4  -:8  -:2 g5 e5  d5:4  - c6 b5 "
           "a5  a5:2 g5 f5  e5:2 "
           "d5:2  c5:4",
           Celesta, 0.2);
    // The birds get a tape and a strong room of their own and are then mixed in very softly, which
    // places them far away.
    Tape birds;
    Bird(birds, 5.5, 2600, 3);
    Bird(birds, 14.2, 3100, 5);
    Bird(birds, 15.6, 2500, 2);
    Bird(birds, 27.4, 2900, 4);
    Bird(birds, 33.2, 2600, 3);
    Bird(birds, 36.9, 3200, 4);
    Bird(birds, 49.6, 2700, 3);
    birds.AddRoom(1.2, 1);
    tape.Add(0, 0.018, birds);
    tape.AddNoise(
        0, 58, 0.05, [](double time) { return 420 + 160 * std::sin(time * 0.7) + 90 * std::sin(time * 1.9); }, 0.8,
        [](double time) { return Hump(58)(time) * (0.7 + 0.3 * std::sin(time * 0.43)); });
    tape.AddRoom(1.8, 0.4);
    return tape;
}
Tape Night() {
    constexpr double kBeat = 1.08, kBar = 4 * kBeat, kStart = 0.3;
    Tape tape;
    // Twelve bars of 4.32 seconds end at 52.1, and the melody again has as many. Fewer steps are
    // plucked than by day.
    Chords(tape, kStart, kBar,
           {"f2 c3 a3 e4 g4", "g2 d3 b3 e4 g4", "e2 b2 g3 d4 g4", "a2 e3 g3 c4 e4", "f2 c3 a3 e4 g4", "c3 g3 b3 e4 g4",
            "d2 a2 f3 c4 e4", "e2 b2 a3 d4 g4", "f2 c3 a3 c4 g4", "g2 d3 b3 d4 g4", "a2 e3 g3 b3 e4", "a2 e3 a3 c4 e4"},
           "1---3--4", 0.15, 0.045);
    Melody(tape, kStart, kBeat,
           "-:2 e5:2  d5:4  -:2 b4 d5  c5:4  -:2 a5:2  g5:3 e5  f5:2 e5:2  d5:4  -:6 d5:2  - e5 c5 b4  a4:4", Celesta,
           0.17);
    Tape crickets;
    // Each cricket's call is three chirps of 0.04 seconds, 0.055 apart, then a pause of changing
    // length.
    for (double at = 1.5; at < 51; at += Chance(1.1, 2.6))
        for (int chirp = 0; chirp < 3; ++chirp)
            crickets.Add(at + chirp * 0.055, 0.04, 0.5, Swelling(Glide(3900, 3950, 0.04), 0.012, 0.012, 0.015));
    crickets.AddRoom(0.8, 1.2);
    tape.Add(0, 0.012, crickets);
    tape.AddRoom(2.4, 0.5);
    return tape;
}

}  // namespace

int main(int count, char** words) {
    if (count != 2) {
        std::fputs("make_sounds FOLDER    writes all sounds into it\n", stderr);
        return 2;
    }
    // The tape is handed over by value, so Finish works on a copy of its own. The folder must
    // exist already, as opening a file does not create it.
    const auto save = [=](const char* name, Tape tape, double loudness = 0.25) {
        tape.Finish(loudness, 0.06);
        tape.Save(std::string(words[1]) + "/" + name + ".ogg", 0.3f);
    };
    save("tap_1", Tap(Hz("c5")), 0.2);
    save("tap_2", Tap(Hz("d5")), 0.2);
    save("tap_3", Tap(Hz("b4")), 0.2);
    save("tick", Tap(Hz("g5")), 0.12);
    save("open", Open(true));
    save("close", Open(false), 0.2);
    save("collect_1", Collect("e5 g5 c6"));
    save("collect_2", Collect("c5 e5 a5"));
    save("collect_3", Collect("d5 g5 b5"));
    save("level_up", LevelUp());
    save("coins_1", Coins(5), 0.2);
    save("coins_2", Coins(4), 0.2);
    save("plant", Plant());
    // The same call twice gives two different sounds, because Chance has moved on in between.
    save("water_1", Water());
    save("water_2", Water());
    save("dig_1", Dig());
    save("dig_2", Dig());
    save("weed", Weed());
    save("merge", Merge());
    save("discover", Discover());
    save("reward", Reward());
    save("unlock", Unlock());
    save("build", Build());
    save("fairy", Fairy(), 0.2);

    // Music begins again after a breath of silence.
    const auto save_music = [=](const char* name, Tape tape, double seconds) {
        // The cut comes before Finish, so that the fade of 1.5 seconds lies at the new end. For
        // the garden it starts at 58.4, after the last bar.
        tape.Cut(seconds);
        tape.Finish(0.2, 1.5);
        tape.Save(std::string(words[1]) + "/" + name + ".ogg", 0.1f);
    };
    save_music("garden", Garden(), 59.9);
    save_music("night", Night(), 55.9);
}
