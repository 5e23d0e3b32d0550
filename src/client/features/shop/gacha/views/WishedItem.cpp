#include "client/features/shop/gacha/views/WishedItem.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/ModelPopups.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/WeaponAscendDefine.h"

#include <algorithm>

namespace client {

namespace {

// 0 without a step of that quality.
template <class Rows>
int32_t FirstRareStep(const Rows& steps) {
    for (const auto& step : steps)
        if (step.Quality == config::Quality::Rare) return step.ID;
    return 0;
}

Ref<StuffData> MakeStone(int32_t stoneID) {
    const int32_t step = FirstRareStep(battle::ConfigData().SkillStoneAscend);
    for (const config::SkillStoneBaseDefine& row : battle::ConfigData().SkillStoneBase)
        if (row.SkillStoneID == stoneID && row.AscendID == step)
            return StuffFactory::Generate(config::GoodsType::SkillStone, row.ID, 0);
    return Make<SkillStone>(-1, stoneID, step, 1, false, std::vector<SkillStoneAffix>(), 0);
}

} // namespace

void ShowWishedItem(config::GoodsType type, int32_t id) {
    if (type == config::GoodsType::SkillStone) return GeneralSkillStonePopupView::Show(MakeStone(id).Get());
    const int32_t rank = FirstRareStep(battle::ConfigData().WeaponAscend);
    GeneralWeaponPopupView::Show(WeaponPopupType::Instance, *Make<Weapon>(id, -1, 1, rank, 0, false, false));
}

} // namespace client
