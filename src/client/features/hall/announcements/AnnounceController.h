// The announcement board, and the notice of a planned maintenance. The list is fetched from the entry server at
// start-up and kept current by pushes and timers. The client restarts when the maintenance begins.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/hall/announcements/AnnounceData.h"
#include "framework/mvc/BaseController.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

namespace protocol {
struct Announcement;
struct MaintainPlanS2C;
struct PushAnnouncementS2C;
} // namespace protocol

namespace client {

class AnnounceModel;

struct AnnounceTexts {
    std::string Title;
    std::string Content;
};

class AnnounceController final : public BaseController<AnnounceController> {
public:
    // `onSuccess` isn't called if the request fails.
    void ReqAnnouncement(Action onSuccess = {});
    void OnPushAnnouncement(const protocol::PushAnnouncementS2C& push);
    // Leaves out the entries whose time hasn't come.
    std::vector<Ref<AnnounceData>> GetAnnounceDataList() const;
    bool HasUnRead() const;
    void RemoveAnnouncements(const std::vector<std::string>& ids);
    // Call after marking an entry as read.
    void RefreshAnnounceState();
    // Picks one language from the documents {"Arguments": {"en": "..."}}; nullopt unless both have it.
    static std::optional<AnnounceTexts> CheckLanguage(std::string_view code, const std::string& title,
                                                      const std::string& content);

    // --- planned maintenance

    bool NeedShowMaintainPlan = false;  // the notice is due, but was held back during the login
    bool IsShowMaintainPlaning = false; // the time to show the notice has come
    int64_t MaintainPlanShowTime = 0;
    int64_t MaintainPlanStartTime = 0;
    std::optional<AnnounceTexts> MaintainPlanData;
    int32_t MaintainPlanUIType = 0; // the banner's display state, kept across openings

    void OnReceiveUpdateMaintainPlan(const protocol::MaintainPlanS2C& plan);
    void ResetMaintainPlan();
    // For a change of stage or scene: shows the banner again if it is due, and returns whether it did.
    bool ReopenMaintainPlan();
    // Shows the banner if it was held back during the login.
    void ShowHeldBackMaintainPlan();

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    Task<> Fetch(Action onSuccess);
    void ReceiveAnnouncement(const std::string& body);
    void RefreshAnnouncement(int64_t version, std::span<const protocol::Announcement> announcements);
    void RaiseChanged();
    void TryRegisterAnnouncementListed();
    void TryRegisterAnnouncementExpired();
    void OnAnnouncementExpiredCallback();
    void ShowMaintainPlan();
    void StartMaintainPlan();

    WeakRef<AnnounceModel> model_;
    Subscription nextListed_;
    Subscription nextExpiry_;
    Subscription showPlan_;
    Subscription startPlan_;
    OwnerScope session_;
};

} // namespace client
