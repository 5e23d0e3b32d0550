/*
 * Checks how finished fights are uploaded from a stored list of tasks. Each test writes the list
 * to disk, creates the uploader anew so that it starts from that file, and lets time pass until
 * the file shows the expected tasks. The sandbox server takes the uploads and counts the reports
 * about them.
 */
#include "client/run/RoguelikeRecordUploader.h"

#include "base/Json.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/support/Client.h"
#include "client/support/GameTest.h"
#include "framework/time/TimeController.h"
#include "network/SandboxServer.h"
#include "platform/files/Folders.h"

namespace client {
namespace {

class UploaderTest : public BeginnerTest {
protected:
    using UploadTask = RoguelikeRecordUploader::UploadTask;
    using Menifest = RoguelikeRecordUploader::UploadMenifest;

    // A task for fight number 0 that can succeed: both addresses lead to the sandbox server, and
    // it expires a day after its creation.
    UploadTask TaskFor(const std::string& fight) {
        return {.fightID = fight,
                .validFightNums = {0},
                .logUploadUrl = game.Server().Url() + "fights/" + fight + "/logs.zip",
                .recordUploadUrl = game.Server().Url() + "fights/" + fight + "/records.zip",
                .createTaskTime = TimeController::Instance().GetGameTime(),
                .timeout = 86400};
    }
    static void StartWith(const std::string& manifest) {
        // The old instance goes before the file is written, so it can't store its own tasks over
        // the new list.
        RoguelikeRecordUploader::Release();
        Folders::Persistent().Write("upload_manifest.txt", manifest);
        RoguelikeRecordUploader::CreateInstance();
    }
    static std::vector<UploadTask> Stored() {
        // Reads the file and not the uploader's memory, so it shows what the next session would
        // find. The file must exist.
        return FromJson<Menifest>(*Folders::Persistent().Read("upload_manifest.txt")).tasks;
    }
    bool RunUntil(const std::function<bool()>& condition) { return game.Client().RunUntil(condition); }
};

TEST_F(UploaderTest, TasksOfAnEarlierSessionAreFinishedOrDropped) {
    Menifest manifest{
        {TaskFor("no-files"), TaskFor("uploaded"), TaskFor("expired"), TaskFor("tried"), TaskFor("../x")}};
    manifest.tasks[1].isRecordUploaded = manifest.tasks[1].isLogUploaded = true;
    manifest.tasks[1].status = 1;
    manifest.tasks[1].recordUploadUrl = "http://127.0.0.1:9/"; // must not be used again
    // One second past the timeout of 86400.
    manifest.tasks[2].createTaskTime -= 86401;
    manifest.tasks[3].tryCount = 300;
    StartWith(ToJson(manifest));
    ASSERT_TRUE(RunUntil([] { return Stored().empty(); }));
    // Two of the five tasks are reported to the server; the others leave the list without a
    // report.
    EXPECT_EQ(game.RequestCount("FightUploaded"), 2);

    // A list cut off in the middle counts as empty.
    StartWith("{\"tasks\": [{");
    EXPECT_EQ(RoguelikeRecordUploader::Instance().TaskCount(), 0u);
}

TEST_F(UploaderTest, AFailedRoundMovesTheTaskToTheEndUntilItHasNoAttemptsLeft) {
    ARPGBasicConfig& config = ARPGBasicConfig::Instance();
    config.UploadInterval = config.CheckFailReUploadInterval = 1;
    config.MaxUploadCountPerRound = 2;
    config.MaxUploadCountPerItem = 4;
    Menifest manifest{{TaskFor("failing"), TaskFor("resting")}};
    manifest.tasks[0].recordUploadUrl = "http://127.0.0.1:9/records.zip?signature=secret";
    // A failure set 1800 seconds ahead, so this task rests longer than the other and is the one
    // left at the end.
    manifest.tasks[1].lastFailUploadingTime = TimeController::Instance().GetGameTime() + 1800;
    StartWith(ToJson(manifest));
    ASSERT_TRUE(RunUntil([] { return Stored().back().fightID == "failing"; }));
    game.Run(10); // it rests now
    // One round has used 2 of the 4 attempts. The log's upload is remembered by itself, so only
    // the record is still to be sent.
    EXPECT_EQ(Stored().back().tryCount, 2);
    EXPECT_TRUE(Stored().back().isLogUploaded);

    // Long enough for the failing task, which uses its last 2 attempts and is dropped. For the
    // other, only about 3601 - 1800 = 1801 seconds have passed since its failure, so it still
    // rests.
    game.PassServerTime(3601);
    ASSERT_TRUE(RunUntil([] { return Stored().size() == 1; }));
    EXPECT_EQ(Stored()[0].fightID, "resting");
    EXPECT_EQ(game.RequestCount("FightUploaded"), 0);
    EXPECT_FALSE(game.HasLogged("secret"));
}

} // namespace
} // namespace client
