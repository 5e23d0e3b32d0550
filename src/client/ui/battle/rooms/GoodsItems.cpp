/*
 * Draws a relic for sale and a weapon to improve, with prices and button states that follow from
 * the player's silver and dice. A relic's widgets sit in a card inside m_loader, a weapon's belong
 * to the item itself. Taps on a relic's buttons go to the callbacks that the caller passes in. The
 * balances are read at each refresh, so an item must be refreshed again after the player's silver
 * or dice change.
 */
#include "client/ui/battle/rooms/GoodsItems.h"

#include "base/EngineLog.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RelicProto.h"
#include "battle/rundata/SkillProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/ui/battle/SkillLook.h"
#include "client/ui/battle/rooms/RelicCells.h"
#include "client/ui/battle/rooms/RoomPrices.h"
#include "client/ui/battle/rooms/RunCurrencies.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleRoom {

COMPONENT(UI_GoodsItem)
COMPONENT(UI_GoodsItem_skill)

void RefreshRelicDice(UI_GoodsItem_relic& card, int32_t diceNeed, bool canReGenRelic) {
    const int32_t dice = client::RunTokens(config::Token::Dice);
    // Having dice and having enough are separate: 2 dice for a need of 3 select page 1 but leave
    // the button disabled. With no dice, or no need of them, page 0 is selected.
    card.m_ctrlDice->SetSelectedIndex(canReGenRelic && dice > 0 && diceNeed > 0);
    card.m_changeButton->m_diceNum->SetText(std::to_string(diceNeed));
    card.m_changeButton->SetEnabled(dice >= diceNeed);
}

// --- a relic

UI_GoodsItem::UI_GoodsItem() = default;
// Defined here because the header only declares GoodsProto, and releasing the reference needs the
// full type.
UI_GoodsItem::~UI_GoodsItem() = default;

// Null if the loader holds no such card. The price, dice and sold functions check for that, while
// RefreshByRelic, UpdateRelic and the selection need a loaded card.
Maybe<UI_GoodsItem_relic> UI_GoodsItem::Card() const {
    return m_loader->Content<UI_GoodsItem_relic>();
}

bool UI_GoodsItem::RefreshByRelic(int32_t position, Ref<battle::GoodsProto> goods, int32_t diceNeed, bool canReGenRelic,
                                  Action onBuy, Action onDice) {
    index = position;
    m_ctrlContent->SetSelectedIndex(0);
    UI_GoodsItem_relic& card = *Card();
    for (const Maybe<Controller> state : {card.m_ctrlSelect, card.m_ctrlguide, card.m_ctrlguideBuy})
        state->SetSelectedIndex(0);
    // Must come before the price, which is read from the GoodsProto stored here.
    UpdateRelic(std::move(goods));
    const int32_t price = GoodsProto->GetPrice(battle::GameCoreFacade::Creature.GetPlayerCreatureInfo());
    RefreshPrice(price, GoodsProto->OriginPrice.ToInt());
    card.m_buyButton->OnClick().Set(std::move(onBuy));
    RefreshDiceBtn(diceNeed, canReGenRelic);
    card.m_changeButton->OnClick().Set(std::move(onDice));
    card.m_changeButton->SetVisible(canReGenRelic);
    // A refreshed item counts as unsold, so a caller that wants it sold has to say so afterwards.
    SetSoldout(false);
    return price == 0;
}

void UI_GoodsItem::UpdateRelic(Ref<battle::GoodsProto> goods) {
    GoodsProto = std::move(goods);
    UI_ShopRelicItem::ShowIn(*Card()->m_goodsHold, *GoodsProto->RelicProto);
}

void UI_GoodsItem::RefreshPrice(int32_t price, int32_t originPrice) {
    const auto card = Card();
    if (!card) return base::EngineLog::Error("未定义");
    const int32_t silver = client::RunTokens(config::Token::Silver);
    card->m_price->Refresh(silver, originPrice, price);
    card->m_price_btn->RefreshCost(silver, originPrice, price);
    card->m_ctrlFree->SetSelectedIndex(price == 0);
    // The first match wins, so a price of 0 reads Free even in debt. For a price of 10, a balance
    // of -5 gives InDebt, 5 gives OnCredit, and 20 gives Buy. A balance of exactly 0 also gives
    // Buy.
    card->m_buyButton->m_ctrlFree->SetSelectedIndex(price == 0                     ? Free
                                                    : silver < 0                   ? InDebt
                                                    : silver > 0 && silver < price ? OnCredit
                                                                                   : Buy);
}

void UI_GoodsItem::RefreshDiceBtn(int32_t diceNeed, bool canReGenRelic) {
    if (!Card()) return base::EngineLog::Error("未定义");
    RefreshRelicDice(*Card(), diceNeed, canReGenRelic);
}

void UI_GoodsItem::SetSoldout(bool soldout) {
    if (Card()) Card()->m_ctrlSold->SetSelectedIndex(soldout);
}

// The card's page is the only record of the sale, so without a card the item counts as unsold.
bool UI_GoodsItem::IsSoldout() const {
    return Card() && Card()->m_ctrlSold->SelectedIndex() == 1;
}

void UI_GoodsItem::Selected() {
    Card()->m_ctrlSelect->SetSelectedIndex(1);
}

void UI_GoodsItem::UnSelected() {
    Card()->m_ctrlSelect->SetSelectedIndex(0);
}

// --- a weapon

UI_GoodsItem_skill::UI_GoodsItem_skill() = default;
// Needs the full SkillProto, as above.
UI_GoodsItem_skill::~UI_GoodsItem_skill() = default;

void UI_GoodsItem_skill::Refresh(int32_t position, Ref<battle::SkillProto> skill) {
    index = position;
    proto = std::move(skill);
    const auto [name, icon] = client::SkillLook::Of(*proto);
    m_txtSkillName->SetText(name);
    m_goodsHold->SetUrl(icon);
    // No buttons show until RefreshOffer or Select picks a page.
    m_ctrlShowBoughtButton->SetSelectedIndex(0);
}

// Here isSelected affects only the buttons. The selection mark itself is set by Select.
void UI_GoodsItem_skill::RefreshOffer(const Offer& offer, int32_t originalCost, int32_t discountedCost,
                                      bool isSelected) {
    const int32_t silver = client::RunTokens(config::Token::Silver);
    m_price->Refresh(silver, originalCost, discountedCost);
    m_price_btn->RefreshCost(silver, originalCost, discountedCost);
    m_ResetBtn->m_diceNum->SetText(std::to_string(offer.canEnhanceSkill ? offer.diceCost : 0));
    m_GetBtn->SetEnabled(offer.canEnhanceSkill);
    m_ResetBtn->SetEnabled(offer.canEnhanceSkill);
    SetButtons(isSelected, offer);
}

void UI_GoodsItem_skill::Select(bool isSelected, const Offer& offer) {
    m_ctrlSelect->SetSelectedIndex(isSelected);
    SetButtons(isSelected, offer);
}

void UI_GoodsItem_skill::SetButtons(bool isSelected, const Offer& offer) {
    // In the order of the controller's pages, because the values are used as page indexes.
    enum Page { NoButtons, BuyOnly, BuyAndReroll, AtMaximum };
    m_price->SetVisible(!offer.isFree);
    m_price_btn->SetVisible(!offer.isFree);
    m_GetBtn->m_ctrlFree->SetSelectedIndex(offer.isFree ? Free : Buy);
    // The order of the tests matters. A weapon that cannot be enhanced shows AtMaximum, whatever
    // else holds. A free offer with a diceCost of -1 shows NoButtons until it is selected, then
    // BuyOnly.
    m_ctrlShowBoughtButton->SetSelectedIndex(!offer.canEnhanceSkill        ? AtMaximum
                                             : offer.isFree && !isSelected ? NoButtons
                                             : offer.diceCost == -1        ? BuyOnly
                                                                           : BuyAndReroll);
}

} // namespace platform::ui::BattleRoom
