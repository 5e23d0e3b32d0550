// How features keep their state on the device. Nothing here throws; failures are logged.
//
//   Archive::SaveValue(true, "ShopView", "HasSeenSale", ArchiveType::Player);        a number, text or enumeration
//   bool seen = Archive::LoadValue("ShopView", "HasSeenSale", ArchiveType::Player, false);
//   Archive::SaveObject(bought, "ShopView", "Bought", ArchiveType::Player);          a record, list, set or map
//   Archive::LoadObject(bought, "ShopView", "Bought", ArchiveType::Player);          unchanged when there is none
//
// An object with many such fields names them once, and is loaded or saved as a whole:
//
//   struct ShopModel {
//       void ArchiveFields(ArchiveWalk& walk) {
//           walk.Value(HasSeenSale, "HasSeenSale", "ShopView", ArchiveType::Player);
//           walk.Object(Bought, "Bought", "ShopView", ArchiveType::Player);
//       }
//       void ExposeData() { ... }                  optional: after the fields, for what else is to be done
//   };
//   Archive::Load(shop);
//   Archive::Load(ModelManager::Instance());      every model that derives from IExposable
//
// Labels are stored: never rename one.
#pragma once

#include "base/Json.h"
#include "base/SetDescription.h"
#include "client/archive/ArchiveManager.h"
#include "client/archive/ArchiveTableName.h"

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace client {

template <class T>
concept ArchivedValue = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::same_as<T, std::string>;

class ArchiveWalk;

class Archive {
public:
    template <ArchivedValue T>
    static void SaveValue(const T& value, std::string_view tableName, std::string_view label, ArchiveType type,
                          bool saveImmediately = false) {
        Save(&value, TypeOf<T>(), Kind::Value, {tableName, label, type}, saveImmediately);
    }
    template <ArchivedValue T>
    static T LoadValue(std::string_view tableName, std::string_view label, ArchiveType type, T defaultValue = T()) {
        T value{};
        return Load(&value, TypeOf<T>(), Kind::Value, {tableName, label, type}) == Found::Yes ? value : defaultValue;
    }

    template <class T>
    static void SaveObject(const T& value, std::string_view tableName, std::string_view label, ArchiveType type,
                           bool saveImmediately = false) {
        Save(&value, TypeOf<T>(), Kind::Object, {tableName, label, type}, saveImmediately);
    }
    // Without an entry the value becomes the default, if one is given. An unreadable entry gives a new, empty value.
    template <class T>
    static void LoadObject(T& value, std::string_view tableName, std::string_view label, ArchiveType type,
                           std::optional<std::type_identity_t<T>> defaultValue = {}) {
        const Found found = ReadObject(value, {tableName, label, type});
        if (found == Found::No && defaultValue) value = std::move(*defaultValue);
        if (found == Found::Broken) value = T();
    }

    template <class T>
    static void Load(T& target) {
        Look(target, LoadSaveMode::Loading);
    }
    template <class T>
    static void Save(T& target) {
        Look(target, LoadSaveMode::Saving);
    }
    // Loads or saves, according to the archive's mode. Outside both modes, only calls ExposeData.
    template <class T>
    static void Look(T& target) {
        Look(target, ArchiveManager::Mode);
    }

private:
    friend class ArchiveWalk;
    enum class Kind : uint8_t { Value, Object };
    enum class Found : uint8_t { No, Yes, Broken, Unavailable }; // Unavailable: the archive is missing or closed
    struct Place {
        std::string_view tableName;
        std::string_view label;
        ArchiveType type;
    };
    static void Save(const void* value, const TypeInfo& info, Kind kind, Place place, bool saveImmediately);
    static Found Load(void* value, const TypeInfo& info, Kind kind, Place place);
    // Changes the value only if the entry exists and is readable.
    template <class T>
    static Found ReadObject(T& value, Place place) {
        T read{};
        const Found found = Load(&read, TypeOf<T>(), Kind::Object, place);
        if (found == Found::Yes) value = std::move(read);
        return found;
    }
    template <class T>
    static void Look(T& target, LoadSaveMode mode);
    static void LogExposeFailure(std::string_view target);
};

// An object of any class with archived fields.
class IExposable {
public:
    virtual ~IExposable() = default;
    virtual void ArchiveFields(ArchiveWalk& walk) = 0;
    virtual void ExposeData() {}
};

// Visits each archived field of an object and loads or saves it.
class ArchiveWalk {
public:
    using Exposable = IExposable;

    // Without an entry, or with one that can't be read, the field becomes the default. Where none is given it is zero;
    // only a field of the installation stays as it is while there is no entry. A closed archive changes nothing.
    template <ArchivedValue T>
    void Value(T& field, std::string_view label, std::string_view tableName, ArchiveType type,
               std::optional<std::type_identity_t<T>> defaultValue = {}, bool saveImmediately = false) {
        if (ArchiveManager::Mode == LoadSaveMode::Saving)
            return Archive::SaveValue(field, tableName, label, type, saveImmediately);
        if (ArchiveManager::Mode != LoadSaveMode::Loading) return;
        T read{};
        const Archive::Found found = Archive::Load(&read, TypeOf<T>(), Archive::Kind::Value, {tableName, label, type});
        const bool stays = found == Archive::Found::Unavailable ||
                           (found == Archive::Found::No && type == ArchiveType::Client && !defaultValue);
        if (found == Archive::Found::Yes)
            field = std::move(read);
        else if (!stays)
            field = defaultValue.value_or(T());
    }
    // The field is unchanged if its entry is missing or unreadable.
    template <class T>
    void Object(T& field, std::string_view label, std::string_view tableName, ArchiveType type,
                bool saveImmediately = false) {
        if (ArchiveManager::Mode == LoadSaveMode::Saving)
            return Archive::SaveObject(field, tableName, label, type, saveImmediately);
        if (ArchiveManager::Mode == LoadSaveMode::Loading) Archive::ReadObject(field, {tableName, label, type});
    }
    // An object that has archived fields of its own.
    template <class T>
    void Deep(T& inner) {
        inner.ArchiveFields(*this);
        if constexpr (requires { inner.ExposeData(); }) {
            try {
                inner.ExposeData();
            } catch (...) {
                Archive::LogExposeFailure(TypeName(typeid(inner)));
            }
        }
    }
};

template <class T>
void Archive::Look(T& target, LoadSaveMode mode) {
    const LoadSaveMode before = std::exchange(ArchiveManager::Mode, mode);
    ArchiveWalk().Deep(target);
    ArchiveManager::Mode = before;
}

} // namespace client
