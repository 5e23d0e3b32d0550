// An amount of an upgrade material.
#pragma once

#include "client/features/items/stuff/IconStuff.h"
#include "config/enums/BagType.h"

namespace config {
struct FodderDefine;
}

namespace client {

// Serves both as a loose amount, such as a reward, and as the entry in the player's stock, where
// Num is the count held.
class Fodder final : public IconStuff {
public:
    // The default of 0 is what FodderModel relies on for a material that the player doesn't own
    // yet.
    explicit Fodder(int32_t id, int32_t num = 0);

    // Experience given by one unit.
    int32_t Exp() const;
    config::BagType BagType() const;

    std::string Name() const override;
    std::string Describe() const override;
    std::string DetailDescribe() const override;
    config::Quality Quality() const override;
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override;
    bool NumToAbbr() const override;
    std::vector<config::UIJumpWnd> UIJumpWnds() const override;
    bool ShowS() const override;
    bool IsConfigured() const override { return fodderDefine_ != nullptr; }

private:
    // Null for an id without a table row; set once by the constructor.
    Maybe<const config::FodderDefine> fodderDefine_;
};

} // namespace client
