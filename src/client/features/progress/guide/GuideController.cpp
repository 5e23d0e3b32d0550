/*
 * Keeps the finished guides, played comics and action counters in model_ and reports progress to
 * the server. Guides to mark or unmark wait in two lists until progressBatch_ calls SendProgress,
 * which sends each list as one request. The model is changed and saved before the reply arrives,
 * and NeedSync remembers that the server may disagree. Entering the adventure page then fetches
 * the server's list and hands it to the model.
 */
#include "client/features/progress/guide/GuideController.h"

#include "base/Logger.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/HallNavItem.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/NamedSteps.h"
#include "framework/event/EventDispatcher.h"
#include "protocol/Request.h"

#include <algorithm>
#include <utility>

namespace client {

CONTROLLER(GuideController)

NAMED_STEP_WITH(GuideController, InitByGuideData, protocol::InitGameGuideDataS2C) {
    GuideController::Instance().InitByGuideData(data);
}

namespace {

bool HasEntry(const auto& list, const auto& entry) {
    return std::ranges::find(list, entry) != list.end();
}

// Uses find because operator[] would add an entry for a missing key and doesn't work on a const
// map. A key that was never counted gives 0.
template <class Key>
int32_t TimesOf(const std::map<Key, int32_t>& times, Key key) {
    const auto entry = times.find(key);
    return entry == times.end() ? 0 : entry->second;
}

int32_t SumOf(const auto& times) {
    int32_t sum = 0;
    for (const auto& entry : times) sum += entry.second;
    return sum;
}

} // namespace

// The model made here gives the accessors something to read until OnModuleInitialize puts the one
// from GetModel in its place.
GuideController::GuideController()
    : model_(Make<GuideModel>()), progressBatch_(Bind<&GuideController::SendProgress>(this)) {}
GuideController::~GuideController() = default;

void GuideController::OnModuleInitialize() {
    // Clears what an earlier initialisation left, so that the listener isn't registered twice.
    OnModuleUninitialize();
    model_ = GetModel<GuideModel>();
    session_.Add(EventDispatcher::Listen(EventDef::EnteredHallView, [this](HallNavItem page) {
        if (page == HallNavItem::Adventure) RequestGetGuideFinished();
    }));
}

void GuideController::OnModuleUninitialize() {
    session_.End();
    requests_.Cancel();
    progressBatch_.Cancel();
    // Guides still queued at this point are in neither the model nor a request, so they are
    // forgotten.
    setGuideProgressList_.clear();
    unsetGuideProgressList_.clear();
}

// --- guides

bool GuideController::IsGuideFinished(int32_t guideID) const {
    // A guide that is only queued doesn't count yet. It does once SendFinished has added it to the
    // model.
    return HasEntry(model_->FinishedGuideIDs, guideID);
}

void GuideController::RequestSetGuideProgress(int32_t guideID) {
    // Asking twice before the batch runs still sends the ID once.
    if (!HasEntry(setGuideProgressList_, guideID)) setGuideProgressList_.push_back(guideID);
    progressBatch_.Request();
}

void GuideController::RequestUnsetGuideProgress(int32_t guideID) {
    if (!HasEntry(unsetGuideProgressList_, guideID)) unsetGuideProgressList_.push_back(guideID);
    progressBatch_.Request();
}

void GuideController::SendProgress() {
    // The finished guides go first. If a guide is in both lists and neither request is in flight,
    // it ends up unfinished in the model.
    SendFinished();
    SendUnfinished();
}

// What is queued while a request is in flight waits for its reply.
void GuideController::SendFinished() {
    using enum protocol::MessageID;
    if (setGuideProgressList_.empty() || requests_.IsInFlight(SetGuideProgress)) return;
    // Takes the whole list and leaves it empty, so guides queued from now on form the next
    // request.
    const std::vector<int32_t> ids = std::exchange(setGuideProgressList_, {});
    for (const int32_t id : ids)
        if (!IsGuideFinished(id)) model_->FinishedGuideIDs.push_back(id);
    // Saved before the request is made, so the progress is kept on the device whatever the server
    // answers.
    Archive::Save(*model_);
    NeedSync = true;
    const auto onReply = [this](const auto&) {
        // Unlocks that depend on finished guides are checked again only after the reply, not when
        // the model changes.
        UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::GuideComplete);
        // Picks up guides that were queued while this request was in flight. If both lists are
        // empty, the extra pass does nothing.
        progressBatch_.Request();
    };
    requests_.Ask<SetGuideProgress>({.Ids = ids}, onReply, {.failureLog = "标记引导为已完成失败, code: {0}"});
}

void GuideController::SendUnfinished() {
    using enum protocol::MessageID;
    // A list that has to wait isn't lost: the reply to the request in flight asks for the batch
    // again.
    if (unsetGuideProgressList_.empty() || requests_.IsInFlight(UnsetGuideProgress)) return;
    const std::vector<int32_t> ids = std::exchange(unsetGuideProgressList_, {});
    std::erase_if(model_->FinishedGuideIDs, [&](int32_t id) { return HasEntry(ids, id); });
    Archive::Save(*model_);
    NeedSync = true;
    requests_.Ask<UnsetGuideProgress>({.Ids = ids}, [this](const auto&) { progressBatch_.Request(); },
                                      {.failureLog = "标记引导为未完成失败, code: {0}"});
}

void GuideController::RequestGetGuideFinished() {
    // The flag is cleared before the request, so progress sent while the reply is under way sets
    // it again for the next visit to the page.
    if (!std::exchange(NeedSync, false)) return GAME_LOG_T("同步引导", "引导无变化，不需要同步");
    GAME_LOG_T("同步引导", "请求获取引导完成列表");
    requests_.Ask<protocol::MessageID::GetGuideFinished>({}, [this](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (reply.Code != protocol::Code::Success)
            return GAME_ERROR("向服务器获取引导完成列表失败, code: {0}, msg is NULL? {1}", reply.Code, !reply);
        // A successful reply without a body is taken as an empty list.
        model_->SyncFinishedGuideIDs(reply ? reply->Finished : std::vector<int32_t>());
    });
}

// --- comics

bool GuideController::HasPlayedComic(std::string_view comicName) const {
    return HasEntry(model_->FinishedComics, comicName);
}

void GuideController::RequestPlayedComic(const std::string& comicName) {
    // The name is captured by copy, because the caller's string may be gone when the reply
    // arrives. Unlike a guide, a comic enters the model only after the server has confirmed it.
    const auto onReply = [this, comicName](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (reply.Code != protocol::Code::Success) return GAME_ERROR("设置播放过的漫画失败, Code: {0}", reply.Code);
        // Two requests for the same comic can both succeed. The second reply is logged instead of
        // adding the name again.
        if (HasPlayedComic(comicName)) return GAME_ERROR("已经设置过该漫画播放完毕, " + comicName);
        model_->FinishedComics.push_back(comicName);
    };
    requests_.Ask<protocol::MessageID::PlayedComic>({.ComicName = comicName}, onReply);
}

// --- counters

int32_t GuideController::GetWeaponTakeOnTimes(config::Quality quality) const {
    return TimesOf(model_->QualityToWeaponTakeOnTimes, quality);
}

int32_t GuideController::GetAllQualityWeaponTakOnTimes() const {
    return SumOf(model_->QualityToWeaponTakeOnTimes);
}

int32_t GuideController::GetAwakenActiveTimes(int32_t heroID) const {
    return TimesOf(model_->HeroIdToAwakenActiveTimes, heroID);
}

int32_t GuideController::GetGashaponTimes(int32_t poolID) const {
    return TimesOf(model_->PoolIdToGashaponTimes, poolID);
}

int32_t GuideController::GetTotalGashaponTimes() const {
    return SumOf(model_->PoolIdToGashaponTimes);
}

} // namespace client
