/*
 * Feeds the announcement list from two sources, a fetch and a push, which meet in
 * RefreshAnnouncement; there entries are filtered, put into the model and sorted, after which the
 * caller saves and raises the change. Time does the rest: one timer is set for the next entry to
 * become due and one for the next to expire, and each sets itself again after firing. A planned
 * maintenance runs apart from the list, with one timer that shows the banner and one that restarts
 * the client. A subscription that is assigned anew replaces its former timer, so there is one of
 * each kind.
 */
#include "client/features/hall/announcements/AnnounceController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/app/Restart.h"
#include "client/app/Stages.h"
#include "client/features/hall/announcements/AnnounceEvents.h"
#include "client/features/hall/announcements/AnnounceModel.h"
#include "client/features/hall/announcements/views/ForceAnnouncer.h"
#include "client/services/NamedSteps.h"
#include "client/utility/AnnouncedText.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeEvents.h"
#include "network/NetManager.h"
#include "network/PushMessageHandlers.h"
#include "network/ServerEntry.h"
#include "network/URLUtility.h"
#include "protocol/Entry.h"
#include "protocol/Push.h"

#include <algorithm>

namespace client {

class StoryVideoView;

CONTROLLER(AnnounceController)
PUSH_STEP(AnnounceController, OnPushAnnouncement, PushAnnouncement)
PUSH_STEP(AnnounceController, OnReceiveUpdateMaintainPlan, UpdateMaintainPlan)
NAMED_STEP(AnnounceController, ResetMaintainPlan) {
    AnnounceController::Instance().ResetMaintainPlan();
}

namespace {

constexpr std::string_view AnnounceTag = "公告";

int64_t Now() {
    return TimeController::Instance().GetGameTime();
}

std::string_view LanguageCode() {
    return LocalizationManager::Instance().GetCurrentLocalLanguageCode();
}

// Title and content are picked separately, but one without the language discards the other too, so
// a notice is never half filled. An empty text is only logged here; PickLanguage still decides
// about it.
std::optional<AnnounceTexts> PickTexts(std::string_view code, const std::string& title, const std::string& content,
                                       std::string_view wrapper) {
    if (title.empty()) GAME_LOG_T(AnnounceTag, "公告标题为空");
    if (content.empty()) GAME_LOG_T(AnnounceTag, "公告内容为空");
    const auto pickedTitle = PickLanguage(title, code, wrapper);
    const auto pickedContent = PickLanguage(content, code, wrapper);
    if (!pickedTitle || !pickedContent) return std::nullopt;
    return AnnounceTexts{*pickedTitle, *pickedContent};
}

} // namespace

void AnnounceController::OnModuleInitialize() {
    model_ = GetModel<AnnounceModel>();
    // Calibrating the clock can shift game time against the expiry times, so the timer is computed
    // again.
    session_.Add(EventDispatcher::Listen(EventDef::CalibrateTime,
                                         Bind<&AnnounceController::TryRegisterAnnouncementExpired>(this)));
}

// The clock listener and the fetch both belong to session_, so one End covers them. The list
// timers are held apart and have to be dropped too, since their callbacks use this object.
void AnnounceController::OnModuleUninitialize() {
    session_.End();
    nextListed_ = {};
    nextExpiry_ = {};
}

std::optional<AnnounceTexts> AnnounceController::CheckLanguage(std::string_view code, const std::string& title,
                                                               const std::string& content) {
    return PickTexts(code, title, content, "Arguments");
}

// --- the list

void AnnounceController::ReqAnnouncement(Action onSuccess) {
    session_.Run(Fetch(std::move(onSuccess)));
}

// Taken by value, `onSuccess` lives in the coroutine across the wait for the reply. It also runs
// when the reply holds no announcements, because ReceiveAnnouncement then returns normally.
Task<> AnnounceController::Fetch(Action onSuccess) {
    const std::string url = network::URLUtility::CombineUri({network::ServerEntry::EntryUrl(), "announcement"});
    const network::HttpRsp rsp = co_await network::NetManager::GetMessage(url);
    if (!rsp) {
        EngineLog::Error(rsp.ErrorCode == network::HttpRsp::NotSent
                             ? "获取公告错误"
                             : Format("获取公告失败, httpCode: {0}, url: {1}", rsp.ErrorCode, url));
        co_return;
    }
    // This catches a reply that can't be decoded as a whole. A single bad entry is dealt with in
    // ReceiveAnnouncement and doesn't get here.
    try {
        ReceiveAnnouncement(rsp.RspContent);
    } catch (const FormatException& error) {
        EngineLog::Error("获取公告错误 " + std::string(error.what()));
        co_return;
    }
    if (onSuccess) onSuccess();
}

void AnnounceController::ReceiveAnnouncement(const std::string& body) {
    const auto reply = protocol::Decode<protocol::AnnouncementRsp>(body);
    // An empty reply changes nothing: the entries and the version stay as they were.
    if (reply.List.empty()) return;
    std::vector<protocol::Announcement> announcements;
    // Each element is itself a JSON text, so it is parsed within its own try block and a bad one
    // costs only itself.
    for (const std::string& text : reply.List) {
        try {
            if (!text.empty()) announcements.push_back(protocol::FromJson<protocol::Announcement>(text));
        } catch (const FormatException& error) {
            EngineLog::Error("Skipped an invalid announcement: " + std::string(error.what()));
        }
    }
    RefreshAnnouncement(reply.Version, announcements);
    // Has to stand between the two calls around it. The flags can only be set on entries that are
    // in the model, and the save that follows would otherwise write the fetched entries to the
    // archive as unread.
    model_->UpdateReadStatus();
    RefreshAnnounceState();
}

void AnnounceController::OnPushAnnouncement(const protocol::PushAnnouncementS2C& push) {
    if (push.List.empty()) return;
    RefreshAnnouncement(push.Version, push.List);
    RefreshAnnounceState();
}

// Merges into the list instead of replacing it: entries that the update doesn't mention stay. Both
// callers must save and raise the change afterwards, as nothing here does so.
void AnnounceController::RefreshAnnouncement(int64_t version, std::span<const protocol::Announcement> announcements) {
    model_->Version = version;
    for (const protocol::Announcement& one : announcements) {
        // Passes false because the callers save and notify once for the whole batch.
        if (one.IsDeleted) model_->Remove(one.Id, false);
        if (one.IsDeleted || one.ExpiredTime < Now()) continue;
        if (const auto texts = CheckLanguage(LanguageCode(), one.Title, one.Content))
            model_->Upsert(
                Make<AnnounceData>(one.Id, texts->Title, texts->Content, one.CreatedTime, one.ExpiredTime, one.IsTop));
        else
            GAME_LOG_T(AnnounceTag, "ID是{0}的公告没有{1}语言的内容", one.Id, LanguageCode());
    }
    // Upsert appends new entries at the end, so the display order has to be restored after the
    // loop.
    model_->Sort();
    TryRegisterAnnouncementListed();
    TryRegisterAnnouncementExpired();
}

// Works on a copy, so entries that aren't due yet stay in the model for the timer to find. An
// entry created at 100 is left out at game time 99 and included at 100. Before the module has its
// model, the list is empty.
std::vector<Ref<AnnounceData>> AnnounceController::GetAnnounceDataList() const {
    if (!model_) return {};
    std::vector<Ref<AnnounceData>> list = model_->AnnounceDataList;
    std::erase_if(list, [](const Ref<AnnounceData>& entry) { return entry->CreatedTime > Now(); });
    return list;
}

bool AnnounceController::HasUnRead() const {
    return std::ranges::any_of(GetAnnounceDataList(), [](const Ref<AnnounceData>& entry) { return !entry->IsRead(); });
}

void AnnounceController::RemoveAnnouncements(const std::vector<std::string>& ids) {
    model_->Remove(ids);
}

void AnnounceController::RefreshAnnounceState() {
    model_->SaveArchive();
    RaiseChanged();
}

// There are two audiences: the global event makes the red dots check again, and the model event
// reaches the views.
void AnnounceController::RaiseChanged() {
    EventDispatcher::TriggerEvent(EventDef::AnnounceChange);
    model_->SendEvent(ModelEvent::OnAnnounceChanged);
}

// Each future entry is announced when its time comes.
void AnnounceController::TryRegisterAnnouncementListed() {
    // INT64_MAX means that nothing is pending. With entries created at 50, 120 and 200 and game
    // time 100, the timer is set for 120; when it fires, 120 is no longer in the future and the
    // next one is set for 200.
    int64_t next = INT64_MAX;
    for (const Ref<AnnounceData>& entry : model_->AnnounceDataList)
        if (entry->CreatedTime > Now()) next = std::min(next, entry->CreatedTime);
    nextListed_ = {};
    if (next == INT64_MAX) return;
    nextListed_ = TimeEventController::At(next, [this] {
        RaiseChanged();
        TryRegisterAnnouncementListed();
    });
}

// Only the earliest expiry gets a timer. An empty list, or one whose entries all expire at
// INT64_MAX, sets none.
void AnnounceController::TryRegisterAnnouncementExpired() {
    int64_t next = INT64_MAX;
    for (const Ref<AnnounceData>& entry : model_->AnnounceDataList) next = std::min(next, entry->ExpiredTime);
    nextExpiry_ = {};
    if (next != INT64_MAX) nextExpiry_ = TimeEventController::At(next, [this] { OnAnnouncementExpiredCallback(); });
}

void AnnounceController::OnAnnouncementExpiredCallback() {
    // The ids are collected first, because removing an entry during the walk would invalidate the
    // iteration.
    std::vector<std::string> expired;
    // The comparison includes equality: the timer is set for the very second of expiry, and an
    // entry kept then would be picked again for the next timer.
    for (const Ref<AnnounceData>& entry : model_->AnnounceDataList)
        if (entry->ExpiredTime <= Now()) expired.push_back(entry->ID);
    RemoveAnnouncements(expired);
    // Removing the entries has already saved the archive and told the views, so only the global
    // event is left to raise.
    if (!expired.empty())
        EventDispatcher::TriggerEvent(EventDef::AnnounceChange); // an unread one may have had a red dot
    TryRegisterAnnouncementExpired();
}

// --- planned maintenance

void AnnounceController::OnReceiveUpdateMaintainPlan(const protocol::MaintainPlanS2C& plan) {
    GAME_LOG_T(AnnounceTag, "收到一条推送的维护公告消息");
    if (plan.StartTime <= 0) { // cancelled
        ForceAnnouncer::Close();
        return ResetMaintainPlan();
    }
    // Nothing has been changed up to here, so if the language is missing, an earlier plan stays in
    // force with its timers.
    const auto texts = PickTexts(LanguageCode(), plan.Title, plan.Content, {});
    if (!texts) {
        GAME_LOG_T(AnnounceTag, "标题是{0}的公告没有{1}语言的内容", plan.Title, LanguageCode());
        return;
    }
    // Stored before anything is shown, since the banner reads its texts from here when it
    // refreshes.
    MaintainPlanData = AnnounceTexts{WithTimeZone(texts->Title), WithTimeZone(texts->Content)};
    MaintainPlanStartTime = plan.StartTime;
    // A start at 10000 with 600 seconds ahead is shown from 9400 on.
    MaintainPlanShowTime = plan.StartTime - plan.ShowAheadSeconds;
    // The timers of an earlier plan must go, or they would show the banner or restart the client
    // at the old times.
    showPlan_ = {};
    startPlan_ = {};
    // A plan can be moved to a later time while its banner is open. The banner then closes, and
    // both flags go back until the new time to show it.
    if (MaintainPlanShowTime > Now()) {
        ForceAnnouncer::Close();
        IsShowMaintainPlaning = NeedShowMaintainPlan = false;
        showPlan_ = TimeEventController::At(MaintainPlanShowTime, [this] { ShowMaintainPlan(); });
    } else {
        ShowMaintainPlan();
    }
    // If the start has already passed, the client restarts at once and no timer is set.
    if (MaintainPlanStartTime < Now()) return StartMaintainPlan();
    startPlan_ = TimeEventController::At(MaintainPlanStartTime, [this] { StartMaintainPlan(); });
    // Brings a banner that was already open up to date with the new texts and start time.
    SendCmd(UICMD::RefreshMaintainAnnounceUI);
}

void AnnounceController::ShowMaintainPlan() {
    IsShowMaintainPlaning = true;
    // On the login stage the banner waits for ShowHeldBackMaintainPlan, unless the story video is
    // playing, over which it is shown at once.
    NeedShowMaintainPlan = IsInLoginStage() && !UIManager::Instance().IsShowing<StoryVideoView>();
    if (!NeedShowMaintainPlan) ForceAnnouncer::Show(MaintainPlanStartTime);
}

bool AnnounceController::ReopenMaintainPlan() {
    if (!IsShowMaintainPlaning || !MaintainPlanData) return false;
    ForceAnnouncer::Show(MaintainPlanStartTime);
    // The command makes the banner refresh, which picks its position for the stage that is now
    // current.
    SendCmd(UICMD::SetMaintainAnnounceUIPos);
    return true;
}

void AnnounceController::ShowHeldBackMaintainPlan() {
    // The exchange clears the flag, so a held back banner is shown once, however often this is
    // called.
    if (std::exchange(NeedShowMaintainPlan, false) && MaintainPlanData) ForceAnnouncer::Show(MaintainPlanStartTime);
}

void AnnounceController::StartMaintainPlan() {
    // Comes before the restart, so that no flag or timer of this plan is left to show the banner
    // or restart the client again.
    ResetMaintainPlan();
    ForceAnnouncer::Close();
    Restart();
}

// A changed plan doesn't pass through here, so the banner's display state survives a new start
// time but not a cancellation.
void AnnounceController::ResetMaintainPlan() {
    NeedShowMaintainPlan = IsShowMaintainPlaning = false;
    MaintainPlanShowTime = MaintainPlanStartTime = 0;
    MaintainPlanUIType = 0;
    MaintainPlanData.reset();
    showPlan_ = {};
    startPlan_ = {};
}

} // namespace client
