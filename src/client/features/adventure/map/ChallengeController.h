// Which modes of the challenge page are open. An open mode stays open until the next login.
#pragma once

#include "client/Names.h"
#include "client/features/adventure/map/ChallengeType.h"
#include "framework/mvc/BaseController.h"

#include <map>

namespace client {

class ChallengeModel final : public BaseModel {
public:
    std::map<ChallengeType, bool> ChallengeStateDic;

    void Reset() override { ChallengeStateDic.clear(); }
};

class ChallengeController final : public BaseController<ChallengeController> {
public:
    // Takes the state at login, without shows or events.
    void Init();
    // Opens the modes whose conditions now hold, and queues their unlock show.
    void Refresh();
    bool GetChallengeState(ChallengeType challengeType) const;

private:
    void OnModuleInitialize() override;
    void TryUnlockChallenge(ChallengeType type);

    Ref<ChallengeModel> model_ = Make<ChallengeModel>();
};

} // namespace client
