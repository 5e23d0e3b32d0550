// The jingle of a victory or a fall. It begins with the last moment of the run, and leads over into the quiet piece of
// the settlement.
#pragma once

namespace client::ResultMusic {

void Play(bool isVictory);
// Either of the two pieces.
bool IsPlaying();

} // namespace client::ResultMusic
