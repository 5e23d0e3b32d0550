// The client's queries about buffs.
#pragma once

#include "battle/Names.h"

#include <cstdint>
#include <vector>

namespace battle {

class SkillFacade {
public:
    int32_t GetSameBuffCount(int32_t chrID, int32_t buffDataID) const;
    // Appends to the list.
    void GetBuffList(ICreatureInfo* creature, std::vector<IBuffInfo*>& buffList) const;
};

} // namespace battle
