/*
 * Fills a currency cell from an item. Both RefreshAsGeneral overloads start with RefreshStuff,
 * which stores the item and draws its icon and quality. The number methods and the tap handler
 * read that stored item, so none of them may run before it. One overload takes its figures from
 * the item and the player's holdings, the other from its caller.
 */
#include "client/features/items/tokens/views/TokenCom.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_TokenCom)

using client::UiToolkitExtension::RefreshValues;
using client::UiToolkitExtension::Set;

void UI_TokenCom::RefreshAsGeneral(base::Ref<client::StuffData> stuff, Options options) {
    RefreshStuff(std::move(stuff), options.defaultClick);
    // Set before the branch because RefreshMultipleNum leaves this controller alone, while
    // RefreshNum sets it again from the count.
    m_ctrlShowNum->SetSelectedIndex(1);
    if (options.showOwned)
        RefreshMultipleNum(options.changeableType);
    else
        RefreshNum();
    // Index 1 means too little: owning 3 of 5 selects 1, owning 5 of 5 selects 0.
    if (options.showEnoughState) m_CtrlEnough->SetSelectedIndex(Owned() < stuff_->Num);
}

void UI_TokenCom::RefreshAsGeneral(base::Ref<client::StuffData> stuff, bool defaultClick, int32_t left, int32_t right,
                                   bool showEnoughState) {
    RefreshStuff(std::move(stuff), defaultClick);
    m_CtrlMultipleNum->SetSelectedIndex(1);
    RefreshValues(m_TxtTokenMultipleNum, {{"Left", NumberText(left)}, {"Right", NumberText(right)}});
    // Unlike the overload with options, this one sets the state on each call, so false puts it
    // back to 0.
    m_CtrlEnough->SetSelectedIndex(showEnoughState && left < right);
}

void UI_TokenCom::RefreshStuff(base::Ref<client::StuffData> stuff, bool defaultClick) {
    stuff_ = std::move(stuff);
    m_CtrlQuality->SetSelectedIndex(static_cast<int>(stuff_->Quality()));
    m_LoaderIcon->SetUrl(stuff_->Icon(client::IconType::MediumIcon));
    if (defaultClick) OnClick().Set(Bind<&UI_TokenCom::OnDefaultClickCall>(this));
}

int32_t UI_TokenCom::Owned() const {
    // The item's id is read as a token whatever its type, so the result only means something for
    // token items.
    return client::TokenController::Instance().GetToken(static_cast<config::Token>(stuff_->ID));
}

std::string UI_TokenCom::NumberText(int32_t number) const {
    return stuff_->NumToAbbr() ? client::UiFormatExtension::ToAbbr(number) : std::to_string(number);
}

void UI_TokenCom::RefreshMultipleNum(bool changeableType) {
    m_CtrlMultipleNum->SetSelectedIndex(1);
    const std::string left = NumberText(Owned());
    for (TextField* field : {m_TxtTokenMultipleNum.Get(), m_TxtTokenMultipleNum1.Get()})
        RefreshValues(field, {{"Left", left}, {"Right", stuff_->DisplayNum()}});
    m_ctrlChangeableType->SetSelectedIndex(changeableType ? 0 : 1);
}

void UI_TokenCom::RefreshNum() {
    m_CtrlMultipleNum->SetSelectedIndex(0);
    // A count below 1 selects index 0 and leaves the old text in its field.
    m_ctrlShowNum->SetSelectedIndex(stuff_->Num >= 1);
    if (stuff_->Num >= 1) Set(m_TxtTokenNum, "x" + stuff_->DisplayNum());
}

void UI_TokenCom::OnDefaultClickCall() {
    client::GeneralStuffShow::GeneralClickCallBack(stuff_);
}

} // namespace platform::ui::General
