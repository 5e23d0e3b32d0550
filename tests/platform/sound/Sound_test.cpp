/*
 * Checks playback position, loudness, the choice of listener and the output device by moving time
 * by hand and reading back what the mixer makes. Tone builds sine clips of a known height, and the
 * fixture's source plays them. Time moves in two ways: Step passes seconds to the application,
 * while Listen draws samples from the mixer, which uses up the clip as well. The expected numbers
 * follow from the length and height of the clips, so a change to Tone shifts the loudness tests
 * too.
 */
#include "base/EngineLog.h"
#include "platform/Application.h"
#include "platform/scene/SceneObject.h"
#include "platform/sound/AudioListener.h"
#include "platform/sound/AudioSource.h"
#include "platform/sound/Mixer.h"
#include "platform/time/TimeScale.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <numbers>
#include <thread>

using namespace platform;

namespace {

// The peak of 20000 is 20000 / 32768 = 0.61 of full scale, the loudness expected below. Half a
// second at the default rate gives 12000 samples in one channel.
Ref<AudioClip> Tone(float hertz, float seconds, int rate = 24000) {
    std::vector<int16_t> samples(static_cast<size_t>(seconds * static_cast<float>(rate)));
    for (size_t i = 0; i < samples.size(); i++)
        samples[i] =
            static_cast<int16_t>(20000 * std::sin(2 * std::numbers::pi * hertz * static_cast<double>(i) / rate));
    return base::Make<AudioClip>("Tone", samples, 1, rate);
}

struct SoundTest : testing::Test {
    // Returns the loudest sample of the next `seconds`.
    float Listen(float seconds) {
        // Two values for each step of the mixer's rate, one per channel.
        std::vector<float> samples(static_cast<size_t>(seconds * Mixer::Rate) * 2);
        const std::lock_guard lock(Mixer::Get().Lock());
        Mixer::Get().Mix(samples);
        float loudest = 0;
        for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }
    // Members are built in this order and destroyed in reverse, so the application exists before
    // the object and its source and outlives the references to them.
    Application application;
    SceneObject& object = SceneObject::Create("Bell");
    AudioSource& source = object.Add<AudioSource>();
};

TEST_F(SoundTest, PlaysInRealTimeWithoutADevice) {
    // Game time stands still from here on, yet the clip must run on.
    TimeScale::SetPaused("menu", true);
    source.Play(Tone(440, 0.5f));
    application.Step(0.4);
    EXPECT_TRUE(source.IsPlaying());
    source.Pause();
    // After 0.4 s the clip has 0.1 s left. The second spent in pause uses up none of it, and the
    // 0.2 s after UnPause run past the end.
    application.Step(1);
    source.UnPause();
    EXPECT_TRUE(source.IsPlaying());
    application.Step(0.2);
    EXPECT_FALSE(source.IsPlaying());

    source.SetLooping(true);
    source.SetPitch(2);
    source.Play();
    // Play without a clip repeats the last one. At pitch 2 a pass takes 0.25 s, so 10.1 s hold 40
    // full passes and part of another.
    application.Step(10.1);
    EXPECT_TRUE(source.IsPlaying());
    object.SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    source.Play(nullptr); // a missing clip is silent
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, TheLastEarsSwitchedOnListen) {
    EXPECT_FALSE(AudioListener::Current());
    auto& main = object.Add<AudioListener>();
    SceneObject& hero = SceneObject::Create("Hero");
    const auto& own = hero.Add<AudioListener>();
    EXPECT_EQ(AudioListener::Current().Get(), &own);
    // The newer listener goes, and the older one, still enabled, takes over again.
    hero.Destroy();
    EXPECT_EQ(AudioListener::Current().Get(), &main);
    main.SetEnabled(false);
    EXPECT_FALSE(AudioListener::Current());
}

TEST_F(SoundTest, IsAsLoudAsItIsSet) {
    source.Play(Tone(440, 0.5f));
    EXPECT_NEAR(Listen(0.1f), 0.61, 0.01);
    source.SetVolume(0.5f);
    EXPECT_NEAR(Listen(0.1f), 0.305, 0.01);
    // The first two calls used 0.2 s of the clip, so this one hears the remaining 0.3 s and then
    // silence. The next call finds nothing left.
    EXPECT_GT(Listen(0.5f), 0.1f);
    EXPECT_EQ(Listen(0.1f), 0);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, TheDeviceGetsNothingTooLoudAndNothingInTheBackground) {
    const auto render = [](float seconds) {
        std::vector<float> samples(static_cast<size_t>(seconds * Mixer::Rate) * 2);
        Mixer::Get().Render(samples);
        return *std::ranges::max_element(samples);
    };
    source.Play(Tone(440, 9));
    EXPECT_NEAR(render(0.1f), 0.61, 0.01);
    // Four tones of 0.61 would add up to 2.44. The first is 0.1 s ahead, which is 44 whole periods
    // of 440 Hz, so the peaks fall together and the output has to be held at 1.
    for (int i = 0; i < 3; i++) SceneObject::Create("Echo").Add<AudioSource>().Play(Tone(440, 9));
    EXPECT_GT(render(0.1f), 0.9f);
    EXPECT_LE(render(0.1f), 1);
    application.SetPaused(true);
    application.Step(0.1);
    render(0.1f); // fades
    EXPECT_EQ(render(0.1f), 0);
    application.SetPaused(false);
    application.Step(0.1);
    EXPECT_GT(render(0.2f), 0.9f);
    EXPECT_TRUE(source.IsPlaying());
}

TEST_F(SoundTest, AShortClipJoinsALongOneInStep) {
    source.Play(Tone(440, 9));
    application.Step(5.3);
    auto& drums = object.Add<AudioSource>();
    drums.SetLooping(true);
    drums.SetClip(Tone(100, 2, 8000));
    drums.PlayInStepWith(source);
    // 5.3 s into the long clip is 1.3 s into the third pass of a 2 s loop. One second later it is
    // 6.3 - 3 * 2 = 0.3 s. The clips differ in sample rate, so the step is kept in seconds, not in
    // samples.
    EXPECT_NEAR(drums.Position(), 1.3, 1e-3);
    application.Step(1);
    EXPECT_NEAR(drums.Position(), 0.3, 1e-3);
    source.SetPosition(1);
    EXPECT_NEAR(source.Position(), 1, 1e-3);
}

TEST(SoundDevice, ThatComesLaterIsFound) {
    base::EngineLog::SetQuiet(true);
    setenv("SDL_AUDIODRIVER", "missing", 1);
    {
        Application application({.hasSound = true});
        application.Step(1);
        EXPECT_FALSE(Mixer::Get().HasDevice());
        setenv("SDL_AUDIODRIVER", "dummy", 1); // before another thread reads it
        // It is opened on another thread.
        for (int i = 0; i < 2000 && !Mixer::Get().HasDevice(); i++) {
            // A round passes a whole second to the application but waits just 5 ms, which leaves
            // the other thread about 10 s of real time at the most.
            application.Step(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        EXPECT_TRUE(Mixer::Get().HasDevice());
    }
    unsetenv("SDL_AUDIODRIVER");
    base::EngineLog::SetQuiet(false);
}

TEST_F(SoundTest, TheSpectrumPeaksAtTheTone) {
    source.Play(Tone(3000, 1));
    std::vector<float> spectrum(256);
    source.GetSpectrumData(spectrum);
    const auto peak = std::max_element(spectrum.begin(), spectrum.end()) - spectrum.begin();
    // A step covers 12000 / 256 = 46.875 Hz, and 3000 / 46.875 = 64.
    EXPECT_EQ(peak, 64); // of 256 steps up to 12,000
}

TEST(AudioClip, ReadsWavFilesAndRefusesRubbish) {
    // The length is given because the text holds zero bytes, at which a plain C string would end.
    const std::string samples("\x00\x00\xFF\x7F\x00\x80\x00\x00", 8);
    // Writes the lowest byte first, as WAV files need it: number(16, 2) gives a byte of 16 and
    // then a zero.
    const auto number = [](uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; i++) text += static_cast<char>(value >> (i * 8));
        return text;
    };
    const std::string wav = "RIFF" + number(36 + 8, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
                            number(8000, 4) + number(16000, 4) + number(2, 2) + number(16, 2) + "data" + number(8, 4) +
                            samples;
    const auto clip = AudioClip::Decode(wav, "Test");
    ASSERT_TRUE(clip);
    // 8 bytes at 2 bytes a frame make 4 frames, and 4 / 8000 = 0.0005 s.
    EXPECT_EQ(clip->Frames(), 4u);
    EXPECT_NEAR(clip->Sample(1, 0), 1, 1e-3);
    EXPECT_NEAR(clip->Seconds(), 0.0005, 1e-6);
    base::EngineLog::SetQuiet(true);
    EXPECT_FALSE(AudioClip::Decode("rubbish", "Test"));
    // 30 bytes end in the middle of the format chunk.
    EXPECT_FALSE(AudioClip::Decode(wav.substr(0, 30), "Test"));
    base::EngineLog::SetQuiet(false);
}

} // namespace
