// A level-up of the account that the player hasn't seen yet. It can't be restarted or applied without its show.
#pragma once

#include "base/Exceptions.h"
#include "client/services/shows/BaseShowSys.h"

namespace client {

class CharacterLevelUpgradeShow final : public BaseShowSys<int32_t> {
public:
    int32_t TargetLv = 0;

    void Restart() override { throw base::NotSupportedException("CharacterLevelUpgradeShow.Restart"); }
    void ApplyData() override { throw base::NotSupportedException("CharacterLevelUpgradeShow.ApplyData"); }
};

} // namespace client
