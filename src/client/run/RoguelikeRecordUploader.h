// Uploads the records and action logs of finished fights when the server asks for them. Tasks run one at a time and
// are kept in upload_manifest.txt, so they survive a restart. Zipping, transfers and deletion run on other threads; all
// state belongs to the main thread.
#pragma once

#include "base/OwnerScope.h"
#include "base/TypeInfo.h"
#include "client/Names.h"
#include "config/enums/PlayMode.h"
#include "engine/core/Singleton.h"

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

namespace client {

class RoguelikeRecordUploader final : public engine::Singleton<RoguelikeRecordUploader, engine::InClient> {
public:
    enum class TaskStatus : int32_t { NotStarted, NotNoticedServer };

    struct UploadTask {
        int32_t levelID = 0;
        int32_t playMode = 0;
        std::string fightID;
        std::vector<int32_t> validFightNums;
        std::string logUploadUrl;
        std::string recordUploadUrl;
        int64_t createTaskTime = 0;         // seconds since 1970
        int64_t lastFailUploadingTime = 0;  // 0 before the first failed round
        int32_t timeout = 0;                // seconds after createTaskTime
        int32_t totalUploadingDuration = 0; // milliseconds spent in failed rounds
        int32_t tryCount = 0;               // attempts of failed rounds
        int32_t fileBytes = 0;
        bool isLogUploaded = false;
        bool isRecordUploaded = false;
        int32_t status = 0; // TaskStatus
        BASE_RECORD(UploadTask, levelID, playMode, fightID, validFightNums, logUploadUrl, recordUploadUrl,
                    createTaskTime, lastFailUploadingTime, timeout, totalUploadingDuration, tryCount, fileBytes,
                    isLogUploaded, isRecordUploaded, status)
    };

    struct UploadMenifest {
        std::vector<UploadTask> tasks;
        BASE_RECORD(UploadMenifest, tasks)
    };

    // Queues the fight that is ending now. Must be called while the break-point model still holds the fight's key.
    void AddUploadTask(int32_t levelID, config::PlayMode playMode, const std::string& logUploadUrl,
                       const std::string& recordUploadUrl, int32_t timeoutSeconds);
    size_t TaskCount() const { return menifest_.tasks.size(); }

private:
    void OnInitialize() override;
    void OnUninitialize() override { scope_.End(); }

    void ReadMenifest();
    void WriteMenifest() const;
    // Returns null for a task that has been removed.
    UploadTask* Find(const std::string& fightID);
    void Remove(const std::string& fightID);

    Task<> CheckPendingTasksRegularly();
    void CheckPendingTasks();
    void Enqueue(const std::string& fightID);

    Task<> Work();
    Task<> UploadOne(UploadTask task);
    Task<> UploadLogs(UploadTask task);
    Task<> UploadRecords(UploadTask task);
    void Postpone(const std::string& fightID, int32_t attempts, int32_t milliseconds);
    Task<bool> NoticeServer(std::string fightID);
    void Track(const UploadTask& task, bool success) const;

    UploadMenifest menifest_;
    std::deque<std::string> awaiting_; // fight ids; the first one is being worked on
    OwnerScope scope_;
};

} // namespace client
