#include "client/run/RoguelikeRecordUploader.h"

#include "base/EngineLog.h"
#include "base/Files.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "client/features/adventure/BattleBreakPointController.h"
#include "client/run/BattleArchive.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/services/ARPGBasicConfig.h"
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

constexpr const char* MenifestFile = "upload_manifest.txt";
constexpr size_t MostTasks = 1000;
constexpr int32_t LogTimeoutSeconds = 5;

int64_t Now() {
    return TimeController::Instance().GetGameTime();
}

template <class... Args>
void Log(std::string_view text, const Args&... args) {
    GAME_LOG(text, args...);
}

// Of each time that the fight was played, as far as they are still there.
template <class PathOf>
std::vector<std::filesystem::path> FilesOf(const RoguelikeRecordUploader::UploadTask& task, PathOf pathOf) {
    std::vector<std::filesystem::path> files;
    for (const int32_t number : task.validFightNums)
        if (auto path = pathOf(Format("{0}_{1}", task.fightID, number)); std::filesystem::exists(path))
            files.push_back(std::move(path));
    return files;
}

void Delete(const std::vector<std::filesystem::path>& files) {
    std::error_code error;
    for (const auto& file : files) std::filesystem::remove(file, error);
}

} // namespace

void RoguelikeRecordUploader::OnInitialize() {
    try {
        if (const auto text = Folders::Persistent().Read(MenifestFile)) menifest_ = FromJson<UploadMenifest>(*text);
        if (menifest_.tasks.size() > MostTasks) menifest_.tasks.resize(MostTasks);
    } catch (const Exception&) {
        menifest_ = {}; // it is written anew with the next task
    }
    worker_.Run(Work());
}

void RoguelikeRecordUploader::AddUploadTask(int32_t levelID, config::PlayMode playMode, const std::string& logUploadUrl,
                                            const std::string& recordUploadUrl, int32_t timeoutSeconds) {
    const auto info = BattleArchive::LoadInfo(levelID, playMode, BattleBreakPointController::Instance().Model().Key);
    if (!info || menifest_.tasks.size() >= MostTasks) {
        GAME_ERROR("Failed to load fight info while attmptting to add upload task.");
        return;
    }
    Log("[Upload] AddUploadTask {0}.", info->fightID);
    menifest_.tasks.push_back({.levelID = levelID,
                               .playMode = static_cast<int32_t>(playMode),
                               .fightID = info->fightID,
                               .validFightNums = info->validFightNums,
                               .logUploadUrl = logUploadUrl,
                               .recordUploadUrl = recordUploadUrl,
                               .createTaskTime = Now(),
                               .timeout = timeoutSeconds});
    WriteMenifest();
}

bool RoguelikeRecordUploader::IsStale(const UploadTask& task) {
    return Now() - task.createTaskTime > task.timeout ||
           task.tryCount >= ARPGBasicConfig::Instance().MaxUploadCountPerItem;
}

bool RoguelikeRecordUploader::IsDue(const UploadTask& task) {
    return Now() - task.lastFailUploadingTime > ARPGBasicConfig::Instance().FailReUploadInterval;
}

// One after the other; those that failed rest for a while.
Task<> RoguelikeRecordUploader::Work() {
    for (;;) {
        std::erase_if(menifest_.tasks, IsStale);
        const auto next = std::ranges::find_if(menifest_.tasks, IsDue);
        if (next == menifest_.tasks.end()) {
            co_await Seconds(1, TimeKind::Unscaled);
            continue;
        }
        UploadTask task = *next;
        try {
            co_await UploadOne(task);
            continue;
        } catch (const Exception& error) {
            EngineLog::Error(std::string("A fight can't be uploaded: ") + error.what());
        }
        task.lastFailUploadingTime = Now();
        Store(task);
    }
}

Task<> RoguelikeRecordUploader::UploadOne(UploadTask task) {
    if (!task.isLogUploaded) co_await UploadLogs(task);
    if (!task.isRecordUploaded) {
        const double begin = Time::RealSinceStart();
        const bool isUploaded = co_await UploadRecords(task);
        if (!isUploaded) {
            Log("[Upload] put task {0} to pending list.", task.fightID);
            task.totalUploadingDuration += static_cast<int32_t>((Time::RealSinceStart() - begin) * 1000);
            task.lastFailUploadingTime = Now();
            Store(task);
            co_return;
        }
        task.isRecordUploaded = true;
        task.status = static_cast<int32_t>(TaskStatus::NotNoticedServer);
        Store(task);
        EventTracker::TrackUploadingFightRecord(task.levelID, task.fightID, true, task.fileBytes, task.createTaskTime,
                                                Now(), std::max(static_cast<int32_t>(TaskCount()) - 1, 0),
                                                task.recordUploadUrl, task.logUploadUrl);
    }
    const protocol::FightUploadedC2S notice{.FightId = task.fightID};
    const network::CallOptions options{.useMask = false};
    const auto reply = co_await network::NetManager::CallAsync<protocol::MessageID::FightUploaded>(notice, options);
    if (!reply) {
        // The records are there; the server hears of it later.
        task.lastFailUploadingTime = Now();
        Store(task);
        co_return;
    }
    Log("[Upload] noticed server successfully uploading record {0}.", task.fightID);
    Delete(FilesOf(task, RoguelikeRecorder::GetRecordPath));
    Remove(task);
}

Task<bool> RoguelikeRecordUploader::UploadRecords(UploadTask& task) {
    const auto files = FilesOf(task, RoguelikeRecorder::GetRecordPath);
    if (files.empty()) { // newer ones took their place
        task.timeout = 0;
        co_return false;
    }
    const auto zip = [files] { return ZipUtil::ZipFilesToStream(files, true); };
    const std::string body = co_await InBackground(zip);
    task.fileBytes = static_cast<int32_t>(body.size());
    Log("[Upload] compressed {0} record files of {1}.", files.size(), task.fightID);
    const ARPGBasicConfig& config = ARPGBasicConfig::Instance();
    for (int i = 0; i < config.MaxUploadCountPerRound; i++) {
        const double begin = Time::UnscaledNow();
        task.tryCount++;
        if (co_await UploadFile("records", task.recordUploadUrl, body, config.UploadInterval)) co_return true;
        const double passed = Time::UnscaledNow() - begin;
        if (passed < config.UploadInterval)
            co_await Seconds(static_cast<float>(config.UploadInterval - passed), TimeKind::Unscaled);
    }
    co_return false;
}

// Once, whatever comes of it.
Task<> RoguelikeRecordUploader::UploadLogs(UploadTask& task) {
    const auto files = FilesOf(task, [](const std::string& name) {
        return Folders::Persistent().Root() / "fight_log" / ("[Game]" + name + ".txt");
    });
    if (!files.empty() && !task.logUploadUrl.empty()) {
        const auto zip = [files] { return ZipUtil::ZipFilesToStream(files, true); };
        const std::string body = co_await InBackground(zip);
        Log("[Upload] compressed {0} log files.", files.size());
        co_await UploadFile("logs", task.logUploadUrl, body, LogTimeoutSeconds);
    }
    task.isLogUploaded = true;
    Store(task);
    Delete(files);
}

Task<bool> RoguelikeRecordUploader::UploadFile(std::string name, std::string address, std::string body,
                                               int32_t timeoutSeconds) {
    const HttpRequest request{.uri = address,
                              .method = "PUT",
                              .body = std::move(body),
                              .headers = {"Content-Type: application/json"},
                              .timeoutSeconds = static_cast<double>(timeoutSeconds)};
    const HttpResponse response = co_await HttpClient::Send(request);
    const std::string shown = address.substr(0, address.find('?')); // what follows is a signature
    if (response.status >= 200 && response.status < 300) {
        Log("[Upload] successfully uploaded {0} with url:{1}", name, shown);
        co_return true;
    }
    GAME_ERROR("[Upload] failed to upload {0} with url:{1}\t{2} {3}", name, shown, response.status, response.error);
    co_return false;
}

// --- what is left to do

void RoguelikeRecordUploader::Store(const UploadTask& task) {
    const auto found = std::ranges::find(menifest_.tasks, task.fightID, &UploadTask::fightID);
    if (found != menifest_.tasks.end()) *found = task;
    WriteMenifest();
}

void RoguelikeRecordUploader::Remove(const UploadTask& task) {
    std::erase_if(menifest_.tasks, [&](const UploadTask& one) { return one.fightID == task.fightID; });
    WriteMenifest();
}

void RoguelikeRecordUploader::WriteMenifest() const {
    try {
        Folders::Persistent().Write(MenifestFile, ToJson(menifest_, true));
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
    }
}

} // namespace client
