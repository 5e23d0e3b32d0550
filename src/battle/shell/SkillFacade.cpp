#include "battle/shell/SkillFacade.h"

#include "base/NotBuilt.h"

namespace battle {

int32_t SkillFacade::GetSameBuffCount(int32_t, int32_t) const {
    return NotBuilt("BuffSubSystem.GetSameBuffCount");
}

void SkillFacade::GetBuffList(ICreatureInfo*, std::vector<IBuffInfo*>&) const {
    NotBuilt("BuffSubSystem.GetBuffList");
}

} // namespace battle
