/*
 * Uploads the records and action logs of fights, and keeps the unfinished tasks in a manifest on
 * disk so that they outlast a restart. New tasks and those found due by the regular check pass
 * through one queue, which a single Work loop empties from the front. Logs get one try; records
 * are tried again after a rest until they arrive or the task is too old or tried too often. Since
 * the manifest changes while uploads wait, tasks are looked up by fight id after each wait.
 */
#include "client/run/RoguelikeRecordUploader.h"

#include "base/EngineLog.h"
#include "base/Files.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "client/run/BattleArchive.h"
#include "client/run/CurrentRun.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/RunRecords.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/utility/Utility.h"
#include "client/utility/ZipUtil.h"
#include "framework/time/TimeController.h"
#include "network/NetManager.h"
#include "platform/files/Folders.h"
#include "platform/http/HttpClient.h"
#include "platform/loop/Background.h"
#include "platform/time/Time.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

namespace {

using UploadTask = RoguelikeRecordUploader::UploadTask;
using FileList = std::vector<std::filesystem::path>;

constexpr const char* MenifestFile = "upload_manifest.txt";
constexpr size_t MaxUploadTasks = 1000;
constexpr int32_t LogTimeoutSeconds = 5;
constexpr double SlowestLine = 1000; // bytes a second: the records and logs of a fight share a line of 32 kbit/s

int64_t GameSeconds() {
    return TimeController::Instance().GetGameTime();
}

// Age and attempts both end a task. One created at second 1000 with a time-out of 600 is dropped
// from second 1601 on. tryCount adds up single attempts, not rounds.
bool ShouldDrop(const UploadTask& task) {
    return task.createTaskTime < GameSeconds() - task.timeout ||
           task.tryCount >= ARPGBasicConfig::Instance().MaxUploadCountPerItem;
}

std::filesystem::path ActionLogFolder() {
    return Folders::Persistent().Root() / "fight_log";
}

// The record name "7-1_0" gives "[Game]7-1_0.txt" in the log folder.
std::filesystem::path ActionLogPath(const std::string& recordName) {
    return ActionLogFolder() / ("[Game]" + recordName + ".txt");
}

// One file for each stretch of the fight, as far as they still exist.
FileList ExistingFiles(const UploadTask& task, std::filesystem::path (*pathOf)(const std::string&)) {
    FileList files;
    // With an error code, a path that can't be examined counts as missing instead of throwing.
    std::error_code error;
    for (const int32_t number : task.validFightNums)
        if (auto path = pathOf(Format("{0}_{1}", task.fightID, number)); std::filesystem::exists(path, error))
            files.push_back(std::move(path));
    return files;
}

// Zips the files, and leaves a copy of the archive in the action-log folder.
Task<std::string> ZipUploadBody(FileList files, std::string name) {
    // The lambda holds its own copies of the list and the path, so the background work doesn't
    // depend on the caller's variables.
    const auto zip = [files, path = ActionLogFolder() / name] {
        std::string body = ZipUtil::ZipFilesToStream(files, true);
        // The name is fixed for each kind of archive, so the copy from the previous task is
        // replaced.
        WriteFile(path, body);
        return body;
    };
    co_return co_await InBackground(zip);
}

Task<> DeleteFiles(FileList files) {
    const auto remove = [files] {
        std::error_code error;
        // Errors are ignored, so one file that is gone or locked doesn't keep the others from
        // being removed.
        for (const auto& file : files) std::filesystem::remove(file, error);
        return true;
    };
    co_await InBackground(remove);
}

// The time for sending the file comes on top of the time-out.
Task<bool> UploadFile(std::string name, std::string address, std::string body, int32_t timeoutSeconds) {
    // Must be worked out before the body is moved into the request. A body of 60000 bytes adds 60
    // seconds.
    const double sending = static_cast<double>(body.size()) / SlowestLine;
    const HttpRequest request{.uri = address,
                              .method = "PUT",
                              .body = std::move(body),
                              .headers = {"Content-Type: application/json"},
                              .timeoutSeconds = timeoutSeconds + sending};
    const HttpResponse response = co_await HttpClient::Send(request);
    if (response.status >= 200 && response.status < 300) {
        GAME_LOG("[Upload] successfully uploaded {0} with url:{1}", name, WithoutCredentials(address));
        co_return true;
    }
    GAME_ERROR("[Upload] failed to upload {0} with url:{1}\t{2} {3}", name, WithoutCredentials(address),
               response.status, response.error);
    co_return false;
}

struct UploadResult {
    bool success = false;
    int32_t duration = 0; // milliseconds
    int32_t attempts = 0;
};

// One round of attempts, which start at least UploadInterval apart.
Task<UploadResult> UploadRecord(std::string address, std::string body) {
    // Serves both as the time-out of an attempt, before sending time is added, and as the least
    // distance between two starts.
    const int32_t interval = ARPGBasicConfig::Instance().UploadInterval;
    const int32_t maxAttempts = ARPGBasicConfig::Instance().MaxUploadCountPerRound;
    const double begin = Time::UnscaledNow();
    UploadResult result;
    while (!result.success && result.attempts < maxAttempts) {
        const double attemptBegin = Time::UnscaledNow();
        // Counted before the upload, so a failed attempt is included in what Postpone adds to the
        // task.
        result.attempts++;
        result.success = co_await UploadFile("records", address, body, interval);
        // With an interval of 10 seconds, an attempt that fails after 4 is followed by a wait of
        // 6. The wait also follows the last failed attempt and is part of the duration.
        const double rest = interval - (Time::UnscaledNow() - attemptBegin);
        if (!result.success && rest > 0) co_await Seconds(static_cast<float>(rest), TimeKind::Unscaled);
    }
    result.duration = static_cast<int32_t>((Time::UnscaledNow() - begin) * 1000);
    co_return result;
}

} // namespace

void RoguelikeRecordUploader::OnInitialize() {
    // The manifest has to be there first, because the regular check begins with a pass over its
    // tasks.
    ReadMenifest();
    scope_.Run(CheckPendingTasksRegularly());
}

void RoguelikeRecordUploader::AddUploadTask(int32_t levelID, config::PlayMode playMode, const std::string& logUploadUrl,
                                            const std::string& recordUploadUrl, int32_t timeoutSeconds) {
    const auto info = BattleArchive::LoadInfo(levelID, playMode, CurrentRun::Instance().Key);
    if (!info) return GAME_ERROR("Failed to load fight info while attmptting to add upload task.");
    // A fight has at most one task. Adding it again changes nothing, and the first addresses stay
    // in use.
    if (Find(info->fightID)) return;
    if (menifest_.tasks.size() >= MaxUploadTasks) return GAME_ERROR("[Upload] too many tasks are waiting.");
    GAME_LOG("[Upload] AddUploadTask {0}.", info->fightID);
    menifest_.tasks.push_back({.levelID = levelID,
                               .playMode = static_cast<int32_t>(playMode),
                               .fightID = info->fightID,
                               .validFightNums = info->validFightNums,
                               .logUploadUrl = logUploadUrl,
                               .recordUploadUrl = recordUploadUrl,
                               .createTaskTime = GameSeconds(),
                               .timeout = timeoutSeconds});
    // Saved before the upload begins, so the task is still known if the client ends in the middle
    // of it.
    WriteMenifest();
    Enqueue(info->fightID);
}

// --- the manifest

void RoguelikeRecordUploader::ReadMenifest() {
    try {
        if (const auto text = Folders::Persistent().Read(MenifestFile)) menifest_ = FromJson<UploadMenifest>(*text);
    } catch (const Exception&) {
        menifest_ = {}; // overwritten with the next task
    }
    // Fight ids become the names of files that are uploaded and deleted.
    std::erase_if(menifest_.tasks, [](const UploadTask& task) { return !IsValidFightID(task.fightID); });
    if (menifest_.tasks.size() > MaxUploadTasks) menifest_.tasks.resize(MaxUploadTasks);
}

void RoguelikeRecordUploader::WriteMenifest() const {
    // A failed write is only logged. The tasks in memory stay in use, and the next change tries to
    // write them again.
    try {
        Folders::Persistent().Write(MenifestFile, ToJson(menifest_, true));
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
    }
}

// The pointer leads into the vector, so adding, removing or reordering tasks can make it stale.
// Don't keep it across a co_await.
UploadTask* RoguelikeRecordUploader::Find(const std::string& fightID) {
    const auto found = std::ranges::find(menifest_.tasks, fightID, &UploadTask::fightID);
    return found == menifest_.tasks.end() ? nullptr : &*found;
}

void RoguelikeRecordUploader::Remove(const std::string& fightID) {
    std::erase_if(menifest_.tasks, [&](const UploadTask& task) { return task.fightID == fightID; });
    WriteMenifest();
}

// --- the queue

Task<> RoguelikeRecordUploader::CheckPendingTasksRegularly() {
    for (;;) {
        CheckPendingTasks();
        const auto interval = static_cast<float>(ARPGBasicConfig::Instance().CheckFailReUploadInterval);
        // Waiting at least one second keeps an interval of zero from turning this into a busy
        // loop.
        co_await Seconds(std::max(1.0f, interval), TimeKind::Unscaled);
    }
}

void RoguelikeRecordUploader::CheckPendingTasks() {
    GAME_LOG("[Upload] Check if add pending tasks to queue.");
    // The front of the queue is the task being uploaded. It must not be dropped here, because
    // UploadRecords uses its entry after waiting without testing that it is still there.
    const std::string current = awaiting_.empty() ? "" : awaiting_.front();
    const auto isDropped = [&](const UploadTask& task) { return task.fightID != current && ShouldDrop(task); };
    if (std::erase_if(menifest_.tasks, isDropped) > 0) WriteMenifest();

    // At second 5000 with a rest of 300, only tasks that last failed before second 4700 are due.
    const int64_t restedSince = GameSeconds() - ARPGBasicConfig::Instance().FailReUploadInterval;
    // The ids are gathered first, so the walk over the tasks is over before Enqueue can start
    // Work, which changes them.
    std::vector<std::string> due;
    // Goes backwards, so the tasks added or postponed last are queued first.
    for (auto task = menifest_.tasks.rbegin(); task != menifest_.tasks.rend(); ++task)
        if (task->lastFailUploadingTime < restedSince && std::ranges::count(awaiting_, task->fightID) == 0)
            due.push_back(task->fightID);
    for (const std::string& fightID : due) {
        GAME_LOG("[Upload] Add task {0} to queue.", fightID);
        Enqueue(fightID);
    }
}

void RoguelikeRecordUploader::Enqueue(const std::string& fightID) {
    awaiting_.push_back(fightID);
    // Work keeps the current id at the front until it is done. A size of 1 therefore means that
    // the queue was empty and no loop is running; any larger size leaves the id to the running
    // one.
    if (awaiting_.size() == 1) scope_.Run(Work());
}

Task<> RoguelikeRecordUploader::Work() {
    for (; !awaiting_.empty(); awaiting_.pop_front()) {
        const UploadTask* task = Find(awaiting_.front());
        // The task may have been dropped while its id was waiting. The loop's step still takes the
        // id off the queue.
        if (!task) continue;
        const UploadTask copy = *task; // the manifest changes while the upload runs
        co_await UploadOne(copy);
    }
}

// --- one task

Task<> RoguelikeRecordUploader::UploadOne(UploadTask task) {
    // Tested again because the task can have grown too old while it waited in the queue.
    if (ShouldDrop(task)) {
        Remove(task.fightID);
        Track(task, false);
        co_return;
    }
    // Both parts run at the same time.
    Task<> records = UploadRecords(task);
    Task<> logs = UploadLogs(task);
    // Both parts are awaited before Work goes on, so the id stays at the front, and its entry
    // protected from the pending check, until neither needs it.
    co_await logs;
    co_await records;
    GAME_LOG("[Upload] finished to upload a record.");
}

// Tried once, whatever the outcome.
Task<> RoguelikeRecordUploader::UploadLogs(UploadTask task) {
    // A task that comes back for its records doesn't send its logs again.
    if (task.isLogUploaded) co_return;
    const FileList files = ExistingFiles(task, ActionLogPath);
    GAME_LOG("[Upload] compressed {0} log files.", files.size());
    try {
        const std::string body = co_await ZipUploadBody(files, "logs.zip");
        co_await UploadFile("logs", task.logUploadUrl, body, LogTimeoutSeconds);
    } catch (const Exception& error) {
        EngineLog::Error(std::string("The logs of a fight can't be zipped: ") + error.what());
    }
    // The records run alongside, and their notice may have removed the task by now, so a missing
    // entry is normal here.
    if (UploadTask* stored = Find(task.fightID)) {
        stored->isLogUploaded = true;
        WriteMenifest();
    }
    // Comes after the flag is saved, so a later round doesn't look for logs that are already
    // deleted.
    co_await DeleteFiles(files);
}

Task<> RoguelikeRecordUploader::UploadRecords(UploadTask task) {
    // The records arrived in an earlier round but the server wasn't told, so only the notice is
    // repeated.
    if (task.isRecordUploaded) {
        const bool isNoticed = co_await NoticeServer(task.fightID);
        if (isNoticed) GAME_LOG("[Upload] retied noticing server successfully uploading record {0}.", task.fightID);
        co_return;
    }
    const FileList files = ExistingFiles(task, RoguelikeRecorder::GetRecordPath);
    // If zipping throws, this value stands and counts as one attempt, so a fight that can't be
    // zipped still reaches the limit and is dropped.
    UploadResult result{.attempts = 1};
    try {
        const std::string body = co_await ZipUploadBody(files, "records.zip");
        // Kept in the manifest because Track reports the size, even when the task is dropped in a
        // later round.
        Find(task.fightID)->fileBytes = static_cast<int32_t>(body.size());
        GAME_LOG("[Upload] compressed {0} record files of {1}.", files.size(), task.fightID);
        result = co_await UploadRecord(task.recordUploadUrl, body);
    } catch (const Exception& error) {
        EngineLog::Error(std::string("The records of a fight can't be zipped: ") + error.what());
    }
    if (!result.success) co_return Postpone(task.fightID, result.attempts, result.duration);

    GAME_LOG("[Upload] uploaded {0} record files of {1}.", files.size(), task.fightID);
    // Looked up anew after the upload. The reference is used only up to the next wait, during
    // which the entry may move or vanish.
    UploadTask& stored = *Find(task.fightID);
    stored.status = static_cast<int32_t>(TaskStatus::NotNoticedServer);
    stored.isRecordUploaded = true;
    // Saved before the notice, so that if the notice fails or the client ends, the next round
    // doesn't upload the records again.
    WriteMenifest();
    // Has to come before NoticeServer, which removes the entry that stored refers to.
    Track(stored, true);
    const bool isNoticed = co_await NoticeServer(task.fightID);
    if (!isNoticed) co_return;
    GAME_LOG("[Upload] noticed server successfully uploading record {0}.", task.fightID);
    // The record files are deleted only once the notice has gone through; until then they stay on
    // disk.
    co_await DeleteFiles(files);
}

void RoguelikeRecordUploader::Postpone(const std::string& fightID, int32_t attempts, int32_t milliseconds) {
    GAME_LOG("[Upload] put task {0} to pending list.", fightID);
    const auto task = std::ranges::find(menifest_.tasks, fightID, &UploadTask::fightID);
    // The sum is formed in 64 bits and capped at INT32_MAX, so many long rounds can't overflow the
    // stored total.
    task->totalUploadingDuration =
        static_cast<int32_t>(std::min<int64_t>(int64_t{task->totalUploadingDuration} + milliseconds, INT32_MAX));
    task->tryCount += attempts;
    task->lastFailUploadingTime = GameSeconds();
    // Moves the task to the end: A, B, C becomes B, C, A when A is postponed. The iterator then no
    // longer points to it unless it was last, so its fields are set before.
    std::rotate(task, task + 1, menifest_.tasks.end());
    WriteMenifest();
}

// Ends the task whatever the server answers. Without a session the task stays for a later pending check.
Task<bool> RoguelikeRecordUploader::NoticeServer(std::string fightID) {
    if (!network::NetManager::IsStarted()) co_return false;
    const protocol::FightUploadedC2S notice{.FightId = fightID};
    co_await network::NetManager::CallAsync<protocol::MessageID::FightUploaded>(notice);
    // The session can end during the call. The notice then counts as not given, and the task
    // stays.
    if (!network::NetManager::IsStarted()) co_return false;
    // The id is the coroutine's own copy, so it outlives the entry that is erased here.
    Remove(fightID);
    co_return true;
}

void RoguelikeRecordUploader::Track(const UploadTask& task, bool success) const {
    // Leaves out the task itself, so the number means the same after a drop, when it is already
    // removed, and after a success, when it is still listed.
    const auto isOther = [&](const UploadTask& other) { return other.fightID != task.fightID; };
    const auto remaining = static_cast<int32_t>(std::ranges::count_if(menifest_.tasks, isOther));
    EventTracker::TrackUploadingFightRecord(task.levelID, task.fightID, success, task.fileBytes, task.createTaskTime,
                                            GameSeconds(), remaining, WithoutCredentials(task.recordUploadUrl),
                                            WithoutCredentials(task.logUploadUrl));
    GAME_LOG(
        "[Upload] 打点-上传战斗记录 device:{0} level:{1} fight:{2} success:{3} bytes:{4} start:{5} end:{6} "
        "remaining:{7} url:{8} logUrl:{9}",
        UserUtility::PublicDeviceId(), task.levelID, task.fightID, success, task.fileBytes, task.createTaskTime,
        GameSeconds(), remaining, WithoutCredentials(task.recordUploadUrl), WithoutCredentials(task.logUploadUrl));
}

} // namespace client
