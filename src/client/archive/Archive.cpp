/*
 * Turns the fields of features into text for the archive and back. Objects are stored as JSON,
 * single values as plain text that ReadValue interprets by the type asked for. Save hands the text
 * to the saver of the archive type; Load looks among the saver's waiting entries before it asks
 * the loader. Exceptions end here as log lines, and Load's result tells the templates in the
 * header whether to keep, replace or default the value.
 */
#include "client/archive/Archive.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/archive/ArchiveLoader.h"
#include "client/archive/ArchiveSaver.h"

#include <algorithm>
#include <cctype>

namespace client {

namespace {

// "True", "-12", an enumeration's name, or the text itself.
std::string TextOfValue(const void* value, const TypeInfo& info) {
    // Going through JSON first spares a case for each width of number. Text loses its quotes
    // below, and enumerations are stored by name, so their numbers may change but their names may
    // not.
    const Json json = WriteJson(value, info);
    if (info.enumeration) return EnumName(info.enumeration(), json.AsInt());
    if (json.IsBool()) return json.AsBool() ? "True" : "False";
    return json.IsString() ? json.AsString() : json.Write();
}

// Throws when the number has a fraction or doesn't fit the type.
void ReadInteger(void* value, const TypeInfo& info, const Json& number) {
    // Stores the number, writes it back and compares the texts: 2.5 can't come back from an
    // integer as "2.5", so it throws. The target has been overwritten by then, which is why
    // callers pass a temporary.
    ReadJson(value, info, number);
    // A negative number can wrap around in 64 bits and still come back as the same text, so the
    // sign is tested separately.
    const bool isUnsigned = info.kind == base::Kind::UInt64;
    if (WriteJson(value, info).Write() != number.Write() || (isUnsigned && number.AsDouble() < 0))
        throw FormatException(number.Write() + " is no " + std::string(info.name()));
}

void ReadValue(void* value, const TypeInfo& info, const std::string& text) {
    // Has to come first: a stored text such as "12" or "true" must stay text and not be parsed.
    if (info.kind == base::Kind::String) return ReadJson(value, info, Json(text));
    if (info.enumeration) {
        const auto named = ParseEnum(info.enumeration(), text);
        if (!named) throw FormatException(text + " is no " + std::string(info.name()));
        return ReadInteger(value, info, Json(*named));
    }
    if (info.kind == base::Kind::Bool) {
        std::string lower = text;
        // The letter is taken as unsigned char because std::tolower is undefined for negative
        // values. Lower case accepts the "True" that TextOfValue writes.
        std::ranges::transform(lower, lower.begin(), [](unsigned char letter) { return std::tolower(letter); });
        if (lower != "true" && lower != "false") throw FormatException(text + " is neither true nor false");
        return ReadJson(value, info, Json(lower == "true"));
    }
    const Json number = Json::Parse(text);
    if (!number.IsNumber()) throw FormatException(text + " is no number");
    // Floating-point types skip the exact comparison, since rounding to the nearest value is
    // normal for them.
    if (info.kind == base::Kind::Float || info.kind == base::Kind::Double) return ReadJson(value, info, number);
    ReadInteger(value, info, number);
}

} // namespace

void Archive::Save(const void* value, const TypeInfo& info, Kind kind, Place place, bool saveImmediately) {
    try {
        ArchiveManager::Instance()
            .GetSaver(place.type)
            ->Save(place.tableName, place.label, kind == Kind::Object,
                   kind == Kind::Object ? WriteJson(value, info).Write() : TextOfValue(value, info), saveImmediately);
    } catch (const std::exception& error) {
        EngineLog::Warning(Format(
            kind == Kind::Value ? "存档保存值类型数据出现问题 {0}\n {1}/{2}" : "存档保存引用类型数据出错 {0}\n{1}/{2}",
            std::string(error.what()), place.tableName, place.label));
    }
}

Archive::Found Archive::Load(void* value, const TypeInfo& info, Kind kind, Place place) {
    std::optional<std::string> text;
    try {
        const Maybe<ArchiveLoader> loader = ArchiveManager::Instance().GetLoader(place.type);
        const bool isOpen = loader->Initialized();
        const bool isObject = kind == Kind::Object;
        const Maybe<ArchiveSaver> saver = ArchiveManager::Instance().GetSaver(place.type);
        // The saver hears of the load even when the archive is closed, so this stands before the
        // early return.
        saver->NoteLoad(place.tableName, place.label, isObject, isOpen);
        if (!isOpen) return Found::Unavailable;
        // Saves that aren't in the database yet win over it; otherwise a load right after a save
        // would bring back the old value.
        text = saver->FindWaiting(place.tableName, place.label, isObject);
        if (!text) text = loader->Load(place.tableName, place.label, isObject);
    } catch (const std::exception& error) {
        EngineLog::Error(Format(
            kind == Kind::Value ? "存档读取值类型数据出现问题 {0}\n {1}/{2}" : "存档读取引用类型数据出错 {0}\n{1}/{2}",
            std::string(error.what()), place.tableName, place.label));
        // Not Found::No, which would let callers put defaults in place of a value that may well be
        // stored.
        return Found::Unavailable;
    }
    if (!text) return Found::No;
    // A second try block, because a failure here means something else: the entry was read but
    // doesn't fit the type, so the result is Broken.
    try {
        if (kind == Kind::Object)
            ReadJson(value, info, Json::Parse(*text));
        else
            ReadValue(value, info, *text);
        return Found::Yes;
    } catch (const std::exception& error) {
        EngineLog::Warning(Format("存档读取数据转换失败,可能是修改了结构, {0}/{1}: {2}", place.tableName, place.label,
                                  std::string(error.what())));
        return Found::Broken;
    }
}

// Call it only inside a catch block, as it describes the exception being handled.
void Archive::LogExposeFailure(std::string_view target) {
    EngineLog::Error(Format("存档功能ExposeData出错, target: {0}, {1}", target, EngineLog::DescribeCurrentException()));
}

} // namespace client
