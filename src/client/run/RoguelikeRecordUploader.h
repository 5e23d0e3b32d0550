// Sends the records and logs of fights where the server asks for them, in the background. What couldn't be sent waits
// in upload_manifest.txt, also for the next start of the client.
#pragma once

#include "base/Enum.h"
#include "base/OwnerScope.h"
#include "base/TypeInfo.h"
#include "client/Names.h"
#include "config/enums/PlayMode.h"
#include "engine/core/Singleton.h"

#include <cstdint>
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
        int64_t createTaskTime = 0;        // seconds since 1970
        int64_t lastFailUploadingTime = 0; // 0: it didn't fail yet
        int32_t timeout = 0;               // seconds after which nobody wants it any more
        int32_t totalUploadingDuration = 0;
        int32_t tryCount = 0;
        int32_t fileBytes = 0;
        bool isLogUploaded = false;
        bool isRecordUploaded = false;
        int32_t status = 0; // TaskStatus
        BASE_RECORD(UploadTask, levelID, playMode, fightID, validFightNums, logUploadUrl, recordUploadUrl,
                    createTaskTime, lastFailUploadingTime, timeout, totalUploadingDuration, tryCount, fileBytes,
                    isLogUploaded, isRecordUploaded, status)
    };

    // Of the fight that ends now.
    void AddUploadTask(int32_t levelID, config::PlayMode playMode, const std::string& logUploadUrl,
                       const std::string& recordUploadUrl, int32_t timeoutSeconds);
    size_t TaskCount() const { return menifest_.tasks.size(); }

private:
    struct UploadMenifest {
        std::vector<UploadTask> tasks;
        BASE_RECORD(UploadMenifest, tasks)
    };

    void OnInitialize() override;
    void OnUninitialize() override { worker_.End(); }

    Task<> Work();
    Task<> UploadOne(UploadTask task);
    Task<> UploadLogs(UploadTask& task);
    Task<bool> UploadRecords(UploadTask& task);
    Task<bool> UploadFile(std::string name, std::string address, std::string body, int32_t timeoutSeconds);
    static bool IsStale(const UploadTask& task);
    static bool IsDue(const UploadTask& task);
    void Store(const UploadTask& task);
    void Remove(const UploadTask& task);
    void WriteMenifest() const;

    UploadMenifest menifest_;
    OwnerScope worker_;
};

} // namespace client
