// A monster caught in the catch-monster activity.
#pragma once

#include "base/math/FP.h"
#include "client/features/items/stuff/IconStuff.h"

namespace config {
struct CatchMonsterItemDefine;
struct CatchMonsterManualDefine;
struct RoleDefine;
} // namespace config
namespace protocol {
struct Monster;
}

namespace client {

namespace CatchMonsterItemDefineExtension {
// About attack times health. 0 without a row.
int64_t GetPower(const config::CatchMonsterItemDefine* define);
} // namespace CatchMonsterItemDefineExtension

// The stats are fixed at construction and describe a single monster; Num doesn't enter them.
class Monster final : public IconStuff {
public:
    explicit Monster(int32_t id, int32_t num = 0);

    // Null if the id has no row. ManualDefine is then null as well, since its id is read from this
    // row.
    Maybe<const config::CatchMonsterItemDefine> ItemDefine;
    Maybe<const config::CatchMonsterManualDefine> ManualDefine;
    // The manual's standard attack, times the square root of the item's scale and rounded up.
    // Stays 0, like HP, if either row is missing.
    int32_t ATK = 0;
    int32_t HP = 0;
    // The item's full scale times the manual's standard token number, without rounding up.
    FP CatchPoint;

    int32_t RoleID() const;
    Maybe<const config::RoleDefine> RoleCfg() const;
    int64_t Power() const { return CatchMonsterItemDefineExtension::GetPower(ItemDefine); }

    std::string Name() const override;
    std::string Describe() const override;
    config::Quality Quality() const override;
    std::string PreviewSourceName() const override;
    // One test covers both rows, because the manual row is looked up only after the item row was
    // found.
    bool IsConfigured() const override { return ManualDefine != nullptr; }
};

Ref<Monster> ToMonster(const protocol::Monster& monster);

} // namespace client
