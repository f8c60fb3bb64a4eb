#pragma once

// The functions of FluidSynth that Soundfont uses. The build installs the library without its own headers: Debian's
// package with these also installs a synthesizer that starts at each login, and can replace the system's JACK server.
inline constexpr int FLUID_FAILED = -1, FLUID_INTERP_HIGHEST = 7;

extern "C" {

using fluid_settings_t = struct _fluid_hashtable_t;
using fluid_synth_t = struct _fluid_synth_t;
using fluid_sfont_t = struct _fluid_sfont_t;
using fluid_preset_t = struct _fluid_preset_t;

fluid_settings_t* new_fluid_settings();
void delete_fluid_settings(fluid_settings_t* settings);
int fluid_settings_setnum(fluid_settings_t* settings, const char* name, double value);
int fluid_settings_setint(fluid_settings_t* settings, const char* name, int value);

fluid_synth_t* new_fluid_synth(fluid_settings_t* settings);
void delete_fluid_synth(fluid_synth_t* synth);
int fluid_synth_set_interp_method(fluid_synth_t* synth, int channel, int method);
int fluid_synth_sfload(fluid_synth_t* synth, const char* file, int resetPresets);
fluid_sfont_t* fluid_synth_get_sfont_by_id(fluid_synth_t* synth, int id);
void fluid_sfont_iteration_start(fluid_sfont_t* font);
fluid_preset_t* fluid_sfont_iteration_next(fluid_sfont_t* font);
const char* fluid_preset_get_name(fluid_preset_t* preset);
int fluid_preset_get_banknum(fluid_preset_t* preset);
int fluid_preset_get_num(fluid_preset_t* preset);

int fluid_synth_program_select(fluid_synth_t* synth, int channel, int font, int bank, int preset);
int fluid_synth_pitch_bend(fluid_synth_t* synth, int channel, int value);
int fluid_synth_pitch_wheel_sens(fluid_synth_t* synth, int channel, int halfTones);
int fluid_synth_noteon(fluid_synth_t* synth, int channel, int key, int velocity);
int fluid_synth_noteoff(fluid_synth_t* synth, int channel, int key);
int fluid_synth_all_sounds_off(fluid_synth_t* synth, int channel);
int fluid_synth_get_active_voice_count(fluid_synth_t* synth);
// Writes `frames` samples for each ear: to left[leftBegin], left[leftBegin + leftStep] and so on.
int fluid_synth_write_float(fluid_synth_t* synth, int frames, void* left, int leftBegin, int leftStep, void* right,
                            int rightBegin, int rightStep);
}
