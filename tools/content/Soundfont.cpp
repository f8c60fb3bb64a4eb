#include "Soundfont.h"

#include "FluidSynth.h"
#include "engine/media/SoundStream.h"

namespace {

using engine::kSoundRate;

// The soundfonts and their Debian packages. The first one has blows, doors and laughter, the second one the
// instruments.
constexpr std::array<std::pair<const char*, const char*>, 2> kSoundfonts{
    {{"/usr/share/sounds/sf2/FluidR3_GS.sf2", "fluid-soundfont-gs"},
     {"/usr/share/sounds/sf3/MuseScore_General_Full.sf3", "musescore-general-soundfont"}}};
constexpr int kMostInstruments = 256;
constexpr int kBlock = 64;                            // sound frames that FluidSynth calculates at once
constexpr int kMostFading = 4 * kSoundRate / kBlock;  // blocks after which the end of a note is cut off
constexpr int kInTune = 8192, kWheelRange = 12;       // value and half tones of the pitch wheel
constexpr float kHalfTone = 1.0f * kInTune / kWheelRange;
constexpr float kLongestAttack = 0.15f;

// Other recordings that sound like a drum if they are some half tones higher, and so many times as loud.
struct OtherBlow {
    std::string_view drum;
    int key;
    const char* instrument;
    int otherKey;
    float higher, louder;
};
constexpr std::string_view kTaiko = "Taiko Drum", kKit = "Orchestra Kit";
constexpr OtherBlow kOtherBlows[] = {
    {kTaiko, 60, "Orchestra Kit", 86, -1.2f, 1},    {kTaiko, 60, "Orchestra Kit", 87, -1, 0.66f},
    {kKit, 37, "Marching Snare", 53, 0, 1.8f},      {kKit, 37, "Marching Snare", 60, 3, 1.7f},
    {kKit, 38, "Standard 1", 38, 0, 1.1f},          {kKit, 38, "Standard 2", 38, 2.1f, 0.55f},
    {kKit, 65, "Marching Tenor", 72, 0, 1.6f},      {kKit, 65, "Marching Tenor", 60, 2.6f, 1.6f},
    {kKit, 66, "Marching Tenor", 36, -0.2f, 1.35f}, {kKit, 66, "Marching Tenor", 60, -2.4f, 1.7f},
    {kKit, 63, "Orchestra Kit", 64, 2, 0.8f},       {kKit, 64, "Orchestra Kit", 63, -2, 1.2f}};

}  // namespace

// The groups of General MIDI: guitars and basses from 24 on, strings from 40 on, then voices, brass, reeds and pipes.
Soundfont::Kind Soundfont::KindOf(int bank, int program) {
    constexpr int kDrums = 128, kPizzicato = 45, kHarp = 46, kTimpani = 47, kHit = 55, kFiddle = 110, kShenai = 111,
                  kGlass = 92;
    constexpr int kAccordion = 21, kTaiko = 116, kVoices = 52, kReeds = 64;
    if (bank < kDrums && (program == kFiddle || program == kShenai || program == kAccordion || program == kGlass))
        return Kind::Lasting;
    if (bank >= kDrums || program >= kTaiko) return Kind::Drum;
    if (program < 24 || program >= 80 || program == kTimpani || program == kHit) return Kind::Other;
    if (program >= kVoices && program < kReeds) return Kind::Group;
    return program < 40 || program == kPizzicato || program == kHarp ? Kind::Plucked : Kind::Lasting;
}

Soundfont& Soundfont::Current() {
    thread_local Soundfont soundfont;
    return soundfont;
}

Soundfont::Soundfont() {
    const std::shared_ptr<fluid_settings_t> settings(new_fluid_settings(), delete_fluid_settings);
    fluid_settings_setnum(settings.get(), "synth.sample-rate", kSoundRate);
    fluid_settings_setnum(settings.get(), "synth.gain", 1);
    fluid_settings_setint(settings.get(), "synth.midi-channels", kMostInstruments);
    fluid_settings_setint(settings.get(), "synth.reverb.active", 0);
    fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
    fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1);  // loads only what is played
    player_ = {new_fluid_synth(settings.get()), [settings](fluid_synth_t* player) { delete_fluid_synth(player); }};
    fluid_synth_set_interp_method(player_.get(), -1, FLUID_INTERP_HIGHEST);
    for (const auto& [file, package] : kSoundfonts) {
        const int id = fluid_synth_sfload(player_.get(), file, /*reset_presets=*/0);
        if (id == FLUID_FAILED)
            throw std::runtime_error(fmt::format("there is no soundfont {}: install {}", file, package));
        fluid_sfont_t* font = fluid_synth_get_sfont_by_id(player_.get(), id);
        fluid_sfont_iteration_start(font);
        while (fluid_preset_t* preset = fluid_sfont_iteration_next(font)) {
            const int bank = fluid_preset_get_banknum(preset), program = fluid_preset_get_num(preset);
            instruments_[fluid_preset_get_name(preset)] = {id, bank, program, KindOf(bank, program)};
        }
    }
}

Soundfont::Instrument& Soundfont::Find(const std::string& instrument) {
    const auto found = instruments_.find(instrument);
    if (found != instruments_.end()) return found->second;
    std::string others;
    for (const auto& [name, _] : instruments_) others += (others.empty() ? "" : ", ") + name;
    throw std::runtime_error(fmt::format("there is no instrument {}, only these: {}", instrument, others));
}

std::vector<float> Soundfont::Play(const std::string& name, float pitch, float force, float seconds, const Sway& sway,
                                   int neighbour) {
    Instrument& instrument = Find(name);
    fluid_synth_t* player = player_.get();
    if (instrument.channel < 0) {
        instrument.channel = channels_++;
        fluid_synth_program_select(player, instrument.channel, instrument.font, instrument.bank, instrument.program);
        fluid_synth_pitch_wheel_sens(player, instrument.channel, kWheelRange);
    }
    const int key = static_cast<int>(std::lround(pitch)) + neighbour;
    const auto tune = [&](float second) {
        const float outOfTune = pitch + (sway ? sway(second) : 0) - static_cast<float>(key);
        fluid_synth_pitch_bend(player, instrument.channel, kInTune + static_cast<int>(outOfTune * kHalfTone));
    };
    tune(0);
    // Loudness grows with the square of the velocity.
    const int velocity = std::clamp(static_cast<int>(127 * std::sqrt(force)), 1, 127);
    fluid_synth_noteon(player, instrument.channel, key, velocity);
    std::vector<float> stereo;
    // Reads only whole blocks: the rest of one would be heard at the beginning of the next note.
    const auto read = [&](int blocks) {
        const size_t begin = stereo.size();
        stereo.resize(begin + 2 * blocks * kBlock);
        fluid_synth_write_float(player, blocks * kBlock, &stereo[begin], 0, 2, &stereo[begin], 1, 2);
    };
    const int blocks = 1 + static_cast<int>(seconds * kSoundRate / kBlock);
    if (!sway) read(blocks);
    for (int block = 0; sway && block < blocks; ++block) {
        tune(static_cast<float>(block * kBlock) / kSoundRate);
        read(1);
    }
    fluid_synth_noteoff(player, instrument.channel, key);
    for (int blocks = 0; blocks < kMostFading && fluid_synth_get_active_voice_count(player) > 0; ++blocks) read(1);
    fluid_synth_all_sounds_off(player, -1);
    return stereo;
}

std::vector<float> Soundfont::Strike(const std::string& drum, float pitch, float force, float seconds, int take,
                                     float higher) {
    const int key = static_cast<int>(std::lround(pitch));
    for (const OtherBlow& other : kOtherBlows) {
        if (other.drum != drum || other.key != key || take-- != 1) continue;
        std::vector<float> blow = Play(other.instrument, static_cast<float>(other.otherKey), force, seconds,
                                       [&](float) { return other.higher + higher; });
        for (float& sample : blow) sample *= other.louder;
        return blow;
    }
    return Play(drum, pitch, force, seconds, [&](float) { return higher; });
}

float Soundfont::AttackOf(const std::string& name, float pitch) {
    const int key = static_cast<int>(std::lround(pitch));
    const auto [attack, isNew] = Find(name).attacks.try_emplace(key);
    if (isNew) {
        constexpr float kForce = 0.5f, kLoud = 0.5f;  // a note is heard at this share of its loudness
        const std::vector<float> stereo = Play(name, static_cast<float>(key), kForce, 2 * kLongestAttack);
        const auto end = stereo.begin() + 2 * static_cast<int>(2 * kLongestAttack * kSoundRate);
        const float loudest = *std::max_element(stereo.begin(), end);
        const auto heard = std::find_if(stereo.begin(), end, [&](float wave) { return wave >= kLoud * loudest; });
        attack->second = std::min(kLongestAttack, static_cast<float>(heard - stereo.begin()) / 2 / kSoundRate);
    }
    return attack->second;
}
