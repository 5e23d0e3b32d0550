// Fills the elements that every offer has, in windows, cards and cells alike: name, contents, price, limit, discount
// and the time left.
//
//   OfferCard card_;
//   card_.Show(commodity, {.name = main_->m_TxtName, .contents = main_->m_ListStuff, .prices = {main_->m_BtnBuy},
//                          .hasTime = main_->m_CtrlShowCD, .time = {main_->m_TxtCD, "CD"}});
//
// Left out, an element isn't touched. The countdown runs until the next Show or Clear.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"

#include <string_view>
#include <vector>

namespace platform::ui {
class Component;
class Controller;
class List;
class TextField;
} // namespace platform::ui

namespace client {

class Commodity;

struct OfferParts {
    struct Text {
        ui::TextField* field = nullptr;
        std::string_view variable = {}; // empty: the value replaces the whole text
    };

    Text name = {};
    ui::TextField* desc = nullptr;
    ui::List* contents = nullptr; // reward cells
    // One for each price: a General/ButtonPurchase, or a button with CtrlCostType, LoaderToken, TxtNum and TxtMoney.
    std::vector<ui::Component*> prices = {};
    ui::Controller* isSoldOut = nullptr; // page 1: bought up
    ui::Controller* hasLimit = nullptr;
    ui::TextField* limit = nullptr; // {cur}/{max}
    ui::Controller* hasValue = nullptr;
    Text value = {}; // "300 %"
    ui::Controller* hasTime = nullptr;
    Text time = {};
};

class OfferCard {
public:
    void Show(const Commodity& commodity, const OfferParts& parts);
    void Clear() { countdown_.Cancel(); }

    // Everything that one purchase gives, as the tables list it. The contents of several packs are added up.
    static StuffData::Stuffs ContentsOf(const Commodity& commodity);
    // The same for the offer of a hero, which comes first.
    static StuffData::Stuffs HeroContentsOf(const Commodity& commodity);
    static void ShowPrice(ui::Component& button, const Commodity& commodity, int32_t costIdx);

private:
    void ShowTime(const Commodity& commodity, const OfferParts& parts);

    Subscription countdown_;
};

} // namespace client
