// A hero as a reward or shop entry, made from the tables alone.
#pragma once

#include "client/features/items/stuff/IconStuff.h"

namespace config {
struct HeroDefine;
struct RoleDefine;
} // namespace config

namespace client {

class SkillStoneBase;
class WeaponBaseData;

class HeroPreviewData final : public IconStuff {
public:
    explicit HeroPreviewData(int32_t heroID);
    ~HeroPreviewData() override;

    // What the hero comes with; null without a row.
    Ref<WeaponBaseData> InitWeaponBaseData;
    Ref<SkillStoneBase> InitSpecialSkillStone;

    Maybe<const config::HeroDefine> HeroDefine() const;
    Maybe<const config::RoleDefine> HeroRoleDefine() const;

    std::string Name() const override;
    std::string Describe() const override;
    config::Quality Quality() const override { return config::Quality::Epic; }
    // The icon of the default skin.
    std::string PreviewSourceName() const override;
    bool IsConfigured() const override { return HeroDefine() && HeroRoleDefine(); }
};

} // namespace client
