// Fills the page of a festival's shops: a tab for each label, and the commodities of the selected one.
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/daily/activities/views/ModuleWnd.h"
#include "client/features/shop/festivalshop/FestivalShopController.h"
#include "client/features/shop/festivalshop/FestivalShopEvents.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ShopDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Button.h"

#include <algorithm>

namespace client {

using UiToolkitExtension::RefreshValue;

// Groups the module's commodities by their shop's label and shows one group at a time. Fill
// rebuilds the labels from the shops on each call, so only the selected id outlives a refresh; a
// click on a tab stores its id and calls Refresh.
class GeneralFestivalShopActivityWndHelper final : public ActivityWndHelperOf<ActivityModuleFestivalShop> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;

private:
    struct Label {
        int32_t ID = 0;
        std::string Name; // of its first shop
        std::vector<Ref<Commodity>> Commodities;
    };

    void Fill() override {
        const std::vector<Label> labels = Labels();
        auto selected = std::ranges::find(labels, selectedLabel_, &Label::ID);
        // The stored id may match no label, for example the initial 0 or a label whose shops are
        // gone. Then the first one is shown and the stored id stays as it is.
        if (selected == labels.end()) selected = labels.begin();
        // Without any shop, selected is the end iterator and must not be dereferenced. fillTab may
        // do so, because a tab exists only for an existing label.
        const std::vector<Ref<Commodity>> shown =
            selected == labels.end() ? std::vector<Ref<Commodity>>() : selected->Commodities;
        const auto fillTab = [&](ui::Component& tab, const Label& label) {
            const auto hasGift = [](const Ref<Commodity>& commodity) {
                return FestivalShopController::HasGift(*commodity);
            };
            FillChildren(tab, {{"TxtName", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, label.Name); }}});
            TrySelectPage(tab, "CtrlSelect", label.ID == selected->ID);
            TrySelectPage(tab, "CtrlRedPoint", std::ranges::any_of(label.Commodities, hasGift));
            // The id is copied into the handler because labels is local to this call. The exchange
            // returns the previous id, so a second click on the same tab refreshes nothing.
            tab.OnClick().Set(Bind(this, [this, id = label.ID] {
                if (std::exchange(selectedLabel_, id) != id) Refresh();
            }));
        };
        FillModuleWnd(Com(), {.Module = Data()}, Filled(),
                      {{"ListLabel", [&](ui::List& list) { FillList<ui::Component>(&list, labels, fillTab); }},
                       {"ListShop", [&](ui::List& list) {
                            FillList<ui::Component>(&list, shown, [this](ui::Component& row, const auto& commodity) {
                                FillCommodity(row, commodity);
                            });
                        }}});
    }

    // By rising label.
    std::vector<Label> Labels() const {
        std::vector<Label> labels;
        for (const Ref<ShopData>& shop : Data().Shops()) {
            const int32_t id = shop->ShopDefine.Label;
            // Shops with the same label share one tab. Inserting may move the vector's storage, so
            // label takes the iterator that insert returns. Shops labelled 2, 1, 2 give tabs 1 and
            // 2, and tab 2 bears the name of the first shop.
            auto label = std::ranges::find(labels, id, &Label::ID);
            if (label == labels.end()) label = labels.insert(label, {.ID = id, .Name = shop->ShopName()});
            // A label stays even if none of its commodities passes, so its tab then shows an empty
            // list.
            std::ranges::copy_if(shop->Commodities, std::back_inserter(label->Commodities), [](const auto& commodity) {
                return commodity->IsUnlock() && commodity->IsShowUnlocked();
            });
        }
        std::ranges::sort(labels, {}, &Label::ID);
        return labels;
    }

    void FillCommodity(ui::Component& row, const Ref<Commodity>& commodity) {
        const auto fillCount = [&](ui::TextField& text) {
            // A purchase limit of 0 hides the count. Stock below zero is shown as 0.
            text.SetVisible(commodity->CanPurchaseTimes() != 0);
            UiToolkitExtension::RefreshValues(
                &text, {{"cur", std::max(0, commodity->RemainingStock())}, {"max", commodity->CanPurchaseTimes()}});
        };
        const auto fillValue = [&](ui::Component& badge) {
            FillChildren(badge, {{"txtValue", [&](ui::TextField& text) {
                                      RefreshValue(&text, "value", static_cast<int32_t>(commodity->SuperValuable()));
                                  }}});
        };
        FillChildren(
            row, {{"ListSlot",
                   [&](ui::List& list) { ActivityRefreshHelper::FillRewards(list, commodity->GetDisplayStuffs()); }},
                  {"TxtName", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, commodity->Name()); }},
                  {"TxtNum", fillCount},
                  {"BtnPurchase", [&](ui::Button& button) { FillButton(button, commodity); }},
                  {"ComSuperValuable", fillValue}});
        TrySelectPage(row, "CtrlRedPoint", FestivalShopController::HasGift(*commodity));
        TrySelectPage(row, "CtrlShowSuperValuable", commodity->SuperValuable() <= 0);
    }

    void FillButton(ui::Button& button, const Ref<Commodity>& commodity) {
        enum CostPage { Money, Goods };
        ActivityRefreshHelper::RefreshAsBtnPurchase(button, commodity);
        TrySelectPage(button, "ctrlCostType", commodity->HasMoneyPrice() ? Money : Goods);
        // The countdown is only for a commodity that still has stock; once that is 0 the page
        // stays off.
        const bool isCoolingDown =
            commodity->IsAdIncentives(0) && commodity->RemainingStock() > 0 && commodity->InAdvertisingCD();
        TrySelectPage(button, "CtrlShowCD", isCoolingDown);
        const auto label = button.GetChild<ui::TextField>("TxtCD");
        if (!isCoolingDown || !label) return;
        // The command goes to the views that list RefreshActivity, FestivalShopView among them;
        // the event makes FestivalShopController recompute its red point.
        const auto onEnd = [] {
            SendViewCmd(UICMD::RefreshActivity);
            EventDispatcher::TriggerEvent(EventDef::AdCommodityArrivalRefreshTime);
        };
        // The cooldown value is the time left, so the end is now plus that value: at 1000 with 30
        // left it is 1030.
        Filled().Add(
            Countdown::Run(label, TimeUtility::GetGameTime() + commodity->AdIncentivesCDValue(), {.onEnd = onEnd}));
    }

    int32_t selectedLabel_ = 0;
};
ACTIVITY_WND_HELPER(GeneralFestivalShopActivityWndHelper)

} // namespace client
