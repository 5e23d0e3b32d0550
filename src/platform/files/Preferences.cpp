/*
 * Keeps the preferences in memory as a map of JSON values, which is read from one file when the
 * service is created and written back as a whole. The getters look a key up and check its type;
 * changes only mark the store, and Save does nothing without that mark. After a failed write the
 * mark stays and further attempts are spaced out, with a last one in the destructor.
 */
#include "platform/files/Preferences.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/Json.h"
#include "platform/Application.h"
#include "platform/files/Folders.h"

#include <map>

namespace platform {

using base::EngineLog;
using base::Json;

namespace {

constexpr const char* FileName = "preferences.json";
constexpr int SavesBetweenTries = 600;

struct Store {
    // The transparent comparison lets a string_view be looked up without making a string of it.
    std::map<std::string, Json, std::less<>> values;
    bool isChanged = false;
    bool hasFailed = false;
    int savesToSkip = 0;

    Store() {
        const base::Folder& folder = Folders::Persistent();
        if (!folder.Exists(FileName)) return;
        try {
            const auto text = folder.Read(FileName);
            // Makes a file that can't be opened take the same path as one with broken JSON.
            if (!text) throw base::IOException("it can't be opened");
            const Json json = Json::Parse(*text);
            for (const auto& [key, value] : json.AsObject()) values[key] = value;
        } catch (const base::Exception& exception) {
            EngineLog::Error(
                std::string("The preferences can't be read and start anew; the old file is kept beside them: ") +
                exception.what());
            // Must happen before the next Save, which would replace the old file with the few
            // values set since.
            Folders::SetAside(FileName);
        }
    }
    ~Store() {
        // Ends the wait after a failure, so that pending changes get one more try.
        savesToSkip = 0;
        Save();
    }

    // An unknown key gives a shared null value, so that callers need only check the type and
    // missing and mistyped values both lead to the default.
    const Json& Find(std::string_view key) const {
        static const Json none;
        const auto found = values.find(key);
        return found == values.end() ? none : found->second;
    }
    void Set(std::string_view key, Json value) {
        // Setting an equal value again causes no write.
        if (Find(key) == value) return;
        values.insert_or_assign(std::string(key), std::move(value));
        isChanged = true;
    }
    void Save() {
        // Called every frame, which a full disk must not slow down.
        if (!isChanged || savesToSkip-- > 0) return;
        isChanged = false;
        // The countdown in the condition above has gone from 0 to -1 by now.
        savesToSkip = 0;
        Json json{Json::Object()};
        for (const auto& [key, value] : values) json.Set(key, value);
        try {
            Folders::Persistent().Write(FileName, json.Write(true));
        } catch (const base::IOException& exception) {
            // Logs only the first failure of this store; the flag is never reset.
            if (!std::exchange(hasFailed, true))
                EngineLog::Error(std::string("The preferences can't be saved: ") + exception.what());
            isChanged = true;
            // The next 600 calls return at once and the one after them writes, which is about ten
            // seconds at 60 frames a second. Calls count only while a change is pending.
            savesToSkip = SavesBetweenTries;
            return;
        }
    }
};

Store& Stored() {
    return Application::Service<Store>();
}

} // namespace

int64_t Preferences::GetInt(std::string_view key, int64_t none) {
    const Json& value = Stored().Find(key);
    return value.IsInteger() ? value.AsInt() : none;
}
double Preferences::Get(std::string_view key, double none) {
    const Json& value = Stored().Find(key);
    return value.IsNumber() ? value.AsDouble() : none;
}
std::string Preferences::Get(std::string_view key, std::string_view none) {
    const Json& value = Stored().Find(key);
    return value.IsString() ? value.AsString() : std::string(none);
}

void Preferences::SetInt(std::string_view key, int64_t value) {
    Stored().Set(key, value);
}
void Preferences::Set(std::string_view key, double value) {
    Stored().Set(key, value);
}
void Preferences::Set(std::string_view key, std::string_view value) {
    Stored().Set(key, value);
}

bool Preferences::Has(std::string_view key) {
    return !Stored().Find(key).IsNull();
}
void Preferences::Delete(std::string_view key) {
    Store& store = Stored();
    const auto found = store.values.find(key);
    if (found == store.values.end()) return;
    store.values.erase(found);
    store.isChanged = true;
}
void Preferences::DeleteAll() {
    // Has to look before the values are cleared. The |= keeps an earlier change pending even if
    // the map is already empty.
    Stored().isChanged |= !Stored().values.empty();
    Stored().values.clear();
}
void Preferences::Save() {
    Stored().Save();
}

} // namespace platform
