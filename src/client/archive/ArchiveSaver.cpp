#include "client/archive/ArchiveSaver.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"

#include <set>

namespace client {

namespace {

// The archive then begins anew, or it would fail at every start. The last damaged file stays, for whoever can mend it.
void SetAsideIfDamaged(const std::filesystem::path& file) {
    if (!std::filesystem::exists(file)) return;
    const std::optional<std::string> damage = Database(file).FindDamage();
    if (!damage) return;
    const std::string kept = file.string() + ".damaged";
    // Its logs go with it: they must not be played into the new file.
    for (const char* ending : {"-wal", "-shm", "-journal", ""}) {
        std::filesystem::remove(kept + ending);
        if (std::filesystem::exists(file.string() + ending))
            std::filesystem::rename(file.string() + ending, kept + ending);
    }
    EngineLog::Error(Format("{0} is damaged and begins anew. The old one is {1}: {2}", file.string(), kept, *damage));
}

} // namespace

void ArchiveSaver::InitDatabase() {
    SetAsideIfDamaged(file_);
    Open(file_);
    // The log beside the file is whole after a crash, and no frame waits for the disk.
    Connection().Query("pragma journal_mode = wal");
    Connection().Query("pragma synchronous = normal");
    Connection().Run("pragma user_version = 0"); // a file that can only be read says so now
}

void ArchiveSaver::Save(std::string_view tableName, std::string_view label, bool isReferences, std::string value,
                        bool saveImmediately) {
    if (!Initialized()) {
        if (isReferences) EngineLog::Error("未初始化就调用了");
        return;
    }
    CheckName(tableName); // or it would hold up all that is written with it
    SaveCommand command{std::string(tableName), KeyOf(label, isReferences), std::move(value)};
    const std::string entry = command.tableName + '\n' + command.key;
    if (!saveImmediately) {
        cachedCommands_[entry] = std::move(command);
        return;
    }
    cachedCommands_.Remove(entry); // it would take the place of the newer one
    Write(command);
}

void ArchiveSaver::Write(const SaveCommand& command) {
    EnsureArchiveTable(command.tableName);
    InsertValues(command.tableName, {{command.key, command.value}});
}

void ArchiveSaver::Update() {
    if (cachedCommands_.Count() == 0 || !Initialized()) return;
    const Profiler::Sample sample("保存存档");
    try {
        std::map<std::string, std::vector<Texts>> rows;
        for (const auto& [entry, command] : cachedCommands_)
            rows[command.tableName].push_back({command.key, command.value});
        Connection().InTransaction([&] {
            for (const auto& [table, entries] : rows) {
                EnsureArchiveTable(table);
                PutRows(table, entries);
            }
        });
        cachedCommands_.Clear();
        isFailing_ = false;
    } catch (const std::exception& error) {
        if (!std::exchange(isFailing_, true))
            EngineLog::Warning(Format("存档保存失败 \n{0}", std::string(error.what())));
    }
}

} // namespace client
