/*
 * Connects the panel's buttons to HackController and draws the resulting state. OnBind wires the
 * fixed buttons, while OnShow fills the lists and reads the values anew, so that changes made
 * while the view was closed appear. The handlers for parts, properties and relics call the
 * controller first and then refresh their own section; the view keeps no copy of the values. Relic
 * counts come from the player's run data instead of the controller.
 */
#include "client/debug/views/HackView.h"

#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RelicProto.h"
#include "client/debug/ConsoleController.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/ui/battle/pause/PauseItems.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/Token.h"
#include "config/records/CardRelicDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(HackView)

namespace {

using PropertyType = HackController::PropertyType;
using UIController = HackController::UIController;
using PrivilegeType = HackController::PrivilegeType;
using ui::BattleInside::UI_BtnUIShowAndHide;

HackController& Hack() {
    return HackController::Instance();
}

// Each value below PrivilegeTypes needs a case here, because ShowPrivileges makes a button for
// each of them and one without a case would do nothing. The amounts are per tap.
void UsePrivilege(PrivilegeType privilege) {
    switch (privilege) {
    case PrivilegeType::Invincible: return Hack().SetPlayerInvincible();
    case PrivilegeType::Add1000Silver: return Hack().AddItem(static_cast<int32_t>(config::Token::Silver), 1000);
    case PrivilegeType::Add10Dice: return Hack().AddItem(static_cast<int32_t>(config::Token::Dice), 10);
    }
}

// Counts entries, not levels: three relics made from the same card give 3. Without a player the
// answer is 0, and relics without a card configuration are passed over before their ID is read.
int32_t CountRelics(int32_t cardID) {
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    if (!player) return 0;
    return static_cast<int32_t>(std::ranges::count_if(player->Relics, [cardID](const Ref<battle::RelicProto>& relic) {
        return relic->CardCfg() && relic->CardCfg()->ID == cardID;
    }));
}

} // namespace

void HackView::Show() {
    UIManager::Instance().Show<HackView>();
}

void HackView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_HackWnd>();
    main_->m_BtnUI->m_CtrlType->SetSelectedIndex(0);
    main_->m_BtnData->m_CtrlType->SetSelectedIndex(1);
    main_->m_BtnRelic->m_CtrlType->SetSelectedIndex(2);
    // The parts use the pages 0 to UIControllers - 1, so this is the page after the last of them.
    main_->m_BtnControlAllUI->m_CtrlType->SetSelectedIndex(HackController::UIControllers);
    main_->m_BtnControlAllUI->OnClick().Set(Bind<&HackView::ToggleAll>(this));

    // Pointers to the two methods let BindProperty serve both sides. The enemy has no buttons for
    // Defend, and RefreshProperties accordingly shows no such value.
    constexpr auto Player = &HackController::IncreasePlayerProperty;
    constexpr auto Enemy = &HackController::IncreaseEnemyProperty;
    BindProperty(*main_->m_PlayerAttackDecrease, *main_->m_PlayerAttackIncrease, Player, PropertyType::Attack);
    BindProperty(*main_->m_PlayerMaxHPDecrease, *main_->m_PlayerMaxHPIncrease, Player, PropertyType::MaxHP);
    BindProperty(*main_->m_PlayerDefendDecrease, *main_->m_PlayerDefendIncrease, Player, PropertyType::Defend);
    BindProperty(*main_->m_EnemyAttackDecrease, *main_->m_EnemyAttackIncrease, Enemy, PropertyType::Attack);
    BindProperty(*main_->m_EnemyMaxHPDecrease, *main_->m_EnemyMaxHPIncrease, Enemy, PropertyType::MaxHP);
}

// A tap changes one percent point; a hold goes on, faster and faster.
void HackView::BindProperty(ui::Element& decrease, ui::Element& increase,
                            void (HackController::*change)(PropertyType, int32_t), PropertyType property) {
    constexpr float HoldRadius = 5;
    for (const auto& [button, sign] : {std::pair(&decrease, -1), std::pair(&increase, 1)}) {
        // The amount is a size and the sign gives the direction, so 5 on the decrease button
        // becomes -5. The sign is captured as a copy because the handlers outlive this loop.
        const auto step = [this, change, property, sign = sign](int32_t amount) {
            (Hack().*change)(property, sign * amount);
            RefreshProperties();
        };
        button->OnClick().Set([step] { step(1); });
        // The view holds a reference to each one, since the local reference ends with this pass of
        // the loop.
        holds_.push_back(Make<AcceleratingHold>(button, step, HoldPace::PerSecond, HoldRadius));
    }
}

void HackView::OnShow() {
    ShowParts();
    ShowPrivileges();
    RefreshProperties();
    ShowRelics();
}

// --- parts of the interface

void HackView::ShowParts() {
    // The rows have to exist before GetChildAt can fetch them. The same index then picks the page
    // and the UIController, so the order of the pages must follow the enum.
    main_->m_ListUIController->SetNumItems(HackController::UIControllers);
    for (int32_t i = 0; i < HackController::UIControllers; i++) {
        const auto part = main_->m_ListUIController->GetChildAt(i)->As<UI_BtnUIShowAndHide>();
        part->m_CtrlType->SetSelectedIndex(i);
        part->OnClick().Set([this, type = UIController{i}] {
            // The state is read at the tap and not captured, since ToggleAll can change it in
            // between.
            Hack().SetUIControllerState(type, !Hack().UIControllerState(type));
            RefreshParts();
        });
    }
    RefreshParts();
}

// A state of true means hidden and selects page 1. The button for all parts is refreshed as well,
// because a single part can decide whether everything is hidden.
void HackView::RefreshParts() {
    for (int32_t i = 0; i < HackController::UIControllers; i++)
        main_->m_ListUIController->GetChildAt(i)->As<UI_BtnUIShowAndHide>()->m_CtrlShow->SetSelectedIndex(
            Hack().UIControllerState(UIController{i}));
    main_->m_BtnControlAllUI->m_CtrlShow->SetSelectedIndex(Hack().AreAllHidden());
}

void HackView::ToggleAll() {
    // Decided once before the loop, as the answer changes while parts are switched. If only some
    // parts are hidden, the first tap hides the rest and the next one shows them all; parts
    // already in the wanted state are not set again.
    const bool isHidden = !Hack().AreAllHidden();
    for (int32_t i = 0; i < HackController::UIControllers; i++)
        if (Hack().UIControllerState(UIController{i}) != isHidden)
            Hack().SetUIControllerState(UIController{i}, isHidden);
    RefreshParts();
}

// --- data

void HackView::ShowPrivileges() {
    main_->m_ListPrivilege->SetNumItems(HackController::PrivilegeTypes);
    for (int32_t i = 0; i < HackController::PrivilegeTypes; i++) {
        const auto button = main_->m_ListPrivilege->GetChildAt(i)->As<ui::BattleInside::UI_BtnPrivilege>();
        button->m_CtrlType->SetSelectedIndex(i);
        // Nothing is refreshed afterwards, as the panel does not show what these buttons grant.
        button->OnClick().Set([type = PrivilegeType{i}] { UsePrivilege(type); });
    }
}

void HackView::RefreshProperties() {
    const auto show = [](ui::TextField* text, int32_t change) {
        // Only the plus has to be added, since a negative number brings its own sign: 5 gives
        // "+5", 0 gives "+0" and -5 stays "-5".
        UiToolkitExtension::RefreshValue(text, "num", Format(change >= 0 ? "+{0}" : "{0}", change));
    };
    show(main_->m_TxtPlayerAddAttack, Hack().PlayerStateChange(PropertyType::Attack));
    show(main_->m_TxtPlayerAddMaxHP, Hack().PlayerStateChange(PropertyType::MaxHP));
    show(main_->m_TxtPlayerAddDefend, Hack().PlayerStateChange(PropertyType::Defend));
    show(main_->m_TxtEnemyAddAttack, Hack().EnemyStateChange(PropertyType::Attack));
    show(main_->m_TxtEnemyAddMaxHP, Hack().EnemyStateChange(PropertyType::MaxHP));
}

// --- relics

void HackView::ShowRelics() {
    // Runs again whenever the virtual list draws a row, and rows are reused for other cards. It
    // therefore has to set everything that depends on the card, and the handlers are replaced, not
    // added.
    const auto fill = [this](ui::BattleInside::UI_ComRelicControl& row, const Ref<CardRelicData>& card) {
        const int32_t id = card->ID;
        const auto change = [this, id](void (HackController::*call)(int32_t)) {
            (Hack().*call)(id);
            // Makes the list fill its visible rows again, which is how the new count gets in.
            main_->m_ListRelic->RefreshVirtualList();
        };
        row.m_BtnDecrease->OnClick().Set([change] { change(&HackController::DecreaseRelicCard); });
        row.m_BtnIncrease->OnClick().Set([change] { change(&HackController::IncreaseRelicCard); });
        UiToolkitExtension::Set(row.m_TxtNum, CountRelics(id));
        row.m_ComRelic->m_state->SetSelectedIndex(1);
        row.m_ComRelic->m_txtLevel->SetText({});
        row.m_ComRelic->m_ldIcon->SetUrl(card->Icon(IconType::MediumIcon));
        // Captures the ID alone, so a tap does not depend on the card reference passed to this
        // call.
        row.m_ComRelic->m_ldIcon->OnClick().Set([id] { RelicPopupInfoView::ShowRelicInfo(id); });
    };
    FillVirtualList<ui::BattleInside::UI_ComRelicControl>(
        main_->m_ListRelic, CardRelicController::Instance().GetCardRelicAvailableList(), fill);
}

DEVELOPER_COMMAND(hack) {
    ConsoleController::RequireOwnRun();
    HackView::Show();
}

} // namespace client
