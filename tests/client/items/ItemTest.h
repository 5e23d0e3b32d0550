// Helpers of the item tests.
#pragma once

#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/support/GameTest.h"
#include "framework/event/EventDispatcher.h"

namespace client {

using config::GoodsType;
using config::ItemChangeReason;
using config::Token;

// "Token 2 x10, Weapon 1 x1"
inline std::string Listed(const StuffData::Stuffs& stuffs) {
    // Keeps the order of the list, so comparing the text also checks the order.
    std::string text;
    for (const Ref<StuffData>& stuff : stuffs)
        text += Format("{0}{1} {2} x{3}", text.empty() ? "" : ", ", stuff->Type, stuff->ID, stuff->Num);
    return text;
}

// Can return null, as for a Relic, so check the result where the item may not exist.
inline Ref<StuffData> Item(GoodsType type, int32_t id, int32_t num = 1) {
    return StuffFactory::Generate(type, id, num);
}
inline int32_t Held(Token token) {
    return TokenController::Instance().GetToken(token);
}
inline int32_t HeldFodder(int32_t id) {
    return FodderController::Instance().GetCount(id);
}

// Base for tests of requests that spend or change owned gear.
struct GearTest : AdvancedTest {
    // Sends the request twice: the server refuses the first, which must change nothing.
    void RefuseThenAccept(std::string_view message, const std::function<void()>& request) {
        // Arms a single refusal, which the first pass uses up. The request must therefore send
        // this message once per call and still be valid after a refusal, with its materials
        // unspent.
        game.RefuseNext(message);
        for (const char* outcome : {"refused", "accepted"}) {
            request();
            game.Settle();
            EXPECT_EQ(game.HoldingsDifferences(), "") << message << ' ' << outcome;
        }
    }
};

} // namespace client
