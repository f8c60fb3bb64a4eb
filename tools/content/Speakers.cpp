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

constexpr size_t kFading = 12;  // frames that are heard after the last letter

// Writes down when a sound is heard, if it is the vowel of its syllable. Times are in seconds.
void SetTime(Sentence& sentence, const Sound& sound, float from, float until) {
    Syllable& syllable = sentence.syllables[sound.syllable];
    if (syllable.vowel != sound.name) return;
    syllable.from = from;
    syllable.until = until;
}

// Leaves out the pauses around a sentence.
std::vector<Frame> Heard(std::vector<Frame> frames, size_t begin, size_t end) {
    frames.resize(std::min(frames.size(), end + kFading));
    frames.erase(frames.begin(), frames.begin() + static_cast<ptrdiff_t>(begin));
    return frames;
}

// ---- The woman ----

// The Debian package festvox-us-slt-hts.
constexpr const char* kModel = "/usr/share/festival/voices/us/cmu_us_slt_arctic_hts/hts/cmu_us_slt_arctic_hts.htsvoice";
constexpr double kUsualPitch = 5.16;  // logarithm of her usual frequency

// Describes each sound to the model, which chooses it by its neighbours, its place and the stress. The model also asks
// about parts of speech and the like, which are the same everywhere.
std::vector<std::string> LabelsOf(const Sentence& sentence) {
    std::vector<std::string> labels;
    const auto name = [&](size_t i) { return i < sentence.sounds.size() ? sentence.sounds[i].name : "x"; };
    for (size_t i = 0; i < sentence.sounds.size(); ++i) {
        const Sound& sound = sentence.sounds[i];
        const Syllable& syllable = sentence.syllables[sound.syllable];
        labels.push_back(
            fmt::format("{0}^{1}-{2}+{3}={4}@{5}_{6}/A:0_0_2/B:{7}-{7}-2@1-2&{8}-{9}#1-1$1-1!1-1;1-1|{10}/C:0+0+2"
                        "/D:content_2/E:content+2@1+2&1+1#1+1/F:content_2/G:0_0/H:5=2^1=1|L-L%/I:0=0/J:5+2-1",
                        name(i - 2), name(i - 1), name(i), name(i + 1), name(i + 2), sound.place + 1, sound.left + 1,
                        int{syllable.isStressed}, sound.syllable + 1,
                        static_cast<int>(sentence.syllables.size()) - sound.syllable, syllable.vowel));
    }
    return labels;
}

class Woman {
public:
    static Woman& Current() {
        thread_local Woman woman;
        return woman;
    }
    Woman(const Woman&) = delete;
    ~Woman() { HTS_Engine_clear(&engine_); }

    std::vector<Frame> Say(Sentence& sentence, float pace) {
        std::vector<std::string> labels = LabelsOf(sentence);
        std::vector<char*> lines;
        for (std::string& label : labels) lines.push_back(label.data());
        HTS_Engine_set_speed(&engine_, pace);
        if (!HTS_Engine_generate_state_sequence_from_strings(&engine_, lines.data(), lines.size()) ||
            !HTS_Engine_generate_parameter_sequence(&engine_))
            throw std::runtime_error("the speaker can't say a sentence");
        const HTS_PStream &mouth = engine_.pss.pstream[0], &folds = engine_.pss.pstream[1];
        std::vector<Frame> frames(engine_.pss.total_frame);
        size_t voiced = 0;
        for (size_t i = 0; i < frames.size(); ++i) {
            std::copy_n(mouth.par[i], kWarped, frames[i].cepstrum.begin());
            frames[i].isVoiced = folds.msd_flag[i];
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
            if (i == 0)
                begin = end;
            else
                SetTime(sentence, sentence.sounds[i], static_cast<float>(from - begin) * kFrame,
                        static_cast<float>(end - begin) * kFrame);
        }
        HTS_Engine_refresh(&engine_);
        return Heard(std::move(frames), begin, end);
    }

private:
    Woman() {
        HTS_Engine_initialize(&engine_);
        std::string model = kModel;
        char* models[] = {model.data()};
        if (!HTS_Engine_load(&engine_, models, 1))
            throw std::runtime_error(fmt::format("there is no speaker {}", kModel));
    }
    HTS_Engine engine_;
};

// ---- The men ----

// The Debian package libflite1 has their models. These know only frequencies up to 8000 Hz, with another warping.
constexpr int kMensWarped = 25;
constexpr double kMensWarp = 0.42, kMensRate = 16'000;
// Hertz up to which their spectra are right, and how much softer each octave above that is (natural logarithm).
constexpr double kMensHighest = 7000, kFalls = 1.6;

// Returns the place of a frequency on a warped scale, from 0 to pi.
double Warp(double frequency, double rate, double warp) {
    const double turn = 2 * std::numbers::pi * frequency / rate;
    return turn + 2 * std::atan2(warp * std::sin(turn), 1 - warp * std::cos(turn));
}

// Describes a man's spectrum in the way of the woman's.
Frame::Cepstrum Convert(const float* mens) {
    constexpr int kPlaces = 256;
    struct Place {
        std::array<double, kMensWarped> old;
        std::array<double, kWarped> now;
        double softer;
    };
    static const std::vector<Place> places = [] {
        std::vector<Place> result;
        double frequency = 0;
        for (int i = 0; i < kPlaces; ++i) {
            const double place = std::numbers::pi * (i + 0.5) / kPlaces;
            while (Warp(frequency, kSpeechRate, kWarp) < place) frequency += 2;
            const double mens = Warp(std::min(frequency, kMensHighest), kMensRate, kMensWarp);
            Place& added = result.emplace_back();
            added.softer = kFalls * std::log2(std::max(1.0, frequency / kMensHighest));
            for (int j = 0; j < kMensWarped; ++j) added.old[j] = std::cos(j * mens);
            for (int j = 0; j < kWarped; ++j) added.now[j] = (j > 0 ? 2 : 1) * std::cos(j * place) / kPlaces;
        }
        return result;
    }();
    Frame::Cepstrum cepstrum{};
    for (const Place& place : places) {
        double loudness = -place.softer;
        for (int i = 0; i < kMensWarped; ++i) loudness += mens[i] * place.old[i];
        for (int i = 0; i < kWarped; ++i) cepstrum[i] += loudness * place.now[i];
    }
    return cepstrum;
}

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
    std::vector<Frame> frames(track->num_frames);
    for (size_t i = 0; i < frames.size(); ++i) {
        const float frequency = track->frames[i][0];
        frames[i] = {Convert(track->frames[i] + 1), frequency > 0, i > 0 ? frames[i - 1].pitch : 0};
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
    if (speaker == "slt") return Woman::Current().Say(sentence, pace);
    if (speaker == "rms" || speaker == "awb") return SayAsMan(sentence, speaker == "awb", pace);
    throw std::runtime_error(fmt::format("there is no speaker {}", speaker));
}
