/*
 * Offers the welcome notice as a list of at most one announcement, so that the board can display
 * it like the others. Its read flag lives in the model, and the entry reaches it through this
 * controller. An automatic opening is first only noted; it is counted and reported when
 * InitByGlobalExtraData runs, which is a step tied to InitGameGlobalDataS2C.
 */
#include "client/features/hall/announcements/NewPlayerController.h"

#include "base/Logger.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/announcements/NewPlayerModel.h"
#include "client/services/NamedSteps.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeController.h"
#include "network/NetManager.h"
#include "protocol/Entry.h"
#include "protocol/Request.h"

namespace client {

MODEL(NewPlayerModel)
CONTROLLER(NewPlayerController)
NAMED_STEP_WITH(NewPlayerController, InitByGlobalExtraData, protocol::InitGameGlobalDataS2C) {
    NewPlayerController::Instance().InitByGlobalExtraData();
}

namespace {

class NewPlayerAnnounceData final : public AnnounceData {
public:
    // Created at the current game time and expiring at INT64_MAX, the notice is due at once and
    // doesn't run out.
    explicit NewPlayerAnnounceData(const AnnounceTexts& texts)
        : AnnounceData("NewPlayerAnnouncer", texts.Title, texts.Content, TimeController::Instance().GetGameTime(),
                       INT64_MAX, false) {}

    bool IsRead() const override { return NewPlayerController::Instance().GetNewPlayerAnnounceDataReadState(); }
    // The argument is ignored: the notice can be marked as read, but not as unread again.
    void SetIsRead(bool) override { NewPlayerController::Instance().SetNewPlayerAnnounceDataReadStatus(); }
};

} // namespace

void NewPlayerController::OnModuleInitialize() {
    model_ = GetModel<NewPlayerModel>();
}

void NewPlayerController::OnModuleUninitialize() {
    NewPlayerAnnouncerOpenNum = 0;
    hasUnreportedPopup_ = false;
}

void NewPlayerController::InitByNewPlayerAnnounceData(const protocol::NewPlayerAnnouncerData& data) {
    // The first notice stays until the model is reset. The optional is filled before the language
    // is checked, so a notice without the player's language also counts as received and blocks
    // later ones.
    if (model_->NewPlayerAnnouncerData) return;
    auto& notices = model_->NewPlayerAnnouncerData.emplace();
    const std::string_view code = LocalizationManager::Instance().GetCurrentLocalLanguageCode();
    if (const auto texts = AnnounceController::CheckLanguage(code, data.Title, data.Content))
        notices.push_back(Make<NewPlayerAnnounceData>(*texts));
}

std::vector<Ref<AnnounceData>> NewPlayerController::GetNewPlayerNewAnnounceDataList() const {
    if (!model_ || !model_->NewPlayerAnnouncerData) return {};
    return *model_->NewPlayerAnnouncerData;
}

bool NewPlayerController::CanNewPlayerAnnouncerPopup() const {
    // With a limit of 3 in the configuration, the notice may open at counts 0, 1 and 2, but not at
    // 3.
    return !GetNewPlayerNewAnnounceDataList().empty() &&
           NewPlayerAnnouncerOpenNum < config::Global::Define()->NewPlayerAnnouncerOpenNum;
}

bool NewPlayerController::RedPointState() const {
    // The list is checked first because it copes with a missing model by being empty, whereas
    // reading the flag needs the model.
    return !GetNewPlayerNewAnnounceDataList().empty() && !GetNewPlayerAnnounceDataReadState();
}

bool NewPlayerController::GetNewPlayerAnnounceDataReadState() const {
    return model_->NewPlayerAnnounceRedPointDataBool;
}

void NewPlayerController::SetNewPlayerAnnounceDataReadStatus() {
    model_->NewPlayerAnnounceRedPointDataBool = true;
}

void NewPlayerController::InitByGlobalExtraData() {
    // The exchange makes one opening count once, even if this step runs again.
    if (!std::exchange(hasUnreportedPopup_, false)) return;
    GAME_LOG("自动弹出迎新公告次数+1,当前次数为:{0}", NewPlayerAnnouncerOpenNum);
    // Counted locally as well, so CanNewPlayerAnnouncerPopup is right without waiting for an
    // answer from the server.
    NewPlayerAnnouncerOpenNum++;
    network::NetManager::Call(protocol::MessageID::NewPlayerAnnouncerOpen, {}, {}, {.timeoutSeconds = 0});
}

} // namespace client
