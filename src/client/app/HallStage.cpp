#include "client/app/HallStage.h"

#include "base/Logger.h"
#include "base/NotBuilt.h"
#include "client/app/BuildInfoUtility.h"
#include "client/app/BuiltInTexts.h"
#include "client/app/CrashReportHelper.h"
#include "client/app/EntryStage.h"
#include "client/app/Main.h"
#include "client/app/SceneLoadManager.h"
#include "client/debug/LogTag.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/sdk/PlatformUtil.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/LoadingView.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/TimeScale.h"
#include "platform/time/Waits.h"

namespace client {

void HallStage::OnEnter() {
    StageBase::OnEnter();
    RoguelikeRecordUploader::CreateInstance();
    CrashReportHelper::SetScene(6);
    if (Logger::Inst) Logger::Inst->LogT(LogTag::HallFlow, "HallStage OnEnter");
    NotBuilt("BattleBreakPointController.HasResumeBreakPoint");
    visit_.Run(LoadStage());
    NotBuilt("PlatformUtil.InitPurchaseModule");
    NotBuilt("AnnounceController.IsShowMaintainPlaning");
    if (StageManager::Instance().IsPreviousStage<EntryStage>())
        for (const std::string_view call :
             {"WeaponController.RequestWeaponStuffNewState", "SkillStoneController.RequestSkillStoneStuffNewState",
              "EquipmentController.RequestEquipStuffNewState", "RetinueController.RequestRetinueStuffNewState"})
            NotBuilt(call);
    if (Logger::Inst) Logger::Inst->Log("[ExtendedHash]{0}", BuildInfoUtility::GetExtendedHash());
}

void HallStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
    SceneLoadManager::Instance().UnloadScene(SceneLoadManager::HallScene);
}

Task<> HallStage::LoadStage() {
    co_await SceneLoadManager::Instance().LoadSceneAsync(SceneLoadManager::HallScene);
    const auto hall = UIManager::Instance().Show(UIID::HallView, true, 2);
    co_await Seconds(1, TimeKind::Unscaled);
    co_await LoadingView::Close();
    if (!hall) ShowRestIsMissing();
}

void HallStage::ShowRestIsMissing() {
    UIManager::Instance().Show(UIID::PreLoadingView);
    PreMessageBoxView::DirectShow({.title = TextOf(BuiltInText::GameName),
                                   .content = TextOf(BuiltInText::HallIsMissing),
                                   .onYes = [] { PlatformUtil::Instance().Logout(); },
                                   .yes = TextOf(BuiltInText::LogOut),
                                   .onNo = &Main::Quit,
                                   .no = TextOf(BuiltInText::Quit)});
}

} // namespace client
