#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"
#include "client/support/GameTest.h"

namespace client {
namespace {

struct AutoEjectTest : BeginnerTest {
    struct Popup final : Object, IAutoEject {
        AutoEjectGroup Group() const override { return group; }
        int32_t Priority() const override { return priority; }
        std::string AutoEjectName() const override { return name; }
        bool OnlyEjectOnce() const override { return isOnce; }
        bool CheckValid(HallNavItem page) const override { return page == validPage; }
        void Eject(ShowEnd end) override {
            *opened += name + " ";
            AutoEjectManager::Instance().RecordAutoEjectTime(name);
            if (keepsEnd) kept = std::move(end);
        }

        std::string* opened = nullptr;
        std::string name;
        AutoEjectGroup group{};
        int32_t priority = 0;
        HallNavItem validPage = HallNavItem::Adventure;
        bool isOnce = false;
        bool keepsEnd = false; // otherwise it is dropped, as by a window that failed to open
        ShowEnd kept;
    };

    Ref<Popup> Queue(std::string name, AutoEjectGroup group = {}, int32_t priority = 0) {
        const auto popup = Make<Popup>();
        popup->opened = &opened;
        popup->name = std::move(name);
        popup->group = group;
        popup->priority = priority;
        AutoEjectManager::Instance().AddAutoEject(popup, true);
        return popup;
    }

    std::string TakeOpened() {
        game.Run(0.6);
        return std::exchange(opened, {});
    }

    std::string opened;
};

TEST_F(AutoEjectTest, OpenInOrderOneAtATime) {
    Queue("region", AutoEjectGroup::UnlockRegion);
    const Ref<Popup> twice = Queue("gift2", AutoEjectGroup::TriggerGift, 2);
    const Ref<Popup> held = Queue("gift1", AutoEjectGroup::TriggerGift, 1);
    held->keepsEnd = true;
    Queue("sign");
    Queue("pass");
    Queue("shop")->validPage = HallNavItem::Shop;
    AutoEjectManager::Instance().AddAutoEject(twice, true);
    EXPECT_EQ(TakeOpened(), "sign pass gift1 ");
    held->kept();
    EXPECT_EQ(TakeOpened(), "gift2 region ");
    game.Tap("BtnShopView");
    EXPECT_EQ(TakeOpened(), "shop ");
}

TEST_F(AutoEjectTest, WaitUntilTheHallIsUncovered) {
    EnergyPurchaseWnd::Show();
    Queue("sign");
    EXPECT_EQ(TakeOpened(), "");
    game.PressBack();
    EXPECT_EQ(TakeOpened(), "sign ");
}

TEST_F(AutoEjectTest, OpenOnceADayOrOnceEverAlsoAcrossLogins) {
    const auto queueBoth = [&] {
        Queue("daily");
        Queue("once")->isOnce = true;
        return TakeOpened();
    };
    EXPECT_EQ(queueBoth(), "daily once ");
    game.LogInAgain();
    game.ReturnToHall();
    EXPECT_EQ(queueBoth(), "");
    game.PassServerTime(24 * 3600);
    game.ReturnToHall();
    EXPECT_EQ(queueBoth(), "daily ");
}

} // namespace
} // namespace client
