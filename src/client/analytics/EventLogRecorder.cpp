/*
 * Builds event lines in memory and appends them to the file in batches. Write adds a line to
 * pending_ and, for the first line of a batch, posts a Flush to the main thread; Flush writes the
 * batch and lets Open change files once the limit is reached. Init must come before the first
 * event, because it opens the file and sets the identity that each line carries. The destructor
 * writes what is still pending, followed by a closing app_end line.
 */
#include "client/analytics/EventLogRecorder.h"

#include "base/EngineLog.h"
#include "base/Files.h"
#include "base/MainThread.h"
#include "client/sdk/SdkSettings.h"
#include "client/services/CrashReportHelper.h"
#include "client/services/SceneEventArgs.h"
#include "client/session/PlayerController.h"
#include "client/utility/Utility.h"
#include "framework/event/EventDispatcher.h"
#include "platform/files/Folders.h"
#include "platform/system/Device.h"

namespace client {

namespace {

// A full file replaces the one before it, so at most twice this is kept.
constexpr uintmax_t EventFileLimit = 8 << 20;

int64_t DeviceMilliseconds() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

// Older versions reported the device's id itself. With its hash in their reports, too, they stay those of the same
// player.
std::string WithPublicId(std::string_view text) {
    const std::string& id = Device::Id();
    const std::string shown = UserUtility::PublicDeviceId();
    std::string all;
    // Copies the text up to each occurrence of the id, adds the hash in its place and continues
    // behind it. The rest without an id is appended after the loop.
    for (size_t at; (at = text.find(id)) != text.npos; text.remove_prefix(at + id.size()))
        all.append(text.substr(0, at)).append(shown);
    return all.append(text);
}

void HideDeviceId(const std::filesystem::path& file) {
    std::string first;
    std::getline(std::ifstream(file), first);
    // Lines are only ever appended, so the first is the oldest. Looking at it alone spares reading
    // a file of about 8 MiB at each start.
    if (first.find(Device::Id()) == first.npos) return;
    try {
        WriteFile(file, WithPublicId(ReadFile(file).value_or("")));
    } catch (const IOException& error) { // the next start tries again
        EngineLog::Warning(error.what());
    }
}

} // namespace

std::filesystem::path EventLogRecorder::File() {
    return Folders::Persistent().Root() / "analytics" / "events.jsonl";
}

EventLogRecorder::~EventLogRecorder() {
    if (!file_.is_open()) return;
    // Written directly, since Write would post a Flush that this object won't live to see.
    // identity_ has neither braces nor outer commas, so both are added here.
    const std::string end = R"({"type":"track","event":"app_end","time":)" +
                            std::to_string(DeviceMilliseconds() + clockOffset_) + "," + identity_ + "}\n";
    file_ << pending_ << end;
}

void EventLogRecorder::Init() {
    std::error_code error;
    // Has to be asked before Open, which creates the file; a missing file is what marks a new
    // installation.
    const bool isInstalled = std::filesystem::exists(File(), error);
    // Done before Open, while file_ doesn't yet hold the file that may be rewritten.
    for (const char* name : {"events.jsonl", "events.old.jsonl"}) HideDeviceId(File().replace_filename(name));
    Open();
    // SetIdentity reads distinctID_, so this comes first, and both precede the first Write.
    distinctID_ = PlayerController::GetSDKDistinctID();
    SetIdentity({});
    if (!isInstalled) Write("track", "app_install", {});
    // A crashing process can't track anything, so the next start reports it.
    for (const std::string& report : CrashReportHelper::TakeReports())
        Write("track", "app_crash", {{"reason", WithPublicId(report)}});
    Write("track", "app_start", {});
    scope_.Add(EventDispatcher::Listen<SceneEventArgs>([this](const SceneEventArgs& scene) {
        Write("track", scene.IsLoaded ? "scene_loaded" : "scene_unloaded", {{"scene_path", scene.Path}});
    }));
}

void EventLogRecorder::Open() {
    const std::filesystem::path path = File();
    std::error_code error;
    // Opening a stream that is still open fails, so a change of files must close it first.
    file_.close();
    std::filesystem::create_directories(path.parent_path(), error);
    fileSize_ = std::filesystem::file_size(path, error);
    // On an error, such as a missing file, file_size returns the largest uintmax_t, which would
    // pass for a full file below.
    if (error) fileSize_ = 0;
    if (fileSize_ >= EventFileLimit) {
        std::filesystem::rename(path, path.parent_path() / "events.old.jsonl", error);
        fileSize_ = 0;
    }
    file_.open(path, std::ios::binary | std::ios::app);
    if (!file_) EngineLog::Warning("Analytics events can't be written to " + path.string());
}

void EventLogRecorder::CalibrateTime(int64_t serverMilliseconds) {
    // With the server at 10000 and the device at 9400 the offset is 600, which is added to later
    // times. Lines already pending keep theirs.
    clockOffset_ = serverMilliseconds - DeviceMilliseconds();
}

void EventLogRecorder::Login(const std::string& playerID) {
    SetIdentity(playerID);
}

void EventLogRecorder::Logout(const std::string&) {
    SetIdentity({});
}

void EventLogRecorder::SetIdentity(const std::string& accountID) {
    // The members are built once per change of account, so Write only has to append them.
    identity_.clear();
    AppendJsonMembers(
        identity_,
        {{"app_id", SdkSettings::Instance().AnalyticsAppId}, {"distinct_id", distinctID_}, {"account_id", accountID}});
}

void EventLogRecorder::OnEvent(std::string_view eventID, std::span<const Value> args) {
    // Events that carry arguments are not recorded here.
    if (args.empty()) Write("track", eventID, {});
}

void EventLogRecorder::StartTimeEvent(const EventRecord& record) {
    // Starting an event again replaces its earlier start. The steady clock keeps durations
    // independent of changes to the system time.
    startedEvents_.insert_or_assign(std::string(record.Name), std::chrono::steady_clock::now());
}

void EventLogRecorder::Write(std::string_view type, std::string_view event, const EventProperties& properties) {
    // An empty pending_ means that no Flush is waiting, so one is posted per batch, however many
    // lines follow.
    if (pending_.empty()) MainThread::Post(scope_.Guard([this] { Flush(); }));
    // The type goes in unescaped, so it must be plain text without quotes or backslashes.
    pending_.append(R"({"type":")").append(type).append(R"(","event":)");
    AppendJsonString(pending_, event);
    pending_.append(R"(,"time":)").append(std::to_string(DeviceMilliseconds() + clockOffset_));
    pending_.append(",").append(identity_).append(",");
    // A start serves one line: started at 10.0 s and written at 11.5 s, the event gets 1.5, and
    // its next line has no duration unless it is started again.
    if (const auto started = startedEvents_.find(event); started != startedEvents_.end()) {
        const std::chrono::duration<float> duration = std::chrono::steady_clock::now() - started->second;
        AppendJsonMembers(pending_, {{"duration", duration.count()}});
        pending_ += ',';
        startedEvents_.erase(started);
    }
    pending_ += R"("properties":{)";
    AppendJsonMembers(pending_, properties);
    pending_ += "}}\n";
}

void EventLogRecorder::Flush() {
    // A stream with an error bit set ignores further output, so without this one failed write
    // would end the recording.
    file_.clear(); // the disk may have been full
    file_ << pending_ << std::flush;
    fileSize_ += pending_.size();
    // Also lets the next Write post a Flush.
    pending_.clear();
    if (fileSize_ >= EventFileLimit) Open();
}

} // namespace client
