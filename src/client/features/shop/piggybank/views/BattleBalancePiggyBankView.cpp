#include "client/features/shop/piggybank/views/BattleBalancePiggyBankView.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/shop/piggybank/views/GemProgress.h"
#include "client/features/shop/piggybank/views/PiggyBankMainView.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/AudioManager.h"
#include "client/ui/common/UiComponentExtension.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/PiggyBankDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(BattleBalancePiggyBankView, UICMD::RefreshShop)

void BattleBalancePiggyBankView::Show(PiggyBankData& piggyBankData) {
    UIManager::Instance().Show<BattleBalancePiggyBankView>(Ref<PiggyBankData>(&piggyBankData));
}

void BattleBalancePiggyBankView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PiggyBank::UI_BattleBalancePiggyBankWnd>();
    main_->m_Mask->OnClick().Set(Bind(this, [this] { FlyOut(); }));
    main_->m_BtnPiggyBank->OnClick().Set(Bind(this, [this] {
        AudioManager::Instance().PlaySound("SFX_UI_button_enter");
        PiggyBankMainView::Show(*bank_);
    }));
    main_->m_out->SetHook("move", Bind(this, [this] { StartFly(); }));
    main_->m_out->SetHook("change", Bind(this, [this] { SelectPage(main_->m_CtrlShowBtn, true); }));
}

void BattleBalancePiggyBankView::OnShow() {
    bank_ = Param<Ref<PiggyBankData>>(0);
    canFlyOut_ = false;
    const std::string picture = UiFormatExtension::IconUrl(bank_->Define.Picture);
    main_->m_BtnPiggyBank->SetUrl(picture);
    main_->m_Loader->SetUrl(picture);
    const bool hasChanged = bank_->ProcessChanged();
    SelectPage(main_->m_CtrlShowBtn, !hasChanged);
    effect_.Loop(main_->m_fx, "UEF_Newfeature_01");
    if (!hasChanged) return;
    main_->m_GemProgress->Init(*bank_);
    main_->m_in->Play(Shown().Guard([this] {
        main_->m_GemProgress->Refresh(true, Shown().Guard([this] {
            canFlyOut_ = true;
            FlyOut();
        }));
    }));
}

void BattleBalancePiggyBankView::OnHide() {
    effect_.Clear();
}

void BattleBalancePiggyBankView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshShop && !bank_->IsOnOffer()) CloseSelf(); // bought
}

// The key is for the results behind.
bool BattleBalancePiggyBankView::OnEscapeButtonDown() {
    return true;
}

void BattleBalancePiggyBankView::FlyOut() {
    if (!canFlyOut_ || main_->m_out->IsPlaying() || main_->m_CtrlShowBtn->SelectedIndex() == 1) return;
    main_->m_out->Play();
}

// The picture lands on the button.
void BattleBalancePiggyBankView::StartFly() {
    constexpr float Lift = 200;
    ui::Element& picture = *main_->m_Loader;
    const ui::Element& button = *main_->m_BtnPiggyBank;
    const auto sizeOf = [](const ui::Element& element) {
        return Vector2(element.Width() * element.Scale().x, element.Height() * element.Scale().y);
    };
    const Vector2 target = button.Position() + (sizeOf(button) - sizeOf(picture)) * 0.5f - Vector2(0, Lift);
    UiObjectExtension::Fly(picture, picture.Position(), target,
                           UiTransitionExtension::GetInterval(*main_->m_out, "move", "change"));
}

} // namespace client
