// What a reward cell shows of an item, whatever its kind. Made by GeneralStuffShow::GenerateRewardComHelper.
#pragma once

#include "client/features/items/stuff/StuffData.h"

#include <optional>
#include <string>

namespace client {

class RewardComHelper {
public:
    RewardComHelper(StuffData& stuff, bool isReceived, bool needAbbr)
        : stuff_(&stuff), isReceived_(isReceived), needAbbr_(needAbbr) {}

    StuffData& Stuff() const { return *stuff_; }
    bool IsReceived() const { return isReceived_; }
    bool IsLocked() const;
    // 0 if no hero wears it.
    int32_t OwnerHeroID() const;

    bool ShowNum() const;
    std::string DisplayNum() const;
    bool ShowQualityStar() const { return stuff_->Type == config::GoodsType::Equip; }
    // Of weapons, stones and retinues.
    std::optional<int32_t> AscendLv() const;

    client::PreviewType PreviewType() const { return stuff_->PreviewType(); }
    std::string Icon() const;
    std::string Model() const { return stuff_->PreviewSourceName(); }

    // Opens the item's pop-up.
    void ClickCallback() const;

private:
    base::Ref<StuffData> stuff_;
    bool isReceived_;
    bool needAbbr_;
};

} // namespace client
