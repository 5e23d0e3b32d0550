/*
 * Plays a story video with its music and narration, then tells the caller whether it was skipped.
 * OnShow finds the story by the first parameter of Show and starts all three. The end of the
 * video, the skip button and a missing story all lead to OnVideoFinished, which closes the window
 * and runs the second parameter. Meanwhile the download button follows the events of
 * SplitPackageManager.
 */
#include "client/ui/boot/StoryVideoView.h"

#include "base/EngineLog.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/services/AudioManager.h"
#include "client/services/Prefs.h"
#include "client/session/SplitPackageManager.h"
#include "client/ui/common/kit/BtnDownload.h"
#include "config/DataTableManager.h"
#include "config/records/StoryVideoDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/ui/Package.h"
#include "ui/GuideNewPlayer.h"

namespace client {

VIEW(StoryVideoView)

void StoryVideoView::Show(int32_t videoID, CompleteCall completeCall) {
    // A copy, because the original is moved into Show and could not be relied on if the window
    // fails to open.
    const CompleteCall call = completeCall;
    if (!UIManager::Instance().Show<StoryVideoView>(videoID, std::move(completeCall)) && call) call(false);
}

void StoryVideoView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::GuideNewPlayer::UI_StoryVideoWnd>();
    // Null if the child is of another class, which is why OnShow and OnHide check it.
    btnDownload_ = dynamic_cast<ui::General::UI_BtnDownload*>(main_->m_BtnDownload.Get());
    main_->OnTouchBegin().Set(Bind(this, [this] { main_->m_CtrlShowSkip->SetSelectedIndex(1); }));
    main_->m_JumpBtn->OnClick().Set(Bind(this, [this] { OnVideoFinished(true); }));
}

void StoryVideoView::OnShow() {
    const auto story = config::DataTableManager::Instance().ConfigData()->GetStoryVideoByID(Param<int32_t>(0));
    if (!story) return OnVideoFinished(false);
    video_.LoadAndPlay(*main_->m_LoaderVideo, std::string(std::string_view(story->VideoName)), false,
                       Bind(this, [this] { OnVideoFinished(false); }));
    PlayMusic(std::string(std::string_view(story->Sound)));
    ShowVoiceLine(std::string(std::string_view(story->VoiceLine)));
    AnnounceController::Instance().ShowHeldBackMaintainPlan();
    const auto showDownload = [this](const SplitPackageManager::DownloadState& state) {
        main_->m_CtrlShowDownload->SetSelectedIndex(!state.IsDone);
    };
    // Draws the present state directly, because the listener below hears only of later changes.
    showDownload(SplitPackageManager::Instance().State());
    Shown().Add(EventDispatcher::Listen<SplitPackageManager::DownloadState>(showDownload));
    if (btnDownload_) btnDownload_->Init();
}

void StoryVideoView::OnHide() {
    video_.Unload();
    if (btnDownload_) btnDownload_->UnInit();
}

void StoryVideoView::PlayMusic(const std::string& sound) {
    std::string name = sound + EnumName(Prefs::UILanguage());
    // For the sound "Intro" this looks for "Intro" plus the name of the UI language, and falls
    // back to "IntroEnglish". The fallback itself is not checked.
    if (!ResLoaderManager::Instance().Exist(std::string(GameResConst::BGMEffectPath) + name, "wav"))
        name = sound + "English";
    AudioManager::Instance().PlayBgMusic(name, false);
}

void StoryVideoView::ShowVoiceLine(const std::string& item) {
    const std::string url = ui::Package::ItemUrl("GuideNewPlayer", item);
    // A missing narration is only logged; the video goes on without it.
    if (url.empty()) EngineLog::Error("找不到旁白组件: " + item);
    main_->m_LoaderVoiceLine->SetUrl(url);
    const auto narration = main_->m_LoaderVoiceLine->Component();
    if (narration && narration->Transitions().empty()) EngineLog::Error("旁白组件 " + item + " 没有配置时间轴");
}

void StoryVideoView::OnVideoFinished(bool isSkipped) {
    // Read before closing, so that the callback does not depend on the parameters of a closed
    // window. It runs last and can open the next window.
    const auto completeCall = Param<CompleteCall>(1);
    CloseSelf();
    if (completeCall) completeCall(isSkipped);
}

} // namespace client
