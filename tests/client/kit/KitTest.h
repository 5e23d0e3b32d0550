// A logged-in, well-advanced player who reads English, and short ways to put the kit's components on the screen.
#pragma once

#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/support/GameTest.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

namespace client {

// Gives the kit's tests a logged-in game in English and short helpers for items and components.
// Items come from StuffFactory and go to the player through SettlementController, while Owned
// reads the amount back from TokenController, so a test can compare what a component shows with
// what is held. Place puts a new component on the root.
struct KitTest : GameTest {
    using GoodsType = config::GoodsType;
    using Token = config::Token;

    explicit KitTest(TestAccount account = TestAccount::Advanced) : GameTest(account, {.isEnglish = true}) {}

    template <class T>
    static Ref<T> Place() {
        const Ref<T> made = ui::Package::Create<T>();
        ui::Root::Inst().AddChild(made);
        return made;
    }
    static Ref<StuffData> Item(GoodsType type, int32_t id, int32_t num) {
        return StuffFactory::Generate(type, id, num);
    }
    static Ref<StuffData> Item(Token token, int32_t num) {
        return Item(GoodsType::Token, static_cast<int32_t>(token), num);
    }
    static int32_t Owned(Token token) { return TokenController::Instance().GetToken(token); }
    // On the client only.
    static void Grant(const StuffData::Stuffs& items) {
        // The reason matters: during a run, gains given as Quest wait as pending, while those
        // given as ShopGain don't.
        SettlementController::Instance().AddStuffs(items, config::ItemChangeReason::Quest);
    }
};

} // namespace client
