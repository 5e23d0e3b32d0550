/*
 * Stores the encrypted files of a run in the player's folder and reads them back. Saving encrypts
 * first, keeps the present file under a second name, puts the new one in its place by a rename and
 * flushes it in the background; loading tries the newest file and then the kept one. SaveInfo and
 * SaveArchiveData share one helper for this, and so do the two load methods.
 * CoverNormalArchiveByPrivilege goes past them and copies the bytes directly. WithResult finds
 * runs by taking the file names apart again.
 */
#include "client/run/BattleArchive.h"

#include "base/Files.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "client/run/EncryptionHelper.h"
#include "client/run/RunRecords.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/MessageType.h"
#include "config/enums/PlayMode.h"
#include "platform/files/Folders.h"
#include "platform/loop/Background.h"

#include <fcntl.h>
#include <unistd.h>
#include <algorithm>
#include <fstream>
#include <map>
#include <memory>
#include <mutex>

namespace client {

using config::PlayMode;

namespace {

// Waiting for a slow disk takes longer than a frame. Until it has a new file, the one before is kept beside it.
class PreviousFiles {
public:
    static std::filesystem::path Of(const std::filesystem::path& file) { return file.string() + ".previous"; }

    static void Keep(const std::filesystem::path& file) {
        const std::lock_guard lock(mutex_);
        // Two quick saves count 1 and 2. The second must not link, since the file it would keep is
        // the first one's, which may not be on the disk yet. The second Drop then brings the count
        // to 0 and removes the kept file.
        if (saves_[file]++ > 0) return; // the disk doesn't have the newer ones yet
        std::error_code none;
        std::filesystem::remove(Of(file), none);
        // The link gives the old contents a second name without copying them, and the rename in
        // ReplaceFile takes away just the first name. If there is no file yet, this fails and
        // nothing is kept.
        std::filesystem::create_hard_link(file, Of(file), none);
    }
    // After each Keep.
    static void Drop(const std::filesystem::path& file) {
        const std::lock_guard lock(mutex_);
        if (--saves_[file] > 0) return;
        saves_.erase(file);
        std::error_code none;
        std::filesystem::remove(Of(file), none);
    }

private:
    static inline std::mutex mutex_;
    static inline std::map<std::filesystem::path, int> saves_; // that the disk doesn't have yet
};

// From now on the program may be killed, but a power failure could leave an empty file.
void ReplaceFile(const std::filesystem::path& path, std::string_view bytes) {
    std::filesystem::create_directories(path.parent_path());
    const std::filesystem::path beside = path.string() + ".tmp";
    std::ofstream file(beside, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Closing writes out what is still buffered, so a full disk may not show until now. The check
    // has to come after it.
    file.close();
    // A rename within one folder replaces the old file in one step: a reader finds either the old
    // contents or the new.
    if (file) return std::filesystem::rename(beside, path);
    std::filesystem::remove(beside);
    throw IOException(path.string() + " can't be written");
}

void Flush(const std::filesystem::path& path) {
    // Read access is enough for fdatasync. The file is opened by name, so if a newer save has
    // taken the place by now, that one is flushed.
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return; // removed meanwhile
    fdatasync(file);
    close(file);
}

void SaveEncrypted(const std::string& file, std::string_view bytes, const std::string& key,
                   std::string_view whatFailed) {
    const std::filesystem::path path = BattleArchive::ARCHIVE_PATH() / file;
    try {
        const auto encrypted = EncryptionHelper(key).Encrypt(bytes);
        if (!encrypted) throw ArgumentException("The fight has no key to encrypt with.");
        PreviousFiles::Keep(path);
        // A shared_ptr runs its deleter even for a null pointer. So Drop follows Keep once, when
        // the last copy goes: after Flush if the save worked, or on leaving the try block if
        // ReplaceFile throws.
        const std::shared_ptr<void> kept(nullptr, [path](void*) { PreviousFiles::Drop(path); });
        ReplaceFile(path, *encrypted);
        RunInBackground([kept, path] { Flush(path); });
    } catch (const std::exception& error) { // such as a full disk
        GAME_ERROR(whatFailed, error.what());
        MessageBoxView::ShowTips(config::MessageType::SaveFightFailed);
    }
}

std::optional<std::string> LoadEncrypted(const std::string& file, const std::string& key) {
    // 32 MiB, or 33,554,432 bytes. A larger file is passed over unread.
    constexpr uintmax_t MaxFileSize = 32 << 20;
    const std::filesystem::path newest = BattleArchive::ARCHIVE_PATH() / file;
    // The kept file gets its turn if the newest is missing, too large, unreadable or doesn't
    // decrypt, as after a power failure during a save.
    for (const std::filesystem::path& path : {newest, PreviousFiles::Of(newest)}) {
        if (std::error_code error; std::filesystem::file_size(path, error) > MaxFileSize || error) continue;
        const auto encrypted = ReadFile(path);
        auto bytes = encrypted ? EncryptionHelper(key).Decrypt(*encrypted) : std::nullopt;
        if (bytes) return bytes;
    }
    return std::nullopt;
}

void RemoveFile(const std::string& name) {
    const std::filesystem::path path = BattleArchive::ARCHIVE_PATH() / name;
    std::error_code none;
    std::filesystem::remove(PreviousFiles::Of(path), none); // first: alone it would count
    std::filesystem::remove(path, none);
}

} // namespace

// Each server counts its players anew, so the time of the registration belongs to the name. Earlier versions left it
// out: their files may be of any server, and only the right one has the keys. So each player gets a copy.
std::filesystem::path BattleArchive::ARCHIVE_PATH() {
    const PlayerController& player = PlayerController::Instance();
    const std::filesystem::path all = Folders::Persistent().Root() / "archive";
    const std::filesystem::path old = all / std::to_string(player.PlayerID);
    const std::filesystem::path folder = all / Format("{0}_{1}", player.PlayerID, player.RegisterTime);
    std::error_code error;
    if (std::filesystem::exists(folder, error) || !std::filesystem::exists(old, error)) return folder;
    // The copy gets its final name when it is complete. If the program is killed halfway, the next
    // call finds no folder, deletes the remains and starts again.
    const std::filesystem::path copy = folder.string() + ".tmp";
    std::filesystem::remove_all(copy, error);
    std::filesystem::copy(old, copy, std::filesystem::copy_options::recursive, error);
    if (!error) std::filesystem::rename(copy, folder, error);
    // After a failed copy the old folder serves for now, and the next call tries again.
    return error ? old : folder;
}

std::string BattleArchive::GetInfoFileName(int32_t levelID, PlayMode playMode) {
    return Format("{0}_{1}_info.bin", levelID, playMode);
}
// WithResult takes these names apart and builds them again to compare, so a change of the format
// has to suit it. Files saved under the old format would no longer be found.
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
    // info.mode must be set, as it is dereferenced here.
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
        // The bytes are copied as they are, still encrypted, so loading the copy takes the key
        // that the original was saved with.
        if (bytes) WriteFile(file(false), *bytes);
        return bytes.has_value();
    } catch (const Exception& error) {
        GAME_ERROR("caught exception during saving archive data:{0}", error.what());
        return false;
    }
}

void BattleArchive::Remove(int32_t levelID, PlayMode playMode, Type type) {
    for (const bool isPrivilege : {false, true}) RemoveFile(GetArchiveFileName(levelID, playMode, type, isPrivilege));
}

void BattleArchive::Remove(int32_t levelID, PlayMode playMode) {
    RemoveFile(GetInfoFileName(levelID, playMode));
    // Type::Result is left out: a result stays until the overload with a type removes it.
    for (const Type type : {Type::Mode, Type::Data, Type::DpTask, Type::Reported}) Remove(levelID, playMode, type);
}

std::vector<std::pair<int32_t, PlayMode>> BattleArchive::WithResult() {
    std::vector<std::pair<int32_t, PlayMode>> runs;
    std::error_code ignored;
    for (const auto& file : std::filesystem::directory_iterator(ARCHIVE_PATH(), ignored)) {
        const std::string name = file.path().filename().string();
        const size_t end = name.find('_');
        const auto levelID = ParseNumber<int32_t>(name.substr(0, end));
        // A name without '_' does no harm: end is npos, so end + 1 wraps to 0 and the count to
        // npos, and the whole name is parsed.
        const auto playMode = ParseEnum<PlayMode>(name.substr(end + 1, name.find('_', end + 1) - end - 1));
        // Building the name again and comparing it rejects the rest: other types, the privilege
        // variant, and names that end in .tmp or .previous.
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
