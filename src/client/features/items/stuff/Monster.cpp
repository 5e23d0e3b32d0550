/*
 * Builds a monster item from two table rows: the item's own row gives a scale, and the manual row
 * that it points to gives the standard stats, description, quality and icon. The name comes from
 * the role that the manual row refers to. The constructor looks up both rows and computes the
 * stats once; the getters read through ManualDefine, so check IsConfigured before calling them.
 */
#include "client/features/items/stuff/Monster.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "config/records/CatchMonsterItemDefine.h"
#include "config/records/CatchMonsterManualDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Types.h"

#include <cmath>

namespace client {

STUFF_KIND(Monster, .Make = &MakeStuff<Monster>)

namespace {

// The product, rounded up, with the scale read as a decimal of 7 significant digits: 100 x 1.1f is 110, not 111.
int64_t ScaleUpAsDecimal(int64_t value, float scale) {
    // Written as !(scale > 0) so that NaN gives 0 too.
    if (value <= 0 || !(scale > 0)) return 0;
    int64_t divisor = 1;
    while (double{scale} * static_cast<double>(divisor) < 1e6 && divisor < 1'000'000'000'000) divisor *= 10;
    // For 1.1f the divisor ends at 1000000 and the digits are 1100000, which drops the float's
    // error. The cap keeps the cast to 64 bits in range.
    const double digits = std::min(std::round(double{scale} * static_cast<double>(divisor)), 1e18);
    // Adding divisor - 1 makes the integer division round up: 101 x 1.1 is 111.1 and gives 112.
    // The product of two 64-bit values needs 128 bits.
    const __int128 product = (__int128{value} * static_cast<int64_t>(digits) + divisor - 1) / divisor;
    return product > INT64_MAX ? INT64_MAX : static_cast<int64_t>(product);
}

} // namespace

int64_t CatchMonsterItemDefineExtension::GetPower(const config::CatchMonsterItemDefine* define) {
    if (!define) return 0;
    // Scales the product of the standard stats rather than multiplying ATK by HP, which are
    // rounded up separately. Stats of 3 and 5 with a scale of 2 give 30 here, but 5 x 8 = 40 from
    // the rounded ones.
    const auto manual = battle::ConfigData().GetCatchMonsterManualByID(define->CatchMonsterManualID);
    return manual ? ScaleUpAsDecimal(int64_t{manual->StandardAtk} * manual->StandardHP, define->PointScale) : 0;
}

Monster::Monster(int32_t id, int32_t num)
    : IconStuff(config::GoodsType::Monster, id, num), ItemDefine(battle::ConfigData().GetCatchMonsterItemByID(id)) {
    // The object still exists with its id and count, but ManualDefine stays null, so IsConfigured
    // is false and the controllers don't store it.
    if (!ItemDefine) {
        GAME_WARNING("CatchMonsterItem表查询失败，ID:{0}", id);
        return;
    }
    ManualDefine = battle::ConfigData().GetCatchMonsterManualByID(ItemDefine->CatchMonsterManualID);
    if (!ManualDefine) {
        GAME_WARNING("CatchMonsterManual表查询失败，ID:{0}", ItemDefine->CatchMonsterManualID);
        return;
    }
    // Attack and health each take the square root, so that their product grows by PointScale: a
    // scale of 4 doubles both.
    const float scale = std::sqrt(ItemDefine->PointScale);
    ATK = ClampItemCount(ScaleUpAsDecimal(ManualDefine->StandardAtk, scale));
    HP = ClampItemCount(ScaleUpAsDecimal(ManualDefine->StandardHP, scale));
    CatchPoint = ItemDefine->PointScale * static_cast<float>(ManualDefine->StandardTokenNum);
}

int32_t Monster::RoleID() const {
    return ManualDefine->RoleID;
}
Maybe<const config::RoleDefine> Monster::RoleCfg() const {
    return battle::ConfigData().GetRoleByID(RoleID());
}
std::string Monster::Name() const {
    return LocalizedStr(RoleCfg()->NameText);
}
std::string Monster::Describe() const {
    return LocalizedStr(ManualDefine->Desc);
}
config::Quality Monster::Quality() const {
    return ManualDefine->Quality;
}
std::string Monster::PreviewSourceName() const {
    return std::string(ManualDefine->Icon);
}

Ref<Monster> ToMonster(const protocol::Monster& monster) {
    return Make<Monster>(monster.Id, monster.Num);
}

} // namespace client
