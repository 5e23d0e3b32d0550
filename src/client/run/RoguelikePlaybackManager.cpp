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
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/services/BuildInfoUtility.h"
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
size_t playingIndex = 0;
std::optional<int32_t> ownGroup; // of the configuration, while records play with theirs
OwnerScope download;

constexpr size_t LargestRecord = 64 << 20;

// Inflated, if it was deflated.
std::string Decompress(std::string_view bytes) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) return std::string(bytes);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    std::string result;
    std::string piece(1 << 16, 0);
    int state = Z_OK;
    while (state == Z_OK && result.size() <= LargestRecord) {
        stream.next_out = reinterpret_cast<Bytef*>(piece.data());
        stream.avail_out = static_cast<uInt>(piece.size());
        state = inflate(&stream, Z_NO_FLUSH);
        result.append(piece, 0, piece.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    return state == Z_STREAM_END ? result : std::string(bytes);
}

std::string ToBase64(std::string_view text) {
    std::string code((text.size() + 2) / 3 * 4 + 1, 0);
    const int size =
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(code.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    code.resize(static_cast<size_t>(size));
    return code;
}
std::optional<std::string> FromBase64(std::string_view code) {
    if (code.size() % 4 != 0 || code.empty() || code.size() > LargestRecord) return std::nullopt;
    std::string text(code.size() / 4 * 3 + 1, 0);
    const int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                        reinterpret_cast<const unsigned char*>(code.data()), static_cast<int>(code.size()));
    if (size < 0) return std::nullopt;
    const auto padding = std::ranges::count(code.substr(code.size() - 2), '=');
    text.resize(static_cast<size_t>(size - padding));
    return text;
}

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
    if (!ownGroup) ownGroup = current;
}

PlaybackData ReadPlayback(const Record& record) {
    const RecordBP start = ReadRecordBP(record.playerData);
    UseGroup(start.ABTestGroup);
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
    if (!data.rgdata) throw FormatException("No run can go on from the record's snapshot.");
    return data;
}

} // namespace

bool RoguelikePlaybackManager::CheckVersion(const RecordInfo& info) {
    const UInt128 hash = BuildInfoUtility::GetConfigCityHash();
    return battle::GameCoreConst::IsVersionCompatible(info.gamecoreVersion) && info.resVersionLow == hash.low &&
           info.resVersionHigh == hash.high;
}

PlayPlaybackResult RoguelikePlaybackManager::AddPlaybackData(std::string bytes) {
    try {
        Stream stream{std::move(bytes)};
        Record record;
        record.OnDeserialize(stream);
        if (!CheckVersion(record.info)) return PlayPlaybackResult::VersionNotMatch;
        playbackDataList.push_back(ReadPlayback(record));
        return PlayPlaybackResult::Success;
    } catch (const Exception& error) {
        EngineLog::Error(std::string("The record can't be played: ") + error.what());
        if (playbackDataList.empty()) Clear(); // back to the player's own configuration
        return PlayPlaybackResult::IOError;
    }
}

PlayPlaybackResult RoguelikePlaybackManager::LoadRecords(std::vector<std::string> records) {
    for (std::string& bytes : records)
        if (const auto result = AddPlaybackData(std::move(bytes)); result != PlayPlaybackResult::Success) return result;
    if (playbackDataList.empty()) return PlayPlaybackResult::IOError;
    playingIndex = 0;
    LoadGameWithPlaybackData();
    return PlayPlaybackResult::Success;
}

PlayPlaybackResult RoguelikePlaybackManager::LoadLocalRecord(const std::string& fileName) {
    auto bytes = Folder(RoguelikeRecorder::GetRecordPath("").parent_path()).Read(fileName);
    return bytes ? LoadRecord(std::move(*bytes)) : PlayPlaybackResult::IOError;
}

void RoguelikePlaybackManager::LoadFromLocal(const std::filesystem::path& path, const Callback& callback) {
    auto bytes = ReadFile(path);
    callback(bytes && LoadRecord(std::move(*bytes)) == PlayPlaybackResult::Success);
}

// --- the queue

bool RoguelikePlaybackManager::IsRecordLoaded() {
    return playingIndex < playbackDataList.size();
}
const PlaybackData& RoguelikePlaybackManager::GetCurPlaybackData() {
    return playbackDataList.at(playingIndex);
}
bool RoguelikePlaybackManager::HasNext() {
    return playingIndex + 1 < playbackDataList.size();
}

void RoguelikePlaybackManager::PlayNext() {
    GoToEmptyStage();
    playingIndex++;
    LoadGameWithPlaybackData();
}

void RoguelikePlaybackManager::Clear() {
    playbackDataList.clear();
    playingIndex = 0;
    if (const auto group = std::exchange(ownGroup, std::nullopt))
        config::DataTableManager::Instance().SwitchGroup(*group);
}

void RoguelikePlaybackManager::LoadGameWithPlaybackData() {
    if (!IsRecordLoaded()) return;
    const PlaybackData& data = GetCurPlaybackData();
    UseGroup(data.ABTestGroup);
    RogueLikeGame& game = RogueLikeGame::Instance();
    game.Setup(BootGameOption::Playback);
    game.BootGame(engine::GameMode::Game, data.fightID, data.levelID, data.mode, nullptr, BootGameOption::Playback,
                  BootQuitOption::None);
}

// --- from elsewhere

std::string RoguelikePlaybackManager::GenShareCode(std::vector<std::string> addresses) {
    const BuildInfoUtility::BuildInfo build = BuildInfoUtility::GetBuildInfo();
    return ToBase64(ToJson(PlaybackShareInfo{build.GitInfo.RefName, build.GitInfo.CommitID, std::move(addresses)}));
}

void RoguelikePlaybackManager::PlayPlaybackWithCode(const std::string& shareCode, Callback callback) {
    try {
        if (const auto text = FromBase64(shareCode))
            return PlayPlaybackWithURL(FromJson<PlaybackShareInfo>(*text).url, std::move(callback));
    } catch (const Exception& error) {
        GAME_ERROR("shareInfo is not available. {0}", error.what());
    }
    MessageBoxView::ShowTips("神秘代码输入有误，无法查看回放");
    callback(false);
}

void RoguelikePlaybackManager::PlayPlaybackWithURL(std::vector<std::string> addresses, Callback callback) {
    download.End();
    download.Run(DoDownload(std::move(addresses), std::move(callback)));
}

Task<> RoguelikePlaybackManager::DoDownload(std::vector<std::string> addresses, Callback callback) {
    std::vector<std::string> records;
    for (const std::string& address : addresses) {
        const HttpRequest request{.uri = address, .largestResponse = LargestRecord};
        const HttpResponse response = co_await HttpClient::Send(request);
        if (response.status != 200) {
            // Signed addresses are secrets behind the question mark.
            GAME_ERROR("DoDownload url:{0} result:{1} error:{2}", address.substr(0, address.find('?')), response.status,
                       response.error);
            continue;
        }
        try {
            std::ranges::move(Unpack(response.body), std::back_inserter(records));
        } catch (const Exception& error) {
            EngineLog::Error(std::string("The record can't be unpacked: ") + error.what());
        }
    }
    callback(!records.empty() && LoadRecords(std::move(records)) == PlayPlaybackResult::Success);
}

std::vector<std::string> RoguelikePlaybackManager::Unpack(std::string_view body) {
    std::string bytes = Decompress(body);
    if (!bytes.starts_with("PK\x03\x04")) return {std::move(bytes)};
    std::vector<std::string> entries = ZipUtil::UnzipToByteArray(bytes);
    for (std::string& entry : entries)
        if (ZipUtil::IsLzmaFile(entry)) entry = ZipUtil::DecompressLzma(entry);
    return entries;
}

} // namespace client
