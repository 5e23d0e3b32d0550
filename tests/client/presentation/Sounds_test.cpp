// The sample world's sounds.
#include "client/features/shop/firstcharge/views/PlayVideoView.h"
#include "client/services/AudioManager.h"
#include "client/services/Prefs.h"
#include "client/support/GameTest.h"
#include "config/DataTableManager.h"
#include "config/records/BeatLineDefine.h"
#include "platform/files/Folders.h"
#include "platform/sound/Mixer.h"
#include "platform/ui/Button.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Root.h"

namespace client {
namespace {

using SoundsTest = BeginnerTest;

// Gives the root mean square of the first channel between two times in seconds. The span must
// contain at least one frame, or the division is by zero. At 44100 frames per second, 0.04 seconds
// are 1764 frames.
float Loudness(const AudioClip& clip, double from, double to) {
    const auto first = static_cast<size_t>(from * clip.Rate());
    const auto end = static_cast<size_t>(to * clip.Rate());
    float sum = 0;
    for (size_t frame = first; frame < end; frame++) sum += clip.Sample(frame, 0) * clip.Sample(frame, 0);
    return std::sqrt(sum / static_cast<float>(end - first));
}

TEST_F(SoundsTest, EveryClipIsAudibleButSoftAndDoesNotCrackWhereItEnds) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folders::Packaged().Root() / "Res/Sounds")) {
        if (!file.is_regular_file()) continue;
        SCOPED_TRACE(file.path());
        const Ref<AudioClip> clip = AudioManager::Instance().GetClip(file.path().stem());
        ASSERT_TRUE(clip);
        // The last millisecond is left out so that rounding can't lead past the final frame.
        const float loudness = Loudness(*clip, 0, clip->Seconds() - 0.001);
        EXPECT_GT(loudness, 0.005f);
        EXPECT_LT(loudness, 0.15f);
        // A clip that repeats goes from its last sample straight to its first. A larger step
        // between the two would be heard as a crack.
        EXPECT_NEAR(clip->Sample(clip->Frames() - 1, 0), clip->Sample(0, 0), 0.02f);
    }
}

TEST_F(SoundsTest, TheConcertHasANoteOnEachBeatOfItsTable) {
    const Ref<AudioClip> clip = AudioManager::Instance().GetClip("BGM_Lullaby");
    const auto tables = config::DataTableManager::Instance().ConfigData();
    for (const config::BeatLineDefine& line : tables->BeatLine) {
        // Dropping two characters turns "0:2.750" into 2.75. This suits times within the first
        // minute only, as the minutes are not added.
        const double time = std::stod(std::string(std::string_view(line.BeatTime).substr(2))); // "0:2.750"
        // For a beat at 2.75, the sound from 2.75 to 2.79 must be over three times as loud as from
        // 2.71 to 2.75. A beat before 0.04 would need frames from before the clip's start.
        EXPECT_GT(Loudness(*clip, time, time + 0.04), 3 * Loudness(*clip, time - 0.04, time)) << time;
    }
}

TEST_F(SoundsTest, WhatAnswersATapClicksUnlessItHasASoundOfItsOwn) {
    const struct {
        Ref<ui::Component> element;
        std::string name, data, sound;
        bool hasHandler = false;
    } cases[] = {{Make<ui::Button>(), "BtnBuy", "", "Click"},
                 {Make<ui::Button>(), "ButtonClose", "", "Close"},
                 {Make<ui::Button>(), "BtnSilent", "sfx=0", ""},
                 {Make<ui::Component>(), "Slot", "", "Click", true},
                 {Make<ui::Component>(), "BlackBackground", "", "Close", true},
                 {Make<ui::Component>(), "Panel", "", ""}};
    for (const auto& [element, name, data, sound, hasHandler] : cases) {
        element->SetName(name);
        element->SetCustomData(data);
        // The two plain components with a handler sound like buttons, while the panel without one
        // stays silent: a handler makes an element answer a tap.
        if (hasHandler) element->OnClick().Set([] {});
        ui::Root::Inst().AddChild(element);
        game.Run(0.5); // a quick repeat would be left out
        SoundChannel& channel = AudioManager::Instance().GetChannel();
        channel.Stop(); // it is the next to be used
        element->RaiseUpwards(ui::EventType::Click);
        // A channel that isn't playing counts as an empty name, which is what the rows without a
        // sound expect.
        EXPECT_EQ(channel.IsPlaying() ? channel.ClipName() : "", sound) << name;
    }

    game.Run(0.5);
    SoundChannel& channel = AudioManager::Instance().GetChannel();
    channel.Stop();
    game.Find("EntryKnapsack")->RaiseUpwards(ui::EventType::Click);
    EXPECT_EQ(channel.ClipName(), "Click") << "a button in a loader";
    EXPECT_TRUE(channel.IsPlaying());
}

// The loudest sample of the next half second.
float Heard() {
    // Rate samples last only half a second because two channels share the buffer.
    std::vector<float> samples(Mixer::Rate);
    // Nobody else may mix while the samples are taken.
    const std::lock_guard lock(Mixer::Get().Lock());
    Mixer::Get().Mix(samples);
    return *std::ranges::max_element(samples);
}

TEST_F(SoundsTest, AVideoIsSilentInAMutedGame) {
    Prefs::Set(&GameSetting::MusicMute, true);
    PlayVideoView::Show("skill_stone", {});
    game.Run(2);
    EXPECT_EQ(Heard(), 0);
    Prefs::Set(&GameSetting::MusicMute, false);
    game.Run(0.1);
    // The hall's tune is still silent although the game is no longer muted, so what is heard next
    // comes from the video alone.
    EXPECT_EQ(AudioManager::Instance().CurBgChannel().Volume(), 0) << "the hall's tune rests meanwhile";
    EXPECT_GT(Heard(), 0.05f);
    game.Tap("PlayVideoView/BtnClose");
    EXPECT_GT(AudioManager::Instance().CurBgChannel().Volume(), 0);
}

} // namespace
} // namespace client
