#include "client/ui/common/kit/BtnDownload.h"

#include "base/NotBuilt.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_BtnDownload)

void UI_BtnDownload::Init() {
    ShowProgress(false, 0);
    OnClick().Set(Bind<&UI_BtnDownload::OnBtnDownloadCall>(this));
    base::NotBuilt("SplitPackageManager.DownloadState"); // listen: each tells ShowProgress
}

void UI_BtnDownload::UnInit() {
    base::NotBuilt("SplitPackageManager.DownloadState");
}

void UI_BtnDownload::ShowProgress(bool isDone, int32_t displayProgress) {
    if (!isDone) client::UiToolkitExtension::Set(m_TxtProgress, std::to_string(displayProgress) + "%");
}

void UI_BtnDownload::OnBtnDownloadCall() {
    framework::UIManager::Instance().Show(framework::UIID::ResDownloadView);
}

} // namespace platform::ui::General
