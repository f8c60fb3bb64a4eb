#include <gtest/gtest.h>

#include "../MediaWriter.h"
#include "../SoundLook.h"
#include "../Synthesizer.h"
#include "engine/media/AudioClip.h"

namespace {

int CrossingsOfZero(std::span<const float> stereo) {
    int crossings = 0;
    for (size_t i = 2; i < stereo.size(); i += 2) crossings += (stereo[i - 2] < 0) != (stereo[i] < 0);
    return crossings;
}

}  // namespace

TEST(Sound, IsPlayedAsItIsWritten) {
    const SoundLook look{.volume = 0.25f, .parts = {{.notes = "A4 - A5", .length = 0.5f, .hold = 1}}};
    const std::vector<float> sound = Synthesize(look);
    ASSERT_EQ(sound.size(), 2u * 72'000);
    const auto half = [&](int number) { return std::span(sound).subspan(number * 48'000, 48'000); };
    EXPECT_NEAR(CrossingsOfZero(half(0)), 440, 2);
    EXPECT_EQ(CrossingsOfZero(half(1)), 0);
    EXPECT_NEAR(CrossingsOfZero(half(2)), 880, 2);
    EXPECT_FLOAT_EQ(std::ranges::max(sound), 0.25f);

    const Bytes file = EncodeOgg(sound);
    EXPECT_EQ(file, EncodeOgg(Synthesize(look)));
    EXPECT_NEAR(engine::AudioClip::Decode(file)->Length(), 1.5, 0.01);
}

TEST(Sound, ALoopBeginsWithWhatRingsOnAtItsEnd) {
    SoundLook look{.length = 1, .parts = {{.notes = "A4", .at = 0.75f, .step = 1, .length = 0.5f, .hold = 1}}};
    EXPECT_EQ(Synthesize(look)[2 * 4810], 0);
    look.loop = true;
    EXPECT_NE(Synthesize(look)[2 * 4810], 0);
}
