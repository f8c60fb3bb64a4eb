#include "Speakers.h"

#include <HTS_engine.h>

#include <mutex>
#include <numbers>

extern "C" {  // its headers are only for C
#include <flite/cst_cg.h>
#include <flite/flite.h>
cst_voice* register_cmu_us_rms(const char* folder);
cst_voice* register_cmu_us_awb(const char* folder);
}

namespace {

constexpr size_t kFading = 12;  // frames in which the last sound fades
constexpr double kFades = 0.4;  // how much softer each of them is (natural logarithm)

// Writes down when a sound is heard, if it is the vowel of its syllable. Times are in seconds.
void SetTime(Sentence& sentence, const Sound& sound, float from, float until) {
    Syllable& syllable = sentence.syllables[sound.syllable];
    if (syllable.vowel != sound.name) return;
    syllable.from = from;
    syllable.until = until;
}

// Leaves out the pauses around a sentence, and lets its last sound fade.
std::vector<Frame> Heard(std::vector<Frame> frames, size_t begin, size_t end) {
    frames.resize(end);
    for (size_t i = 0; i < kFading; ++i) {
        frames.push_back(frames.back());
        frames.back().cepstrum[0] -= kFades;
    }
    frames.erase(frames.begin(), frames.begin() + static_cast<ptrdiff_t>(begin));
    return frames;
}

// ---- Spectra of the models ----

// How a model describes its spectra.
struct Scale {
    int size;  // numbers of the mel-cepstrum
    double warp, rate;
};
// All models but that of "slt" know only frequencies up to 8000 Hz, with another warping.
constexpr Scale kSmall{25, 0.42, 16'000}, kLarge{kWarped, kWarp, kSpeechRate};
constexpr double kFalls = 1.6;  // how much softer each octave is that they don't know (natural logarithm)

// Returns the place of a frequency on a warped scale, from 0 to pi.
double Warp(double frequency, double rate, double warp) {
    const double turn = 2 * std::numbers::pi * frequency / rate;
    return turn + 2 * std::atan2(warp * std::sin(turn), 1 - warp * std::cos(turn));
}

// Describes the spectra of a model in the way of the large one. Above the highest frequency at which they are right, it
// lets them fall.
class Converter {
public:
    Converter(const Scale& scale, double highest) : size_(scale.size) {  // `highest` is in Hertz
        double frequency = 0;
        for (int i = 0; i < kPlaces; ++i) {
            const double place = std::numbers::pi * (i + 0.5) / kPlaces;
            while (Warp(frequency, kSpeechRate, kWarp) < place) frequency += 2;
            const double old = Warp(std::min(frequency, highest), scale.rate, scale.warp);
            Place& added = places_.emplace_back();
            added.softer = kFalls * std::log2(std::max(1.0, frequency / highest));
            for (int j = 0; j < size_; ++j) added.old[j] = std::cos(j * old);
            for (int j = 0; j < kWarped; ++j) added.now[j] = (j > 0 ? 2 : 1) * std::cos(j * place) / kPlaces;
        }
    }
    template <class Number>
    Frame::Cepstrum operator()(const Number* model) const {
        Frame::Cepstrum cepstrum{};
        for (const Place& place : places_) {
            double loudness = -place.softer;
            for (int i = 0; i < size_; ++i) loudness += model[i] * place.old[i];
            for (int i = 0; i < kWarped; ++i) cepstrum[i] += loudness * place.now[i];
        }
        return cepstrum;
    }

private:
    static constexpr int kPlaces = 256;
    struct Place {
        std::array<double, kWarped> old, now;
        double softer;
    };
    int size_;
    std::vector<Place> places_;
};

// ---- Women ----

constexpr double kUsualPitch = 5.16;  // logarithm of their usual frequency
constexpr double kWomensHighest = 6200;
// Above this frequency, the vowels of the large model hiss, because their treble rises again.
constexpr double kHighestOfVowels = 7000;
constexpr double kSoftBreath = 1.8;  // how much softer than its vowel an "h" is (natural logarithm)
constexpr size_t kOnset = 5;         // frames in which that vowel grows loud

// The names that a model has for sounds which it calls otherwise. It doesn't know those with an empty name: an "h" is
// then the vowel that follows, only breathed.
using SoundNames = std::map<std::string_view, std::string_view>;
const SoundNames kCatalan = {{"aa", "a1"}, {"eh", "E1"}, {"iy", "i1"}, {"ao", "O1"}, {"uw", "u1"},
                             {"dx", "r"},  {"v", "b"},   {"y", "j"},   {"hh", ""}};

std::string_view NameOf(std::string_view sound, const SoundNames& names) {
    const auto found = names.find(sound);
    return found == names.end() ? sound : found->second;
}

// Describes each sound to the model, which chooses it by its neighbours, its place and the stress. The model also asks
// about parts of speech and the like, which are the same everywhere.
std::vector<std::string> LabelsOf(const Sentence& sentence, const SoundNames& names) {
    std::vector<std::string> labels;
    const auto name = [&](size_t i) {
        if (i < sentence.sounds.size() && NameOf(sentence.sounds[i].name, names).empty()) ++i;
        return i < sentence.sounds.size() ? NameOf(sentence.sounds[i].name, names) : "x";
    };
    const auto count = static_cast<int>(sentence.syllables.size());
    for (size_t i = 0; i < sentence.sounds.size(); ++i) {
        const Sound& sound = sentence.sounds[i];
        const Syllable& syllable = sentence.syllables[sound.syllable];
        std::string& label = labels.emplace_back(
            fmt::format("{}^{}-{}+{}={}@", name(i - 2), name(i - 1), name(i), name(i + 1), name(i + 2)));
        if (sound.name == "pau")
            label +=
                "x_x/A:1_1_2/B:x-x-x@x-x&x-x#x-x$x-x!x-x;x-x|x/C:0+0+0/D:content_2"
                "/E:x+x@x+x&x+x#x+x/F:0_0/G:0_0/H:x=x^1=1|0";
        else
            label += fmt::format(
                "{0}_{1}/A:0_0_2/B:{2}-{2}-2@1-2&{3}-{4}#1-1$1-1!1-1;1-1|{5}/C:0+0+2/D:content_2"
                "/E:content+2@1+2&1+1#1+1/F:content_2/G:0_0/H:5=2^1=1|L-L%",
                sound.place + 1, sound.left + 1, int{syllable.isStressed}, sound.syllable + 1, count - sound.syllable,
                NameOf(syllable.vowel, names));
        label += "/I:0=0/J:5+2-1";
    }
    return labels;
}

// Lets the frames of a vowel sound like an "h", and the vowel after them begin softly.
void Breathe(std::vector<Frame>& frames, size_t from, size_t end) {
    for (size_t i = from; i < end + kOnset; ++i) {
        if (i < end) frames[i].isVoiced = false;
        frames[i].cepstrum[0] -= kSoftBreath * std::min(1.0, static_cast<double>(end + kOnset - i) / kOnset);
    }
}

class Woman {
public:
    Woman(const std::string& path, SoundNames names) : names_(std::move(names)) {
        HTS_Engine_initialize(&engine_);
        std::string model = "/usr/share/festival/voices/" + path;
        char* models[] = {model.data()};
        if (!HTS_Engine_load(&engine_, models, 1))
            throw std::runtime_error(fmt::format("there is no speaker {}", path));
    }
    Woman(const Woman&) = delete;
    ~Woman() { HTS_Engine_clear(&engine_); }

    std::vector<Frame> Say(Sentence& sentence, float pace) {
        std::vector<std::string> labels = LabelsOf(sentence, names_);
        std::vector<char*> lines;
        for (std::string& label : labels) lines.push_back(label.data());
        HTS_Engine_set_speed(&engine_, pace);
        if (!HTS_Engine_generate_state_sequence_from_strings(&engine_, lines.data(), lines.size()) ||
            !HTS_Engine_generate_parameter_sequence(&engine_))
            throw std::runtime_error("the speaker can't say a sentence");
        const HTS_PStream &mouth = engine_.pss.pstream[0], &folds = engine_.pss.pstream[1];
        static const Converter convert(kSmall, kWomensHighest), soften(kLarge, kHighestOfVowels);
        std::vector<Frame> frames(engine_.pss.total_frame);
        size_t voiced = 0;
        for (size_t i = 0; i < frames.size(); ++i) {
            frames[i].isVoiced = folds.msd_flag[i];
            if (mouth.vector_length == kSmall.size)
                frames[i].cepstrum = convert(mouth.par[i]);
            else if (frames[i].isVoiced)
                frames[i].cepstrum = soften(mouth.par[i]);
            else
                std::copy_n(mouth.par[i], kWarped, frames[i].cepstrum.begin());
            if (frames[i].isVoiced)
                frames[i].pitch = static_cast<float>(12 * (folds.par[voiced++][0] - kUsualPitch) / std::numbers::ln2);
            else if (i > 0)
                frames[i].pitch = frames[i - 1].pitch;
        }
        const size_t states = HTS_Engine_get_nstate(&engine_), last = sentence.sounds.size() - 1;
        size_t begin = 0, end = 0;
        for (size_t i = 0; i < last; ++i) {
            const size_t from = end;
            for (size_t state = 0; state < states; ++state)
                end += HTS_Engine_get_state_duration(&engine_, i * states + state);
            if (i == 0) {
                begin = end;
                continue;
            }
            const Sound& sound = sentence.sounds[i];
            SetTime(sentence, sound, static_cast<float>(from - begin) * kFrame,
                    static_cast<float>(end - begin) * kFrame);
            if (NameOf(sound.name, names_).empty()) Breathe(frames, from, end);
        }
        HTS_Engine_refresh(&engine_);
        // The models close the mouth early before a pause.
        return Heard(std::move(frames), begin, std::max(begin + 1, end - kFading));
    }

private:
    SoundNames names_;
    HTS_Engine engine_;
};

// ---- Men ----

// The Debian package libflite1 has their models.
constexpr double kMensHighest = 6000;

std::vector<Frame> SayAsMan(Sentence& sentence, bool isYoung, float pace) {
    static std::mutex mutex;  // the library has only one of each voice for all threads
    const std::lock_guard lock(mutex);
    static const bool isReady = flite_init() == 0;
    cst_voice* const voice = isYoung ? register_cmu_us_awb(nullptr) : register_cmu_us_rms(nullptr);
    if (!isReady || !voice) throw std::runtime_error("there is no man who speaks");
    const std::unique_ptr<cst_utterance, decltype(&delete_utterance)> speech(new_utterance(), delete_utterance);
    utt_init(speech.get(), voice);
    feat_set_float(speech->features, "duration_stretch", 1 / pace);
    cst_relation* const words = utt_relation_create(speech.get(), "Token");
    std::vector<std::string> spelt;
    for (size_t i = 1; i + 1 < sentence.sounds.size(); ++i) {
        const Sound& sound = sentence.sounds[i];
        const Syllable& syllable = sentence.syllables[sound.syllable];
        if (sound.place == 0 && syllable.beginsWord) spelt.emplace_back();
        const std::string_view name = sound.name == "dx" ? "r" : sound.name;
        spelt.back() += fmt::format("{}{}{}", spelt.back().empty() ? "" : " ", name,
                                    sound.name != syllable.vowel ? ""
                                    : syllable.isStressed        ? "1"
                                                                 : "0");
    }
    for (const std::string& word : spelt) {
        cst_item* const item = relation_append(words, nullptr);
        item_set_string(item, "name", "word");
        item_set_string(item, "phones", word.c_str());
        item_set_string(item, "punc", &word == &spelt.back() ? "." : "");
    }
    if (!utt_synth_tokens(speech.get())) throw std::runtime_error("a man can't say a sentence");

    cst_cg_db* const model = val_cg_db(feat_val(voice->features, "cg_db"));
    const std::unique_ptr<cst_track, decltype(&delete_track)> track(
        mlpg(val_track(utt_feat_val(speech.get(), "param_track")), model), delete_track);
    static const Converter convert(kSmall, kMensHighest);
    std::vector<Frame> frames(track->num_frames);
    for (size_t i = 0; i < frames.size(); ++i) {
        const float frequency = track->frames[i][0];
        frames[i] = {convert(track->frames[i] + 1), frequency > 0, i > 0 ? frames[i - 1].pitch : 0};
        if (frequency > 0) frames[i].pitch = 12 * std::log2(frequency / model->f0_mean);
    }
    float begin = 0, from = 0;
    size_t place = 0;
    for (const cst_item* item = relation_head(utt_relation(speech.get(), "Segment")); item; item = item_next(item)) {
        const float until = item_feat_float(item, "end");
        if (place == 0) begin = until;
        if (place + 1 == sentence.sounds.size()) break;
        if (place > 0) SetTime(sentence, sentence.sounds[place], from - begin, until - begin);
        from = until;
        ++place;
    }
    return Heard(std::move(frames), static_cast<size_t>(begin / kFrame), static_cast<size_t>(from / kFrame));
}

}  // namespace

std::vector<Frame> Speak(Sentence& sentence, std::string_view speaker, float pace) {
    // The Debian packages festvox-us-slt-hts and festvox-ca-ona-hts.
    if (speaker == "slt") {
        thread_local Woman woman("us/cmu_us_slt_arctic_hts/hts/cmu_us_slt_arctic_hts.htsvoice", {});
        return woman.Say(sentence, pace);
    }
    if (speaker == "ona") {
        thread_local Woman woman("catalan/upc_ca_ona_hts/hts/upc_ca_ona.htsvoice", kCatalan);
        return woman.Say(sentence, pace);
    }
    if (speaker == "rms" || speaker == "awb") return SayAsMan(sentence, speaker == "awb", pace);
    throw std::runtime_error(fmt::format("there is no speaker {}", speaker));
}
