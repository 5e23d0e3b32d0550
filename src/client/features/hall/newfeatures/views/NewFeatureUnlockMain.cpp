#include "client/features/hall/newfeatures/views/NewFeatureUnlockMain.h"

#include "client/features/hall/newfeatures/UnlockFeatureShow.h"
#include "client/services/GrowthSound.h"
#include "client/ui/common/FillList.h"
#include "config/records/UniversalUnlockDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "ui/VFX.h"

namespace client {

VIEW(NewFeatureUnlockMain)

void NewFeatureUnlockMain::Show(UnlockFeatureShows shows, ShowEnd onPlayEnd) {
    Open<NewFeatureUnlockMain>(std::move(shows), std::move(onPlayEnd));
}

void NewFeatureUnlockMain::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::VFX::UI_NewFeatureMain>();
    main_->m_BlackBackground->OnClick().Set(Bind<&NewFeatureUnlockMain::OnBackgroundClicked>(this));
}

void NewFeatureUnlockMain::Present() {
    PlayGrowthSound(Growth::Feature);
    const bool areSeveral = Shows().size() > 1;
    main_->m_CtrlSeveral->SetSelectedIndex(areSeveral);
    if (areSeveral) {
        const auto fill = [](ui::VFX::UI_NewFeature& cell, const UnlockFeatureShow* show) {
            cell.m_out->RecoverStateFromRestoreTargetState();
            cell.m_TxtTitle->SetText(LocalizedStr(show->Define()->Name));
            cell.m_FlyIcon->m_FlyIcon->SetIcon(show->GetUniversalUnlockIcon());
            cell.m_FlyIcon->m_in->Play();
        };
        FillList<ui::VFX::UI_NewFeature>(main_->m_ListFeatures, Shows(), fill);
    } else {
        main_->m_TxtTitle->SetText(LocalizedStr(Shows().front()->Define()->Name));
        ShowIcon(Shows().front()->GetUniversalUnlockIcon(), 0.26f);
    }
    main_->m_in->Play();
}

std::vector<FlightView::Flight> NewFeatureUnlockMain::Flights() const {
    if (Shows().size() == 1) return FeatureFlightView::Flights();
    std::vector<Flight> flights;
    for (size_t i = 0; i < Shows().size(); i++) {
        const auto cell = main_->m_ListFeatures->GetChildAt(static_cast<int>(i))->As<ui::VFX::UI_NewFeature>();
        flights.push_back({cell->m_FlyIcon.Get(), Shows()[i]->GetPosition()});
    }
    return flights;
}

void NewFeatureUnlockMain::OnBackgroundClicked() {
    if (main_->m_in->IsPlaying() || main_->m_out->IsPlaying()) return;
    if (Shows().size() > 1)
        for (const Ref<ui::Element>& cell : main_->m_ListFeatures->Children())
            cell->As<ui::VFX::UI_NewFeature>()->m_out->Play();
    Leave();
}

} // namespace client
