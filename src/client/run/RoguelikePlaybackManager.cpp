/*
 * Turns recorded runs into a queue of playback data and boots the game on one entry at a time.
 * Bytes from a folder, a file or a download all end in LoadRecords, which replaces the queue only
 * after each record has passed. The queue, the playing position and the group to return to are
 * file-level state shared by the static methods. Booting switches the tables to the record's
 * group, and Clear switches them back. Starting a download first ends the one before it.
 */
#include "client/run/RoguelikePlaybackManager.h"

#include "base/EngineLog.h"
#include "base/Files.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "base/OwnerScope.h"
#include "battle/rundata/GameArchive.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/util/GameCoreConst.h"
#include "client/app/Stages.h"
#include "client/features/items/stuff/DropController.h"
#include "client/run/CurrentRun.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/utility/ZipUtil.h"
#include "config/DataTableManager.h"
#include "engine/shell/GameEnvironment.h"
#include "platform/http/HttpClient.h"

#include <openssl/evp.h>
#include <zlib.h>

#include <algorithm>
#include <optional>

namespace client {

namespace {

std::vector<PlaybackData> playbackDataList;
// An index equal to the size of the list means that no record is loaded, which covers the empty
// queue as well as a finished one.
size_t playingIndex = 0;
std::optional<int32_t> ownGroup; // the player's configuration group, while a record's group is in use
OwnerScope download;

// The limit of 64 MiB holds for a record file, for one response, for the text of a share code and,
// within one piece, for inflated data.
constexpr size_t LargestRecord = 64 << 20;
constexpr size_t LargestDownload = 256 << 20; // all records of one share code, unpacked
constexpr size_t MaxDownloadAddresses = 100;

// Inflates a zlib stream. Returns anything else unchanged.
std::string Decompress(std::string_view bytes) {
    // The braces zero the stream, so zlib finds null allocator hooks and uses its own, as
    // inflateInit requires.
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) return std::string(bytes);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    std::string result;
    std::string piece(1 << 16, 0);
    int state = Z_OK;
    // Cut-off input ends the loop too, because inflate reports an error once it can make no
    // progress. The size is tested before each round, so the result can pass the limit by at most
    // one piece of 64 KiB.
    while (state == Z_OK && result.size() <= LargestRecord) {
        stream.next_out = reinterpret_cast<Bytef*>(piece.data());
        stream.avail_out = static_cast<uInt>(piece.size());
        state = inflate(&stream, Z_NO_FLUSH);
        // avail_out is the part of the piece that inflate left unused: with 60000 of 65536 bytes
        // left, 5536 are appended.
        result.append(piece, 0, piece.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    // Only a stream that reached its end counts as inflated. For plain, damaged or oversized data
    // the caller gets its input back.
    return state == Z_STREAM_END ? result : std::string(bytes);
}

std::string ToBase64(std::string_view text) {
    // Each group of up to 3 bytes takes 4 characters, and EVP_EncodeBlock adds a terminating zero.
    // For 5 bytes that is (5 + 2) / 3 * 4 + 1 = 9, of which the resize below keeps 8.
    std::string code((text.size() + 2) / 3 * 4 + 1, 0);
    const int size =
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(code.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    code.resize(static_cast<size_t>(size));
    return code;
}
std::optional<std::string> FromBase64(std::string_view code) {
    // Rejecting empty text also keeps the look at the last two characters below within bounds.
    if (code.size() % 4 != 0 || code.empty() || code.size() > LargestRecord) return std::nullopt;
    std::string text(code.size() / 4 * 3 + 1, 0);
    const int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                        reinterpret_cast<const unsigned char*>(code.data()), static_cast<int>(code.size()));
    if (size < 0) return std::nullopt;
    // EVP_DecodeBlock counts padding as decoded zero bytes. "QUI=" yields 3, and taking off its
    // one '=' leaves the 2 bytes "AB".
    const auto padding = std::ranges::count(code.substr(code.size() - 2), '=');
    text.resize(static_cast<size_t>(size - padding));
    return text;
}

// Throws if the tables can't be switched; the group used before is then back in place and ownGroup
// is unchanged.
void UseGroup(int32_t group) {
    config::DataTableManager& tables = config::DataTableManager::Instance();
    const int32_t current = tables.CurrentGroup();
    if (group == current) return;
    try {
        tables.SwitchGroup(group);
    } catch (const Exception&) { // a group that was never loaded would leave the client without tables
        tables.SwitchGroup(current);
        throw;
    }
    // Only the first switch is remembered. A player in group 1 who watches records of groups 2 and
    // 3 still returns to 1.
    if (!ownGroup) ownGroup = current;
}

// Uses a configuration group until the end of the block.
class GroupScope {
public:
    explicit GroupScope(int32_t group) { UseGroup(group); }
    // Restores ownGroup as well as the tables, so reading a record leaves no trace even while
    // another record's group is in use. If the constructor throws, this doesn't run, but UseGroup
    // has then already gone back.
    ~GroupScope() {
        config::DataTableManager& tables = config::DataTableManager::Instance();
        if (tables.CurrentGroup() != before_) tables.SwitchGroup(before_);
        ownGroup = ownBefore_;
    }
    GroupScope(const GroupScope&) = delete;

private:
    // Both members are initialised before the constructor's body runs, so they hold the state from
    // before UseGroup.
    const int32_t before_ = config::DataTableManager::Instance().CurrentGroup();
    const std::optional<int32_t> ownBefore_ = ownGroup;
};

bool IsWebAddress(std::string_view address) {
    return address.starts_with("http://") || address.starts_with("https://");
}

size_t TotalSize(const std::vector<std::string>& records) {
    size_t size = 0;
    for (const std::string& record : records) size += record.size();
    return size;
}

std::optional<std::string> ReadRecordFile(const std::filesystem::path& path) {
    // When file_size fails it returns the largest possible value, so a missing file is refused
    // like one that is too large.
    if (std::error_code error; std::filesystem::file_size(path, error) > LargestRecord || error) return std::nullopt;
    return ReadFile(path);
}

PlaybackData ReadPlayback(const Record& record) {
    if (!IsValidFightID(record.fightID)) throw FormatException("The record's name is no fight id.");
    // The layout and the snapshot are checked against the tables that the run was played with.
    const GroupScope group(static_cast<int32_t>(Json::Parse(record.playerData)["ABTestGroup"].AsInt()));
    // The group number was taken from the raw JSON, because this call needs the right tables to be
    // in use already.
    const RecordBP start = ReadRecordBP(record.playerData);
    PlaybackData data{.fightID = record.fightID,
                      .levelID = start.bp->Basic.LevelConstData.LevelID,
                      .modeID = start.bp->Basic.LevelConstData.ModeID,
                      .seed = start.bp->Basic.RandomSeed,
                      .timestamp = record.info.startTimestamp,
                      .mode = start.mode,
                      .dropSet = start.dropSet,
                      .rgdata = battle::GameArchive::GeneratePlayer(*start.bp),
                      .breakpoint = start.bp,
                      .frames = record.frames,
                      .ABTestGroup = start.ABTestGroup};
    // Testing this while loading refuses the record before the queue changes, instead of failing
    // when its turn comes.
    if (!data.rgdata) throw FormatException("No run can go on from the record's snapshot.");
    return data;
}

} // namespace

bool RoguelikePlaybackManager::CheckVersion(const RecordInfo& info) {
    const UInt128 hash = BuildInfoUtility::GetConfigCityHash();
    return battle::GameCoreConst::IsVersionCompatible(info.gamecoreVersion) && info.resVersionLow == hash.low &&
           info.resVersionHigh == hash.high;
}

// Appends to the list only on success. Exceptions of the base library are logged and become
// IOError, so callers need to look at the result alone.
PlayPlaybackResult RoguelikePlaybackManager::AddPlaybackData(std::string bytes, std::vector<PlaybackData>& list) {
    try {
        Stream stream{std::move(bytes)};
        Record record;
        record.OnDeserialize(stream);
        // Comes before the snapshot is read, so a record of another build is reported as a
        // mismatch and not as a parsing error.
        if (!CheckVersion(record.info)) return PlayPlaybackResult::VersionNotMatch;
        list.push_back(ReadPlayback(record));
        return PlayPlaybackResult::Success;
    } catch (const Exception& error) {
        EngineLog::Error(std::string("The record can't be played: ") + error.what());
        return PlayPlaybackResult::IOError;
    }
}

PlayPlaybackResult RoguelikePlaybackManager::LoadRecords(std::vector<std::string> records) {
    // A download can end after another run has begun, which must keep its mode and its tables.
    if (CurrentRun::Instance().IsBusy()) return PlayPlaybackResult::IOError;
    // Records are gathered in a local list, so a refusal halfway leaves the present queue and its
    // index as they were.
    std::vector<PlaybackData> list;
    for (std::string& bytes : records)
        if (const auto result = AddPlaybackData(std::move(bytes), list); result != PlayPlaybackResult::Success)
            return result;
    if (list.empty()) return PlayPlaybackResult::IOError;
    playbackDataList = std::move(list);
    playingIndex = 0;
    LoadGameWithPlaybackData();
    return PlayPlaybackResult::Success;
}

PlayPlaybackResult RoguelikePlaybackManager::LoadLocalRecord(const std::string& fileName) {
    auto bytes = Folder(RoguelikeRecorder::GetRecordPath("").parent_path()).Read(fileName);
    return bytes ? LoadRecord(std::move(*bytes)) : PlayPlaybackResult::IOError;
}

// Calls back before it returns. False stands alike for an unreadable file, one that is too large
// and a refused record.
void RoguelikePlaybackManager::LoadFromLocal(const std::filesystem::path& path, const Callback& callback) {
    auto bytes = ReadRecordFile(path);
    callback(bytes && LoadRecord(std::move(*bytes)) == PlayPlaybackResult::Success);
}

// --- the queue

bool RoguelikePlaybackManager::IsRecordLoaded() {
    return playingIndex < playbackDataList.size();
}
const PlaybackData& RoguelikePlaybackManager::GetCurPlaybackData() {
    // Throws std::out_of_range when no record is loaded, so ask IsRecordLoaded first. The
    // reference ends when the queue is replaced or cleared.
    return playbackDataList.at(playingIndex);
}
bool RoguelikePlaybackManager::HasNext() {
    // Adding on the left avoids size() - 1, which would wrap around for an empty queue.
    return playingIndex + 1 < playbackDataList.size();
}

void RoguelikePlaybackManager::PlayNext() {
    GoToEmptyStage();
    // After the last record the index equals the size, and the call below returns without booting
    // anything.
    playingIndex++;
    LoadGameWithPlaybackData();
}

void RoguelikePlaybackManager::CancelDownload() {
    download.End();
}

void RoguelikePlaybackManager::Clear() {
    playbackDataList.clear();
    playingIndex = 0;
    // The exchange empties ownGroup, so a second Clear doesn't switch the tables again.
    if (const auto group = std::exchange(ownGroup, std::nullopt))
        config::DataTableManager::Instance().SwitchGroup(*group);
}

void RoguelikePlaybackManager::LoadGameWithPlaybackData() {
    if (!IsRecordLoaded()) return;
    const PlaybackData& data = GetCurPlaybackData();
    // The group comes first, so that the drop set and the boot already run on the record's tables.
    UseGroup(data.ABTestGroup);
    DropController::Instance().InitWithDropSet(data.dropSet);
    RogueLikeGame::Instance().BootGame(
        {.option = BootGameOption::Playback, .fightID = data.fightID, .level = data.levelID, .mode = data.mode});
}

// --- share codes and downloads

std::string RoguelikePlaybackManager::GenShareCode(std::vector<std::string> addresses) {
    return ToBase64(PacketToJson(std::move(addresses)));
}

std::string RoguelikePlaybackManager::PacketToJson(std::vector<std::string> addresses) {
    const BuildInfoUtility::BuildInfo build = BuildInfoUtility::GetBuildInfo();
    return ToJson(PlaybackShareInfo{build.GitInfo.RefName, build.GitInfo.CommitID, std::move(addresses)});
}

Task<bool> RoguelikePlaybackManager::JudgeFileExist(std::string address) {
    if (!IsWebAddress(address)) co_return false;
    const HttpRequest request{.uri = address, .method = "HEAD", .timeoutSeconds = 1};
    const HttpResponse response = co_await HttpClient::Send(request);
    co_return response.status == 200;
}

void RoguelikePlaybackManager::PlayPlaybackWithCode(const std::string& shareCode, Callback callback) {
    // Happens before the code is decoded, so even a malformed code stops the running download.
    CancelDownload();
    std::vector<std::string> addresses;
    try {
        // Text that isn't Base64, JSON that can't be parsed and a list without addresses all leave
        // the vector empty and end in the same tip. Branch and commit are not compared here.
        if (const auto text = FromBase64(shareCode)) addresses = FromJson<PlaybackShareInfo>(*text).url;
    } catch (const Exception& error) {
        GAME_ERROR("shareInfo is not available. {0}", error.what()); // not the text: it may hold signed addresses
    }
    if (addresses.empty()) return MessageBoxView::ShowTips(TextOf(BuiltInText::BadShareCode));
    PlayPlaybackWithURL(std::move(addresses), std::move(callback));
}

void RoguelikePlaybackManager::PlayPlaybackWithURL(std::vector<std::string> addresses, Callback callback) {
    CancelDownload();
    // The whole list is checked before the first request, and a refusal calls back at once. An
    // empty list passes, and DoDownload then reports false.
    if (addresses.size() > MaxDownloadAddresses || !std::ranges::all_of(addresses, IsWebAddress))
        return callback(false);
    download.Run(DoDownload(std::move(addresses), std::move(callback)));
}

Task<> RoguelikePlaybackManager::DoDownload(std::vector<std::string> addresses, Callback callback) {
    std::vector<std::string> records;
    bool isComplete = true;
    // Addresses are fetched one after another, so the queue keeps their order. A failed one is
    // skipped and the rest are still tried.
    for (const std::string& address : addresses) {
        const HttpRequest request{.uri = address, .largestResponse = LargestRecord};
        const HttpResponse response = co_await HttpClient::Send(request);
        if (response.status != 200) {
            GAME_ERROR("DoDownload url:{0} result:{1} error:{2}", WithoutCredentials(address), response.status,
                       response.error);
            isComplete = false;
            continue;
        }
        try {
            // Unpack finishes or throws before anything is moved, so a damaged archive adds none
            // of its entries.
            std::ranges::move(Unpack(response.body), std::back_inserter(records));
        } catch (const Exception& error) {
            EngineLog::Error(std::string("The record can't be unpacked: ") + error.what());
            isComplete = false;
        }
        if (TotalSize(records) > LargestDownload) co_return callback(false);
    }
    // Records that did arrive are played even if others failed: with one of three addresses
    // answering 404, the remaining records can start, yet the callback gets false.
    const bool isPlaying = !records.empty() && LoadRecords(std::move(records)) == PlayPlaybackResult::Success;
    callback(isPlaying && isComplete);
}

std::vector<std::string> RoguelikePlaybackManager::Unpack(std::string_view body) {
    std::string bytes = Decompress(body);
    // These four bytes open a zip archive's first entry. A body without them is taken as a single
    // record.
    if (!bytes.starts_with("PK\x03\x04")) return {std::move(bytes)};
    std::vector<std::string> entries = ZipUtil::UnzipToByteArray(bytes);
    size_t size = 0;
    for (std::string& entry : entries) {
        if (ZipUtil::IsLzmaFile(entry)) entry = ZipUtil::DecompressLzma(entry);
        // The sum is tested after each entry, so unpacking stops at the first one that takes it
        // over the limit.
        size += entry.size();
        if (size > LargestDownload) throw IOException("The records are too large.");
    }
    return entries;
}

} // namespace client
