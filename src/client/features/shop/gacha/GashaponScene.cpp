#include "base/Logger.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/gacha/GachaShow.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/gacha/views/GachaResultView.h"
#include "client/presentation/CameraBrainRunner.h"
#include "client/presentation/models/ModelLoadController.h"
#include "client/services/SceneLoadManager.h"
#include "client/session/PlayerController.h"
#include "framework/mvc/UIManager.h"
#include "platform/scene/CameraBrain.h"

namespace client {

namespace {

void BlendCameras(float seconds) {
    CameraBrainRunner::Instance().Brain().DefaultBlend.Seconds = seconds;
}

} // namespace

Maybe<GachaShow> GashaponController::CurrentShow() const {
    return show_.Get();
}

void GashaponController::ShowResults(const StuffData::Stuffs& results) {
    if (results.empty()) {
        GAME_ERROR("A draw gave nothing that can be shown.");
        isRequestGashapon_ = false;
        return;
    }
    if (show_) return PlayShow(results);
    scene_.Run(ShowGachaScene(results));
}

Task<> GashaponController::ShowGachaScene(StuffData::Stuffs results) {
    if (inGashaponResultView_ || PlayerController::Instance().IsRestart) co_return;
    inGashaponResultView_ = true;
    ModelLoadController::Instance().ClearAllModelData();
    UIManager::Instance().CloseAllInStack(false);
    AnnounceController::Instance().ShowHeldBackMaintainPlan();
    co_await SceneLoadManager::Instance().LoadSceneAsync(SceneLoadManager::GachaScene);
    if (!inGashaponResultView_) { // the player was sent elsewhere meanwhile
        SceneLoadManager::Instance().UnloadScene(SceneLoadManager::GachaScene);
        co_return;
    }
    BlendCameras(0);
    PlayShow(results);
}

void GashaponController::PlayShow(const StuffData::Stuffs& results) {
    show_ = GachaShowManager::CreatGachaShow(results);
    GachaResultView::Show();
    SendCmd(UICMD::SwitchGachaViewStateToPlayShow);
    show_->StartPlay([this] { SendCmd(UICMD::SwitchGachaViewStateToPlayEnd); },
                     [this] {
                         SendCmd(UICMD::SwitchGachaViewStateToResult);
                         isRequestGashapon_ = false;
                     });
}

void GashaponController::SkipGachaShow() {
    if (show_) show_->Skip();
}

void GashaponController::UnloadGachaScene(bool showHallView) {
    if (!inGashaponResultView_) return;
    inGashaponResultView_ = false;
    isRequestGashapon_ = false;
    willSwitchToGashaponTab_ = true;
    if (showHallView) HallView::Show(false, HallNavItem::Shop);
    willSwitchToGashaponTab_ = false;
    BlendCameras(2);
    show_ = nullptr;
    if (SceneLoadManager::Instance().IsLoaded(SceneLoadManager::GachaScene))
        SceneLoadManager::Instance().UnloadScene(SceneLoadManager::GachaScene);
    SendCmd(UICMD::TryPlayUnlockFeatureShow);
}

} // namespace client
