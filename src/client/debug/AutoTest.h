// Entry points for testers: the QA assistant's page, and what an automated test driver asks the running client. The
// console commands in AutoTest.cpp lead here.
#pragma once

#include "base/Object.h"
#include "base/Subscription.h"
#include "client/Names.h"
#include "framework/common/UpdateRunner.h"

#include <cstdint>
#include <map>
#include <string>

namespace client {

namespace QAUtility {

int64_t PlayerID();
// In the browser. `local`: the assistant of the development servers, with the player's id. The other one's address is
// PlayModeSettings::QAAssistantUrl.
void OpenQAAssistant(bool local);
void CopyPlayerData(); // no longer supported, and says so

} // namespace QAUtility

// Fixed replies. Those that end in Dic are maps with the key "Debug".
namespace AutoTestLogger {

using Reply = std::map<std::string, std::string>;

std::string LogStr();
std::string LogNeedParamStr();
std::string LogOutBattleStr();
Reply LogDic();
Reply LogNeedParamDic();
Reply LogOutBattleDic();

} // namespace AutoTestLogger

// Counts the frames of each second, from its construction to Stop. Create it with Make.
class AutoTestProfile final : public Object, public IUpdatable {
public:
    AutoTestProfile();

    void Stop();
    int32_t GetMaxFps() const; // 0 before the first second has passed
    int32_t GetMinFps() const; // the largest number before that
    int32_t GetAvergeFps() const;

    void Update() override { fps_++; }
    void Count();

private:
    std::map<int32_t, int32_t> fpsDic_; // seconds by their number of frames
    int32_t fps_ = 0;
    Subscription tick_;
};

} // namespace client
