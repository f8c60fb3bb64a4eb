/*
 * Measures synthesized sound instead of comparing it with stored files. A SoundLook describes
 * parts and notes, Synthesize turns it into interleaved stereo samples at 48 kHz, and EncodeOgg
 * packs these into a file that AudioClip decodes and plays. Pitch is read from crossings of zero
 * or from correlation with a pure tone, loudness from peaks or energy. One second is 48,000 frames
 * or 96,000 samples, and the offsets in the tests count one or the other. CheckSound is expected
 * to throw for descriptions that can't be played.
 */
#include <gtest/gtest.h>

#include <complex>
#include <numbers>

#include "../Arrangement.h"
#include "../MediaWriter.h"
#include "../SoundLook.h"
#include "../Synthesizer.h"
#include "engine/Engine.h"
#include "engine/content/XmlFile.h"
#include "engine/media/AudioClip.h"

namespace {

// Looks at the left channel, which has the even indices. A tone crosses zero twice per period, so
// half a second of 440 Hz gives 440 crossings. Zero counts as positive, so silence gives none.
int CrossingsOfZero(std::span<const float> stereo) {
    int crossings = 0;
    for (size_t i = 2; i < stereo.size(); i += 2) crossings += (stereo[i - 2] < 0) != (stereo[i] < 0);
    return crossings;
}

// Returns by how many hundredths of a half tone the strongest tone near `frequency` is higher.
int CentsFrom(double frequency, std::span<const float> stereo) {
    // Correlates the left channel with a rotating complex number, whose absolute sum doesn't
    // depend on the phase of the tone. As i counts samples of both channels, i / 2 is the frame.
    const auto strengthAt = [&](int cents) {
        const double turn = 2 * std::numbers::pi * frequency * std::exp2(cents / 1200.0) / 48'000;
        std::complex<double> sum;
        for (size_t i = 0; i < stereo.size(); i += 2)
            sum += std::polar(1.0, turn * static_cast<double>(i) / 2) * static_cast<double>(stereo[i]);
        return std::abs(sum);
    };
    // Tries -50 to 50 in steps of 5, so the result is a multiple of 5 and a tone further away is
    // not found. A tie keeps the lower value, and silence therefore returns -50.
    int best = -50;
    for (int cents = best; cents <= 50; cents += 5)
        if (strengthAt(cents) > strengthAt(best)) best = cents;
    return best;
}

}  // namespace

TEST(Sound, IsPlayedAsItIsWritten) {
    const SoundLook look{.volume = 0.25f, .parts = {{.notes = "A4 - A5", .length = 0.5f, .hold = 1}}};
    const std::vector<float> sound = Synthesize(look);
    // Two notes and the rest between them take half a second each, which makes 1.5 seconds or
    // 72,000 frames of two samples.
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

TEST(Sound, EvenMusicKeepsOnlyAPartOfItsDifferencesInLoudness) {
    // Returns in decibels by how much the second part is louder than the first. It compares the
    // peaks of one second from the middle of each part, away from the change at 20 seconds. Being
    // a ratio, it isn't affected by a change in the volume of the whole sound.
    const auto rise = [](float even, bool isLoop) {
        const std::vector<float> sound = Synthesize({.length = 40,
                                                     .loop = isLoop,
                                                     .even = even,
                                                     .parts = {{.notes = "A4", .length = 20, .hold = 1, .volume = 0.2f},
                                                               {.notes = "A4", .at = 20, .length = 20, .hold = 1}}});
        const auto loudest = [&](int from) {
            return std::ranges::max(std::span(sound).subspan(from * 96'000, 96'000));
        };
        return 20 * std::log10(loudest(30) / loudest(10));
    };
    for (const bool isLoop : {false, true}) {
        const float before = rise(0, isLoop);
        EXPECT_GT(before, 6);
        // Evenness works on decibels: 0.5 leaves half of the difference, not half of the ratio.
        EXPECT_NEAR(rise(0.5f, isLoop), before / 2, 0.1);
    }
}

TEST(Sound, FreeMusicEndsItsPhrasesSlowlyAndSoftly) {
    const std::vector<float> sound = Synthesize({.length = 32,  // two phrases
                                                 .loop = true,
                                                 .chords = "A3",
                                                 .free = 1,
                                                 .parts = {{.notes = "A4", .step = 1, .length = 0.1f, .hold = 1}}});
    const auto isHeard = [](float wave) { return std::abs(wave) > 0.01f; };
    std::vector<double> begins;  // of the notes, in seconds
    std::vector<float> heights;
    // Skips 48,000 samples, half a second, from the beginning of a note. That is longer than the
    // note's 0.1 seconds and shorter than the distance to the next one, so each note is found
    // once. The last note has to begin at least that long before the end of the sound.
    for (auto note = std::ranges::find_if(sound, isHeard); note != sound.end();
         note = std::find_if(note + 48'000, sound.end(), isHeard)) {
        begins.push_back(static_cast<double>(note - sound.begin()) / 96'000);
        heights.push_back(std::ranges::max(std::span(note, 4'800)));
    }
    ASSERT_EQ(begins.size(), 32u);
    // Both lines measure two steps, which would take exactly 2 seconds in strict time. Within a
    // phrase they are a little shorter, and before its end clearly longer.
    EXPECT_LT(begins[7] - begins[5], 2);
    EXPECT_GT(begins[15] - begins[13], 2.1);
    EXPECT_NEAR(begins[16], 16, 0.03) << "phrases keep their length";
    EXPECT_LT(heights[15], 0.8f * heights[9]);
}

TEST(Sound, SectionsOfMusicOverlap) {
    SoundLook look{.length = 32,
                   .chords = "A3 C4 E4 | F3 A3 C4",
                   .parts = {{.instrument = "Harp", .notes = "1 2 3", .until = 16, .step = 1, .volume = 1},
                             {.instrument = "Flute", .notes = "A4 C5", .until = 16, .step = 8, .length = 12},
                             {.instrument = "Celesta", .notes = "3 2 1 2 3", .at = 16, .step = 1, .volume = 1}}};
    const std::vector<SoundPart> parts = JoinSections(look);
    // An empty string means that no part of this instrument begins exactly at this beat.
    const auto playedAt = [&](const char* instrument, float beat) {
        const auto part = std::ranges::find_if(
            parts, [&](const auto& played) { return played.instrument == instrument && played.at == beat; });
        return part != parts.end() ? part->notes : "";
    };
    // The seam is at beat 16, and the voices overlap for 4 beats on either side, in pieces of 2
    // beats. The harp repeats 3 notes, and 16 modulo 3 is 1, so it goes on with its second note.
    // At beat 18 it is back at the first.
    EXPECT_EQ(playedAt("Harp", 16), "2 3") << "as if it went on";
    EXPECT_EQ(playedAt("Harp", 18), "1 2");
    // The celesta is continued backwards from its beginning. Beat 12 is 4 steps before it, and -4
    // modulo 5 is 1, which gives the second and third of its notes. Beat 14 gives the fourth and
    // fifth in the same way.
    EXPECT_EQ(playedAt("Celesta", 12), "2 1");
    EXPECT_EQ(playedAt("Celesta", 14), "2 3");
    EXPECT_EQ(playedAt("Harp", 20), "");
    EXPECT_EQ(parts[1].until, 18) << "the flute holds its C, which is also in the next chord";
    look.parts.pop_back();
    EXPECT_EQ(JoinSections(look).size(), 2u) << "two voices that end are no seam";
    look.parts.insert(look.parts.begin(), {.wave = SoundPart::Wave::Noise, .until = 16, .length = 1});
    EXPECT_EQ(JoinSections(look).size(), 5u) << "the harp goes on, but no sound without notes";
}

TEST(Sound, ADrumIsStruckInAnotherWayEachTime) {
    const std::vector<float> sound = Synthesize(
        {.length = 6, .chords = "A3", .parts = {{.instrument = "Taiko Drum", .notes = "C4", .step = 1, .length = 1}}});
    // Normalized correlation of 0.2 seconds of the left channel: 1 means the same wave, however
    // loud each of the two is.
    const auto likeness = [&](size_t one, size_t other) {
        double both = 0, first = 0, second = 0;
        for (size_t i = 0; i < 2 * 9'600; i += 2) {
            both += sound[one + i] * sound[other + i];
            first += sound[one + i] * sound[one + i];
            second += sound[other + i] * sound[other + i];
        }
        return both / std::sqrt(first * second);
    };
    constexpr size_t kSecond = 2 * 48'000, kEarly = 2 * 960;
    for (size_t blow = 1; blow < 5; ++blow) {
        // Shifts the later blow from 20 milliseconds early to almost 20 milliseconds late, in
        // steps of 4 frames, and keeps the best match. Without this, a mere difference in timing
        // would pass for a different sound.
        double most = 0;
        for (size_t late = 0; late < 2 * kEarly; late += 8)  // no two are exactly in time either
            most = std::max(most, likeness(blow * kSecond, (blow + 1) * kSecond - kEarly + late));
        EXPECT_LT(most, 0.9) << blow;
    }
}

TEST(Sound, APluckedStringIsInTune) {
    // High notes are the hard ones, because their periods have few frames. A6 has 48,000 / 1760 =
    // 27.3 frames, and a string of 27 whole frames would be about 17 hundredths of a half tone too
    // high.
    for (const auto& [note, frequency] : {std::pair("A4", 440.0), {"A5", 880}, {"E6", 1318.5}, {"A6", 1760}}) {
        const SoundLook look{.parts = {{.wave = SoundPart::Wave::Pluck, .notes = note, .length = 0.5f, .hold = 1}}};
        const std::vector<float> sound = Synthesize(look);
        EXPECT_LE(std::abs(CentsFrom(frequency, sound)), 5) << note;
    }
}

TEST(Sound, ARecordedInstrumentPlaysInTuneAndInTime) {
    // Strings need a moment to be heard. So they begin earlier, but not before the sound.
    const SoundLook look{.parts = {{.instrument = "Violins Fast", .notes = "A4", .at = 1, .length = 1}}};
    const std::vector<float> sound = Synthesize(look);
    EXPECT_EQ(sound, Synthesize(look));
    const auto loudness = [&](double from, double to) {
        const auto part = std::span(sound).subspan(2 * static_cast<size_t>(from * 48'000),
                                                   2 * static_cast<size_t>((to - from) * 48'000));
        return std::ranges::max(part);
    };
    // The note is written at 1 second. Shortly before, there may be the quiet beginning of the
    // stroke, but at 1 second it must already be well audible. The window from 1.2 to 1.8 seconds
    // is the full tone to compare with.
    EXPECT_LT(loudness(0, 0.8), 0.1 * loudness(1.2, 1.8));
    EXPECT_GT(loudness(1, 1.1), 0.3 * loudness(1.2, 1.8));
    // Starts at 1.25 seconds, after the attack. The limit is wider than for the plucked string,
    // since a recorded player isn't exactly in tune.
    EXPECT_LE(std::abs(CentsFrom(440, std::span(sound).subspan(2 * 60'000, 2 * 24'000))), 15);
    EXPECT_THROW(CheckSound({.parts = {{.instrument = "Comb"}}}), std::runtime_error);
}

TEST(Sound, ARecordingIsShorterAndHigherForAHigherNote) {
    Engine engine;  // finds recordings among the assets
    const auto play = [](const char* note, float from) {
        return Synthesize({.parts = {{.recording = "perc_bell", .from = from, .notes = note, .length = 1, .hold = 1}}});
    };
    const std::vector<float> low = play("C5", 0.1f), high = play("C6", 0.1f);
    // One octave up, the recording runs twice as fast, so the same time holds twice as many
    // crossings.
    EXPECT_NEAR(CrossingsOfZero(high), 2 * CrossingsOfZero(low), 0.1 * CrossingsOfZero(high));
    EXPECT_EQ(CrossingsOfZero(play("C5", 60)), 0) << "after its end";
    EXPECT_THROW(CheckSound({.parts = {{.recording = "perc_comb"}}}), std::runtime_error);
}

TEST(Sound, EachTakePlaysTheNextRecording) {
    Engine engine;
    // A bell rings on for long after a snap has died away.
    const std::vector<float> takes =
        Synthesize({.takes = 2, .parts = {{.recording = "perc_snap perc_bell", .length = 1, .hold = 1}}});
    // The takes follow one another in a single buffer and have equal lengths. The last quarter of
    // a take shows what still rings, as silence has no crossings.
    const auto endOf = [&](size_t take) {
        const std::span half = std::span(takes).subspan(take * takes.size() / 2, takes.size() / 2);
        return CrossingsOfZero(half.subspan(half.size() * 3 / 4));
    };
    EXPECT_LT(endOf(0), endOf(1) / 4);
    EXPECT_THROW(CheckSound({.takes = 2, .parts = {{.recording = "perc_snap perc_comb"}}}), std::runtime_error);
}

TEST(Sound, AFluteEndsItsNoteWhenTheNextBegins) {
    const auto loudnessOfFirst = [](const char* notes) {
        const SoundLook look{.parts = {{.instrument = "Flute", .notes = notes, .step = 0.5f, .length = 2}}};
        const std::vector<float> sound = Synthesize(look);
        double turn = 0;
        std::complex<double> sum;
        // Covers 0.6 to 0.8 seconds, while the second note begins at 0.5. Correlating with 440 Hz
        // picks out the A, so the E that sounds at the same time hardly counts. With a length of
        // 2, the A would still be sounding if nothing ended it.
        for (size_t i = 2 * 28'800; i < 2 * 38'400; i += 2, turn += 440 / 48'000.0)  // soon after the next one begins
            sum += std::polar(1.0, 2 * std::numbers::pi * turn) * static_cast<double>(sound[i]);
        return std::abs(sum);
    };
    EXPECT_LT(loudnessOfFirst("A4 E5"), 0.1 * loudnessOfFirst("A4"));
}

TEST(Sound, NarrowNoiseWhistles) {
    const SoundLook look{
        .parts = {{.wave = SoundPart::Wave::Noise, .length = 1, .hold = 1, .bright = 1000, .narrow = 500}}};
    // Noise in a narrow band around 1000 Hz crosses zero about as often as a tone of that pitch,
    // 2000 times in this second.
    EXPECT_NEAR(CrossingsOfZero(Synthesize(look)), 2000, 60);
}

TEST(Sound, SpeechFallsAtTheEndOfAStatementAndRisesWithAQuestion) {
    Engine engine;  // finds recorded syllables among the assets
    const auto say = [](const char* sentence, const char* speaker) {
        return Synthesize({.parts = {{.wave = SoundPart::Wave::Speech,
                                      .notes = "G3",
                                      .length = 1.5f,
                                      .hold = 1,
                                      .speaker = speaker,
                                      .says = sentence,
                                      .rough = 0,
                                      .stray = 3}}});
    };
    // Returns the frequency at which the waves repeat themselves in the last vowel.
    const auto endOf = [&](const char* sentence, const char* speaker) {
        const std::vector<float> sound = say(sentence, speaker);
        // Goes back from the left sample of the last frame to the last one that is loud enough to
        // belong to the vowel. The sound must contain such a sample, with at least 2,880 frames
        // before it for the comparison below.
        size_t last = sound.size() - 2;
        while (std::abs(sound[last]) < 0.1f) last -= 2;
        // Compares the last 2,400 frames, which are 50 milliseconds, with those that lie `shift`
        // frames earlier. The sum is largest when the shift is one period of the voice.
        const auto likeness = [&](size_t shift) {
            double sum = 0;
            for (size_t i = 0; i < 2'400; ++i) sum += sound[last - 2 * i] * sound[last - 2 * (i + shift)];
            return sum;
        };
        size_t best = 120;  // frames: 400 Hz
        // Ends at 479 frames, just above 100 Hz. The limits of 110 and 190 Hz below thus lie
        // inside the range of the search, and a result at its edge would fail.
        for (size_t shift = best; shift < 480; ++shift)
            if (likeness(shift) > likeness(best)) best = shift;
        return 48'000.0 / static_cast<double>(best);
    };
    for (const char* speaker : {"chu", "sal", "nik", "kal", "ked"}) {
        const double statement = endOf("mora-vela.", speaker), question = endOf("mora-vela?", speaker);
        // G3 is 196 Hz, so a statement has to end below the note that was asked for.
        EXPECT_GT(statement, 110) << speaker;
        EXPECT_LT(statement, 190) << speaker;
        EXPECT_GT(question, 1.2 * statement) << speaker;
    }
    EXPECT_THROW(say("mora.", "nobody"), std::runtime_error);
    EXPECT_THROW(CheckSound({.parts = {{.wave = SoundPart::Wave::Speech, .speaker = "chu", .says = "mora-zu."}}}),
                 std::runtime_error)
        << "a syllable that was not recorded";
    for (const char* nothing : {"", "?", "q", "mst"})
        EXPECT_THROW(CheckSound({.parts = {{.wave = SoundPart::Wave::Speech, .says = nothing}}}), std::runtime_error)
            << nothing;
}

TEST(Sound, AVoiceLikeAnotherOneSaysTheSameWithAnotherThroat) {
    Engine engine;  // finds recorded syllables among the assets
    const XmlFile file("voices.xml", R"(<sounds folder="SFX/">
        <sound name="voice_low"><part wave="speech" says="mora." notes="G2" throat="0.9"/></sound>
        <sound name="voice_low_hurt"><part recording="man_hurt3" notes="C5"/></sound>
        <voice name="voice_high" like="voice_low" speaker="sal" higher="6" throat="2"/>
        </sounds>)");
    const auto sounds = ReadSounds(file);
    // The voice copies both sounds whose names begin with the one it is like: 2 is made from 0,
    // and 3 from 1.
    ASSERT_EQ(sounds.size(), 4u);
    EXPECT_EQ(sounds[3].file, "SFX/voice_high_hurt.ogg");
    EXPECT_NE(sounds[2].text, sounds[0].text) << "it would not be built again when the voice changes";
    const SoundPart &word = sounds[2].look.parts[0], &cry = sounds[3].look.parts[0];
    EXPECT_EQ(word.says, "mora.");
    EXPECT_EQ(word.speaker, "sal");
    // Six half tones are half an octave, and the two throats multiply: 0.9 * 2 = 1.8.
    EXPECT_FLOAT_EQ(word.octave, 0.5f);
    EXPECT_FLOAT_EQ(word.throat, 1.8f);
    // A recording has no throat to change, so the factor becomes pitch: log2(2) = 1 octave. The 6
    // half tones are not added, which would give 1.5.
    EXPECT_FLOAT_EQ(cry.octave, 1) << "a throat of half the size";
}

TEST(Sound, AVoiceCallsTheVowelAtTheNote) {
    const auto call = [](const char* vowel) {
        return Synthesize(
            {.parts = {
                 {.wave = SoundPart::Wave::Voice, .notes = "G4", .length = 1, .hold = 1, .says = vowel, .rough = 0}}});
    };
    // Takes the strongest tone within 3 percent of the frequency, because a voice doesn't hold its
    // pitch exactly. Dividing by 96,000 turns the index of a sample into seconds.
    const auto loudnessAt = [](const std::vector<float>& sound, double frequency) {
        double loudest = 0;
        for (double tone = 0.97 * frequency; tone < 1.03 * frequency; tone += 4) {
            std::complex<double> sum;
            for (size_t i = 0; i < sound.size(); i += 2)
                sum += std::polar(1.0, 2 * std::numbers::pi * tone * static_cast<double>(i) / 96'000) *
                       static_cast<double>(sound[i]);
            loudest = std::max(loudest, std::abs(sum));
        }
        return loudest;
    };
    const std::vector<float> a = call("a"), ey = call("hey");
    EXPECT_GT(loudnessAt(a, 2 * 392), 5 * loudnessAt(a, 1.5 * 392)) << "an overtone, and nothing between two";
    // G4 is 392 Hz. The two vowels differ in which overtones the mouth favors: the third at 1176
    // Hz for "a", the sixth at 2352 Hz for "hey".
    EXPECT_GT(loudnessAt(a, 3 * 392), 2 * loudnessAt(a, 6 * 392));
    EXPECT_GT(loudnessAt(ey, 6 * 392), 2 * loudnessAt(ey, 3 * 392));
    EXPECT_THROW(CheckSound({.parts = {{.wave = SoundPart::Wave::Voice, .says = "hm"}}}), std::runtime_error);
}

TEST(Sound, AFrequentSoundDiffersALittleEachTime) {
    const SoundLook look{.parts = {{.notes = "A4", .length = 1, .hold = 1}}};
    const auto lengthsOf = [&](float vary) {
        const auto clip = engine::AudioClip::Decode(EncodeOgg(Synthesize(look), vary));
        std::vector<int64_t> lengths;
        for (int i = 0; i < 100; ++i) lengths.push_back(clip->Play()->Length());
        return std::ranges::minmax(lengths);
    };
    EXPECT_EQ(lengthsOf(0).min, lengthsOf(0).max);
    const auto [shortest, longest] = lengthsOf(2);  // a higher pitch is shorter
    // A variation of 2 half tones goes both up and down, so the extremes are at most 4 half tones
    // apart, a ratio of 2^(4/12) = 1.26. A hundred plays have to cover more than half of that. The
    // 4.01 below allows for lengths in whole frames.
    EXPECT_GT(static_cast<double>(longest) / static_cast<double>(shortest), std::exp2(2.0 / 12));
    EXPECT_LT(static_cast<double>(longest) / static_cast<double>(shortest), std::exp2(4.01 / 12));
}

TEST(Sound, TonesStayInTune) {
    using Wave = SoundPart::Wave;
    EXPECT_TRUE(IsTuned({.parts = {{.wave = Wave::Noise}, {.wave = Wave::Bell}}}));
    EXPECT_TRUE(IsTuned({.parts = {{.instrument = "Celesta"}}}));
    // These have no steady pitch that could clash with music, or, as with recordings, none that is
    // known. The saw is a tone, but it glides to another note.
    for (const SoundPart& part : std::initializer_list<SoundPart>{{.wave = Wave::Drum},
                                                                  {.recording = "perc_bell"},
                                                                  {.instrument = "Taiko Drum"},
                                                                  {.instrument = "Orchestra Kit"},
                                                                  {.instrument = "Gun Shot"},
                                                                  {.wave = Wave::Saw, .to = "A4"}})
        EXPECT_FALSE(IsTuned({.parts = {part}})) << part.recording << part.instrument;

    const SoundLook bell{.takes = 2, .parts = {{.wave = Wave::Bell, .notes = "A5", .length = 1}}};
    const std::vector<float> takes = Synthesize(bell);
    // The variation of 2 half tones is still requested, but for a tuned sound it must not move the
    // pitch. So each of the 20 plays has to be at 880 Hz.
    const auto clip = engine::AudioClip::Decode(EncodeOgg(takes, 2, /*climbs=*/false, 2, /*isTuned=*/true));
    for (int i = 0; i < 20; ++i) {
        std::vector<float> heard(2 * 24'000);
        clip->Play()->Read(heard);
        EXPECT_LE(std::abs(CentsFrom(880, heard)), 5);
    }
}

TEST(Sound, AllTakesAreEquallyLoud) {
    using Wave = SoundPart::Wave;
    const std::vector<float> takes =
        Synthesize({.volume = 0.5f,
                    .takes = 2,
                    .parts = {{.wave = Wave::Sine, .notes = "A5", .length = 0.25f, .hold = 0.9f, .takes = "1"},
                              {.wave = Wave::Sine, .notes = "A5", .length = 0.4f, .hold = 0.9f, .takes = "2"}}});
    const auto second = takes.begin() + std::ssize(takes) / 2;
    // Compares the energy, the sum of the squares, of the two takes. With equal peaks, the one of
    // 0.4 seconds would have about 1.6 times the energy of the one of 0.25 seconds.
    const double one = std::inner_product(takes.begin(), second, takes.begin(), 0.0),
                 other = std::inner_product(second, takes.end(), second, 0.0);
    EXPECT_NEAR(one / other, 1, 0.05);
}

// At some lengths, the decoder returns more or less than was written.
TEST(Sound, ATakeDoesNotEndWithTheBeginningOfTheNext) {
    for (const size_t frames : {8180, 8200, 8500}) {
        std::vector<float> takes(3 * 2 * frames);
        // Fills the first half of each take with a square wave of 100 frames per period and leaves
        // the second half silent. The silence belongs to the take and has to count in its length.
        for (size_t i = 0; i < takes.size(); ++i)
            if (i % (2 * frames) < frames) takes[i] = i / 2 % 100 < 50 ? 0.4f : -0.4f;
        const auto clip = engine::AudioClip::Decode(EncodeOgg(takes, 0, /*climbs=*/false, 3));
        EXPECT_NEAR(clip->Length() * engine::kSoundRate, static_cast<double>(frames), 1.5) << frames;
    }
}

TEST(Sound, ATakeReturnsOnlyAfterHalfOfTheOthers) {
    const SoundLook look{.takes = 6, .parts = {{.wave = SoundPart::Wave::Noise, .length = 0.2f}}};
    const auto clip = engine::AudioClip::Decode(EncodeOgg(Synthesize(look), 0, /*climbs=*/false, look.takes));
    // The length is that of one take, not of the six together, which last at least 1.2 seconds.
    EXPECT_LT(clip->Length(), 0.3);
    std::vector<std::vector<float>> heard;
    for (int i = 0; i < 200; ++i) {
        std::vector<float> take(4'800);
        clip->Play()->Read(take);
        // With six takes, the last three may not come again. The first plays have fewer before
        // them, hence the minimum. Comparing samples exactly works because the variation is 0, so
        // a repeated take would be identical.
        const auto recent = std::span(heard).last(std::min<size_t>(heard.size(), 3));
        ASSERT_EQ(std::ranges::count(recent, take), 0) << i;
        heard.push_back(take);
    }
    EXPECT_EQ(std::set(heard.begin(), heard.end()).size(), 6);
}

TEST(Sound, AClimbingSoundIsHigherEachTimeUntilAPause) {
    engine::Clock::SetManual(1000);
    const SoundLook look{.parts = {{.notes = "A4", .length = 1, .hold = 1}}};
    const auto clip = engine::AudioClip::Decode(EncodeOgg(Synthesize(look), 0, /*climbs=*/true));
    // Each call also plays the clip, so the expectations below depend on their order. Without a
    // pause the pitch stays, after 1 second it climbs, and after 10 seconds it starts again from
    // the first.
    const auto lengthAfter = [&](double pause) {  // a higher pitch is shorter
        engine::Clock::Advance(pause);
        return clip->Play()->Length();
    };
    const int64_t first = lengthAfter(0);
    EXPECT_EQ(lengthAfter(0), first) << "two at once";
    const int64_t second = lengthAfter(1);
    EXPECT_LT(second, first);
    EXPECT_LT(lengthAfter(1), second);
    EXPECT_EQ(lengthAfter(10), first);
}

TEST(Sound, ALoopBeginsWithWhatRingsOnAtItsEnd) {
    SoundLook look{.length = 1, .parts = {{.notes = "A4", .at = 0.75f, .step = 1, .length = 0.5f, .hold = 1}}};
    // The note lasts from 0.75 to 1.25 seconds, so a loop of 1 second has to carry its last
    // quarter over to the beginning. The frame is 4,810 and not 4,800, because after exactly 0.1
    // seconds the wave of 440 Hz would be passing through zero even if it were there.
    EXPECT_EQ(Synthesize(look)[2 * 4810], 0);
    look.loop = true;
    EXPECT_NE(Synthesize(look)[2 * 4810], 0);
}

TEST(Sound, ALoopOfMusicBeginsWithoutAClick) {
    const std::vector<float> sound = Synthesize({.length = 2,
                                                 .loop = true,
                                                 .room = 1,
                                                 .chords = "A3",
                                                 .parts = {{.notes = "A4", .at = 1, .step = 2, .length = 1}}});
    float largestStep = 0;
    for (size_t i = 2; i < sound.size(); i += 2) largestStep = std::max(largestStep, std::abs(sound[i] - sound[i - 2]));
    // Makes sure that the echo of the last note is carried over to the beginning. If both ends
    // were silent, the next check would pass without showing anything.
    EXPECT_GT(std::abs(sound[0]), 0);
    // When the loop repeats, the first sample follows the last. This step has to be small beside
    // those that the wave takes anyway.
    EXPECT_LE(std::abs(sound[0] - sound[sound.size() - 2]), largestStep / 2);
}

TEST(Sound, ABarCanHaveTwoChords) {
    const std::vector<float> sound = Synthesize(
        {.length = 2, .loop = true, .chords = "A3 / A4", .bar = 2, .parts = {{.notes = "1", .length = 1, .hold = 1}}});
    // Measures half a second from the middle of each chord. The bar of 2 seconds is shared
    // equally, so A3 sounds in the first second and A4 in the second, and the note "1" follows the
    // chord.
    const auto crossings = [&](float second) {
        return CrossingsOfZero(std::span(sound).subspan(static_cast<size_t>(96'000 * second), 48'000));
    };
    EXPECT_NEAR(crossings(0.25f), 220, 2);
    EXPECT_NEAR(crossings(1.25f), 440, 2);
}
