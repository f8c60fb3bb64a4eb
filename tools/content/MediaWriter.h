#pragma once
#include "engine/data/Bytes.h"

// Packs sounds and moving pictures into a file that the game plays. The same input always gives the same bytes.
// Throws MediaError when that fails.
class MediaWriter {
public:
    static constexpr float kSoundQuality = 3;

    explicit MediaWriter(const char* format);
    ~MediaWriter();

    // Adds the file's tracks. Call these functions before anything is written.
    // `quality`: from -1 to 10, for Vorbis only.
    void AddSound(const char* encoder, float quality = kSoundQuality);
    void SetSoundTag(const char* name, const std::string& value);  // after AddSound and before the first WriteSound
    void AddPictures(int width, int height, int perSecond);

    // Adds the whole sound: samples for the left and the right ear in turn.
    void WriteSound(std::span<const float> stereo);
    void WritePicture(std::span<const uint8_t> pixels);  // adds the next picture: four bytes a pixel, rows from the top
    Bytes Finish();

private:
    struct Track;
    struct State;
    Track& AddTrack(const char* encoder);
    void Open(Track& track);
    void Encode(Track& track);
    void WritePackets(Track& track);

    std::unique_ptr<State> state_;
};

// The file has the tags "vary", "tuned", "climb" and "takes" for AudioClip. `vary`: half tones by which the pitch may
// differ each time, unless the sound is tuned. `takes`: number of recordings in `stereo`, one after the other.
Bytes EncodeOgg(std::span<const float> stereo, float vary = 0, bool climbs = false, int takes = 1,
                bool isTuned = false);
