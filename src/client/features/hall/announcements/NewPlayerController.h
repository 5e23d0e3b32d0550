// The welcome notice, which replaces the announcements on the login screen for an account's first logins.
#pragma once

#include "client/features/hall/announcements/AnnounceData.h"
#include "framework/mvc/BaseController.h"

#include <vector>

namespace protocol {
struct NewPlayerAnnouncerData;
}

namespace client {

class NewPlayerModel;

class NewPlayerController final : public BaseController<NewPlayerController> {
public:
    int32_t NewPlayerAnnouncerOpenNum = 0; // how often the notice has opened by itself for this account

    void InitByNewPlayerAnnounceData(const protocol::NewPlayerAnnouncerData& data);
    bool CanNewPlayerAnnouncerPopup() const;
    bool RedPointState() const;
    std::vector<Ref<AnnounceData>> GetNewPlayerNewAnnounceDataList() const;
    bool GetNewPlayerAnnounceDataReadState() const;
    void SetNewPlayerAnnounceDataReadStatus();

    // Notes an automatic opening. InitByGlobalExtraData reports it to the server once the player is logged in.
    void AutoPopupNewPlayerAnnouncerView() { hasUnreportedPopup_ = true; }
    void InitByGlobalExtraData();

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    WeakRef<NewPlayerModel> model_;
    bool hasUnreportedPopup_ = false;
};

} // namespace client
