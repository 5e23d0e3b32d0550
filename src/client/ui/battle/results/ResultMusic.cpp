/*
 * Play hands AudioManager the configured piece for the outcome, with the rest piece to follow;
 * IsPlaying compares the clip on the background channel with all three names, so it needn't know
 * how the run ended.
 */
#include "client/ui/battle/results/ResultMusic.h"

#include "client/services/AudioManager.h"
#include "config/Global.h"
#include "config/records/SoundDefine.h"

namespace client {

namespace {

constexpr std::string_view RestMusic = "BGM_Rest";

} // namespace

void ResultMusic::Play(bool isVictory) {
    const auto sounds = config::Global::Sound();
    AudioManager::Instance().PlayBgMusic(isVictory ? sounds->VictoryMusic : sounds->FailMusic, false, RestMusic);
}

bool ResultMusic::IsPlaying() {
    const auto sounds = config::Global::Sound();
    const SoundChannel& music = AudioManager::Instance().CurBgChannel();
    const std::string name = music.ClipName();
    return music.IsPlaying() && (name == RestMusic || name == sounds->VictoryMusic || name == sounds->FailMusic);
}

} // namespace client
