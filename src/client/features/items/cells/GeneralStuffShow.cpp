/*
 * Turns an item into what a cell shows and what a tap does. Reward cells get a RewardComHelper and
 * draw themselves from it, while the cells of one kind are usually filled by the function in the
 * item's StuffLooks row. Nothing is kept here between calls. A type whose row lacks the needed
 * entry is logged, and a cell given a handled item without configuration gets the error look.
 */
#include "client/features/items/cells/GeneralStuffShow.h"

#include "base/Logger.h"
#include "client/features/items/cells/ItemCells.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/cells/StuffLooks.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/tokens/views/TokenCom.h"
#include "client/ui/common/FillList.h"

#include <algorithm>

namespace client {
namespace {

void ReportUnhandled(const StuffData& stuff) {
    GAME_ERROR("未处理类型: {0}", stuff.Type);
}

} // namespace

std::string GeneralStuffShow::GetRewardComponentURL() {
    return std::string(ui::General::UI_GeneralRewardCom::URL);
}

std::optional<RewardComHelper> GeneralStuffShow::GenerateRewardComHelper(StuffData* stuff, bool isReceived,
                                                                         bool needAbbr) {
    if (!stuff) return std::nullopt;
    // A row without a reward pop-up marks its type as one that reward cells can't show, as with
    // Relic. A null item gives an empty result too, but isn't logged here.
    if (StuffLooks::Of(stuff->Type).rewardPopup) return RewardComHelper(*stuff, isReceived, needAbbr);
    ReportUnhandled(*stuff);
    return std::nullopt;
}

void GeneralStuffShow::RefreshAsReward(ui::Element* cell, StuffData* stuff, RewardCellOptions options) {
    // Null and unhandled items still go on as an empty helper, so that the cell draws the error
    // look instead of keeping the reward it had before.
    auto helper = GenerateRewardComHelper(stuff, options.isReceived, options.needAbbr);
    if (auto* reward = dynamic_cast<ui::General::UI_GeneralRewardCom*>(cell))
        reward->RefreshView(std::move(helper), options.clickable);
    else if (auto* preview = dynamic_cast<ui::General::UI_ComPackRewardPreview*>(cell))
        preview->RefreshView(std::move(helper), options.clickable);
    else
        GAME_ERROR("{0} is no reward cell", cell ? cell->Name() : "null");
}

void GeneralStuffShow::FillRewards(ui::List* list, const Stuffs& stuffs, RewardCellOptions options) {
    FillList(list, stuffs, [&](ui::Element& cell, StuffData* stuff) { RefreshAsReward(&cell, stuff, options); },
             {.url = ui::General::UI_GeneralRewardCom::URL});
}

// Packages have reward cells of their own, named "ComReward" or made from a copy of the preview.
bool GeneralStuffShow::HasShownReward(const ui::EventContext& tap) {
    return std::ranges::any_of(tap.Path(), [](const Ref<ui::Element>& element) {
        // A reward cell that opens nothing has had its click handlers cleared, so a tap on it
        // still belongs to the row around it.
        if (!element->HasListener(ui::EventType::Click)) return false;
        const ui::Component* cell = element->AsComponent();
        return element->Name() == "ComReward" || dynamic_cast<const ui::General::UI_GeneralRewardCom*>(cell) ||
               (cell && cell->ClassName().starts_with("UI_ComPackRewardPreview"));
    });
}

std::string GeneralStuffShow::GetComponentURL(const StuffData& stuff) {
    const std::string_view url = StuffLooks::Of(stuff.Type).cellUrl;
    if (url.empty()) ReportUnhandled(stuff);
    return std::string(url);
}

void GeneralStuffShow::RefreshAsGeneral(ui::Element* cell, StuffData* stuff, ItemCellOptions options) {
    if (!cell || !stuff) return;
    const auto fill = StuffLooks::Of(stuff->Type).fillCell;
    // Tested before the configuration, so an unhandled type is only logged and the cell stays as
    // it is, even if the item is unknown too.
    if (!fill) return ReportUnhandled(*stuff);
    if (!stuff->IsConfigured()) return StuffLooks::ShowUnknown(*cell, stuff);
    fill(*cell, *stuff, options);
}

void GeneralStuffShow::RefreshAsGeneral(ui::Element* cell, StuffData* stuff, bool defaultClick, int32_t left,
                                        int32_t right, bool showEnoughState) {
    if (!cell || !stuff) return;
    // Here the configuration is tested first, so an unknown item gets the error look whatever its
    // type.
    if (!stuff->IsConfigured()) return StuffLooks::ShowUnknown(*cell, stuff);
    if (stuff->Type == config::GoodsType::Fodder)
        cell->As<ui::General::UI_FodderCom>()->RefreshAsGeneral(*stuff, defaultClick, left, right, showEnoughState);
    else if (stuff->Type == config::GoodsType::Token)
        cell->As<ui::General::UI_TokenCom>()->RefreshAsGeneral(stuff, defaultClick, left, right, showEnoughState);
    else
        ReportUnhandled(*stuff);
}

void GeneralStuffShow::GeneralClickCallBack(StuffData* stuff) {
    if (!stuff || !stuff->IsConfigured()) return;
    const StuffLooks& looks = StuffLooks::Of(stuff->Type);
    // The flag is separate from the pop-up because some types, such as Monster, open one from a
    // reward cell but not from here. A row that leaves the flag true must name a pop-up, since it
    // is called without a null check.
    if (!looks.hasGeneralPopup) return ReportUnhandled(*stuff);
    looks.rewardPopup(*stuff);
}

} // namespace client
