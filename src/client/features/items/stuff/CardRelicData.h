// A relic card.
#pragma once

#include "client/features/items/stuff/IconStuff.h"

namespace config {
struct CardRelicDefine;
}

namespace client {

// The unlocked and viewed flags come from the caller and can be changed later, while the row is
// fixed for the object's life.
class CardRelicData final : public IconStuff {
public:
    explicit CardRelicData(int32_t id, bool isUnlocked = false, bool isViewed = false);

    bool IsUnlocked;
    bool IsViewed;
    // Null if the table has no row for the id, which IsConfigured reports.
    const Maybe<const config::CardRelicDefine> Config;

    std::string Name() const override;
    std::string Describe() const override;
    // A fixed value that needs no row, unlike the texts and the icon.
    config::Quality Quality() const override { return config::Quality::Poor; }
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override;
    bool IsConfigured() const override { return Config != nullptr; }
};

} // namespace client
