#include "client/run/BattleArchive.h"

#include "base/Files.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "client/run/EncryptionHelper.h"
#include "client/run/RunRecords.h"
#include "client/session/PlayerController.h"
#include "config/enums/PlayMode.h"
#include "platform/files/Folders.h"

#include <algorithm>

namespace client {

using config::PlayMode;

namespace {

void SaveEncrypted(const std::string& file, std::string_view bytes, const std::string& key,
                   std::string_view whatFailed) {
    try {
        const auto encrypted = EncryptionHelper(key).Encrypt(bytes);
        if (!encrypted) throw ArgumentException("The fight has no key to encrypt with.");
        WriteFile(BattleArchive::ARCHIVE_PATH() / file, *encrypted);
    } catch (const std::exception& error) {
        GAME_ERROR(whatFailed, error.what());
    }
}

std::optional<std::string> LoadEncrypted(const std::string& file, const std::string& key) {
    constexpr uintmax_t MaxFileSize = 32 << 20;
    const std::filesystem::path path = BattleArchive::ARCHIVE_PATH() / file;
    if (std::error_code error; std::filesystem::file_size(path, error) > MaxFileSize || error) return std::nullopt;
    const auto encrypted = ReadFile(path);
    return encrypted ? EncryptionHelper(key).Decrypt(*encrypted) : std::nullopt;
}

} // namespace

std::filesystem::path BattleArchive::ARCHIVE_PATH() {
    return Folders::Persistent().Root() / "archive" / std::to_string(PlayerController::Instance().PlayerID);
}

std::string BattleArchive::GetInfoFileName(int32_t levelID, PlayMode playMode) {
    return Format("{0}_{1}_info.bin", levelID, playMode);
}
std::string BattleArchive::GetArchiveFileName(int32_t levelID, PlayMode playMode, Type type, bool isPrivilege) {
    return Format("{0}_{1}_{2}_{3}.bin", levelID, playMode, type, isPrivilege ? "True" : "False");
}

bool BattleArchive::HasArchive(int32_t levelID, PlayMode playMode) {
    return std::filesystem::exists(ARCHIVE_PATH() / GetArchiveFileName(levelID, playMode, Type::Data, false));
}

void BattleArchive::SaveInfo(int32_t levelID, PlayMode playMode, const BattleInfo& info, const std::string& key) {
    Json json;
    json.Set("fightID", info.fightID);
    json.Set("validFightNums", WriteJson(&info.validFightNums, TypeOf<std::vector<int32_t>>()));
    json.Set("mode", WriteJson(&*info.mode, TypeOf<battle::Mode>()));
    SaveEncrypted(GetInfoFileName(levelID, playMode), json.Write(), key,
                  "caught exception during saving archive info:{0}");
}

void BattleArchive::SaveArchiveData(int32_t levelID, PlayMode playMode, std::string_view data, Type type,
                                    bool isPrivilege, const std::string& key) {
    SaveEncrypted(GetArchiveFileName(levelID, playMode, type, isPrivilege), data, key,
                  "caught exception during saving archive data:{0}");
}

std::optional<BattleArchive::BattleInfo> BattleArchive::LoadInfo(int32_t levelID, PlayMode playMode,
                                                                 const std::string& key) {
    const auto text = LoadEncrypted(GetInfoFileName(levelID, playMode), key);
    if (!text) return std::nullopt;
    try {
        const Json json = Json::Parse(*text);
        BattleInfo info{.fightID = json["fightID"].AsString()};
        if (!IsValidFightID(info.fightID)) return std::nullopt;
        ReadJson(info.validFightNums, json["validFightNums"]);
        info.mode = battle::Mode::FromJson(json["mode"].Write());
        return info;
    } catch (const Exception&) {
        return std::nullopt;
    }
}

std::optional<std::string> BattleArchive::LoadArchiveData(int32_t levelID, PlayMode playMode, Type type,
                                                          bool isPrivilege, const std::string& key) {
    return LoadEncrypted(GetArchiveFileName(levelID, playMode, type, isPrivilege), key);
}

bool BattleArchive::CoverNormalArchiveByPrivilege(int32_t levelID, PlayMode playMode) {
    const auto file = [&](bool isPrivilege) {
        return ARCHIVE_PATH() / GetArchiveFileName(levelID, playMode, Type::Data, isPrivilege);
    };
    try {
        const auto bytes = ReadFile(file(true));
        if (bytes) WriteFile(file(false), *bytes);
        return bytes.has_value();
    } catch (const Exception& error) {
        GAME_ERROR("caught exception during saving archive data:{0}", error.what());
        return false;
    }
}

void BattleArchive::Remove(int32_t levelID, PlayMode playMode, Type type) {
    std::error_code ignored;
    for (const bool isPrivilege : {false, true})
        std::filesystem::remove(ARCHIVE_PATH() / GetArchiveFileName(levelID, playMode, type, isPrivilege), ignored);
}

void BattleArchive::Remove(int32_t levelID, PlayMode playMode) {
    std::error_code ignored;
    std::filesystem::remove(ARCHIVE_PATH() / GetInfoFileName(levelID, playMode), ignored);
    for (const Type type : {Type::Mode, Type::Data, Type::DpTask, Type::Reported}) Remove(levelID, playMode, type);
}

std::vector<std::pair<int32_t, PlayMode>> BattleArchive::WithResult() {
    std::vector<std::pair<int32_t, PlayMode>> runs;
    std::error_code ignored;
    for (const auto& file : std::filesystem::directory_iterator(ARCHIVE_PATH(), ignored)) {
        const std::string name = file.path().filename().string();
        const size_t end = name.find('_');
        const auto levelID = ParseNumber<int32_t>(name.substr(0, end));
        const auto playMode = ParseEnum<PlayMode>(name.substr(end + 1, name.find('_', end + 1) - end - 1));
        if (levelID && playMode && name == GetArchiveFileName(*levelID, *playMode, Type::Result, false))
            runs.emplace_back(*levelID, *playMode);
    }
    std::ranges::sort(runs);
    return runs;
}

std::chrono::file_clock::duration BattleArchive::AgeOfResult(int32_t levelID, PlayMode playMode) {
    std::error_code ignored;
    const auto path = ARCHIVE_PATH() / GetArchiveFileName(levelID, playMode, Type::Result, false);
    return std::chrono::file_clock::now() - std::filesystem::last_write_time(path, ignored);
}

} // namespace client
