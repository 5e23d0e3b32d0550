// The results of runs without save points, such as races and hunts, from their end until the server has settled them.
// Nothing else could bring them back if the program ends, or the server refuses them. They are kept in encrypted files,
// and sent with the next login, before the player's data are fetched.
#pragma once

#include "base/Task.h"
#include "client/Names.h"
#include "client/run/RunOptions.h"
#include "protocol/Request.h"

#include <string>

namespace config {
enum class PlayMode : int32_t;
}

namespace client::UnsettledResults {

// What is sent at the end of a run: its reports, and the request that stops it.
struct Result {
    protocol::RaiseFightEventC2S Reports;
    protocol::StopFightC2S Stop;
};

protocol::StopFightC2S MakeStopFightRequest(QuitReason reason);
// Keeps the result of the current run, unless it has save points. Call when it is decided, and again when the server
// has its reports: a second report would count again.
void KeepCurrent(QuitReason reason, bool isReported = false);
// The key is that of the fight, which only the server can tell again.
void Keep(const Result& result, const std::string& key);
void Forget(int32_t levelID, config::PlayMode playMode);
// A new run of this level would replace the one that the server knows.
bool IsWaiting(int32_t levelID, config::PlayMode playMode);

// Results that the server refuses for a week are given up.
Task<> SendAll();
// Shows what was settled without the client, after claiming the levels' quests, and sends the score of a points race.
Task<> ShowRewards();

} // namespace client::UnsettledResults
