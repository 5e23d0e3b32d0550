#include "client/features/hall/newfeatures/views/NewFeatureUnlockMain.h"

#include "client/features/hall/newfeatures/UnlockFeatureShow.h"
#include "config/records/UniversalUnlockDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "ui/VFX.h"

namespace client {

VIEW(NewFeatureUnlockMain)

void NewFeatureUnlockMain::Show(const UnlockFeatureShow& unlockShow, ShowEnd onPlayEnd) {
    Open<NewFeatureUnlockMain>(unlockShow, std::move(onPlayEnd));
}

void NewFeatureUnlockMain::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::VFX::UI_NewFeatureMain>();
    main_->m_BlackBackground->OnClick().Set(Bind<&NewFeatureUnlockMain::OnBackgroundClicked>(this));
}

void NewFeatureUnlockMain::Present(const UnlockFeatureShow& show) {
    main_->m_TxtTitle->SetText(LocalizedStr(show.Define()->Name));
    ShowIcon(show.GetUniversalUnlockIcon(), 0.26f);
    main_->m_in->Play();
}

void NewFeatureUnlockMain::OnBackgroundClicked() {
    if (!main_->m_in->IsPlaying()) Leave();
}

} // namespace client
