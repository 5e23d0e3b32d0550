// A hero's skin as an item. The player owns it if its count is above 0.
#pragma once

#include "client/features/items/stuff/IconStuff.h"
#include "config/List.h"

namespace config {
struct HeroSkinDefine;
}

namespace client {

class HeroSkin final : public IconStuff {
public:
    explicit HeroSkin(int32_t id) : IconStuff(config::GoodsType::HeroSkin, id) {}

    Maybe<const config::HeroSkinDefine> Define() const;
    bool IsNull() const { return !Define(); }
    bool IsOwned() const { return Num > 0; }
    config::List<int32_t> Affixes() const;
    bool IsNew() const { return IsOwned() && isNew_; }
    // Clearing the mark tells the server and the hero views.
    void SetNew(bool isNew);

    std::string Name() const override;
    std::string Describe() const override;
    std::string DetailDescribe() const override;
    config::Quality Quality() const override;
    // The name of the icon, not its address.
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override { return Name(); }
    std::vector<config::UIJumpWnd> UIJumpWnds() const override;
    bool IsConfigured() const override { return !IsNull(); }

private:
    bool isNew_ = false;
};

} // namespace client
