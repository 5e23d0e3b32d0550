/*
 * Listens for taps on the root of the whole UI, so that a touch outside its own controls can fold
 * the details. OnShow adds the listener and ties its removal to the showing. OnTap turns a touch
 * into open or folded, and OnTxtVersionClick runs only when that differs from isOn_.
 */
#include "client/ui/boot/BuildInfoView.h"

#include "client/sdk/PlatformUtil.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/HotPatchManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/system/Device.h"
#include "platform/ui/Root.h"
#include "ui/PreLoad.h"

namespace client {

VIEW(BuildInfoView)

void BuildInfoView::Show() {
    UIManager::Instance().Show<BuildInfoView>();
}

void BuildInfoView::OnBind(ui::Component& pane) {
    info_ = pane.GetChild<ui::PreLoad::UI_BuildInfoBase>("BuildInfo");
    info_->m_TxtVersion->OnClick().Set([] {}); // a text only takes touches if it has a listener
}

void BuildInfoView::OnShow() {
    const HotPatchManager& patches = HotPatchManager::Instance();
    // Version "1.2" with internal patch "7" reads "1.2(internal-7)"; otherwise the version stands
    // alone.
    info_->m_TxtVersion->SetText(BuildInfoUtility::GetBuildInfo().Version() +
                                 (patches.IsInternal() ? "(internal-" + patches.PatchVersion() + ")" : ""));
    // Kept in a variable because RemoveCapture needs the same delegate that AddCapture got.
    const auto onTap = Bind<&BuildInfoView::OnTap>(this);
    ui::Root::Inst().OnClick().AddCapture(onTap);
    Shown().Add(Subscription([onTap] { ui::Root::Inst().OnClick().RemoveCapture(onTap); }));
}

// A tap on the version unfolds the details; a tap elsewhere folds them.
void BuildInfoView::OnTap(ui::EventContext& context) {
    const bool isOn = context.PassedThrough(info_->m_TxtVersion);
    // Taps elsewhere while folded change nothing, and so leave the player's clipboard alone.
    if (isOn != isOn_) OnTxtVersionClick(isOn);
}

void BuildInfoView::OnTxtVersionClick(bool isOn) {
    isOn_ = isOn;
    const std::string text =
        BuildInfoUtility::GetBuildInfo().Detail() + "\nChannelName: " + PlatformUtil::GetChannelName();
    // Escaped for the display only, so that brackets aren't read as markup; the clipboard gets the
    // plain text.
    info_->m_TxtBuildInfo->SetText(ui::EscapeMarkup(text));
    info_->m_CtrlShowBuildInfo->SetSelectedIndex(isOn ? 1 : 0);
    Device::SetClipboard(text);
}

} // namespace client
