/*
 * Turns JSON tables into MessagePack and packs them into zip archives. For each group folder, the
 * known tables go through Encoder, which follows the type descriptions of Tables, and land as
 * .bytes files beside their JSON; ComposeToZip then gathers the folder's .bytes files into the
 * group's archive. Failures travel as exceptions, and ConvertTable adds the table's name to them.
 */
#include "config/MessagePackConverter.h"

#include "base/Exceptions.h"
#include "base/Files.h"
#include "base/Json.h"
#include "base/MessagePack.h"
#include "base/TypeInfo.h"
#include "config/Archive.h"
#include "config/Description.h"
#include "config/records/I18n.h"

#include <algorithm>
#include <fstream>

namespace fs = std::filesystem;

namespace config {

namespace {

// Converts a JSON value to the archive format of a type. Missing values are written as defaults: 0 for numbers, null
// for lists, texts and records.
class Encoder {
public:
    // Recurses along the type, not the JSON, so the type alone decides the layout and a value that
    // doesn't fit throws. Null shows the difference between two kinds: a Record becomes an array
    // of default fields, a Pointer becomes nil.
    void Write(const base::Json& json, const base::TypeInfo& type) {
        switch (type.kind) {
        case base::Kind::Int32: return WriteInteger(json, type);
        case base::Kind::Float: return out_.Float(static_cast<float>(Number(json)));
        case base::Kind::Double: return out_.Double(Number(json));
        case base::Kind::Bool:
            if (!json.IsNull() && !json.IsBool()) Fail(json, "true or false");
            return out_.Bool(json.AsBool());
        case base::Kind::Custom: return WriteText(json);
        case base::Kind::Record: return WriteFields(json, type);
        case base::Kind::Pointer: return json.IsNull() ? out_.Nil() : WriteFields(json, type.element());
        case base::Kind::List:
            if (json.IsNull()) return out_.Nil();
            if (!json.IsArray()) Fail(json, "a list");
            out_.Array(json.Size());
            for (const base::Json& element : json.AsArray()) {
                // Otherwise a null element would silently become a row full of defaults.
                if (element.IsNull() && type.element().kind == base::Kind::Record) Fail(element, "an object");
                Write(element, type.element());
            }
            return;
        default: throw base::NotSupportedException("a table can't hold a " + std::string(type.name()));
        }
    }

    std::string Take() { return out_.Take(); }

private:
    [[noreturn]] static void Fail(const base::Json& json, const char* wanted) {
        // Quotes at most 60 bytes, so that a whole table can't end up in the message.
        throw base::FormatException(json.Write().substr(0, 60) + " stands where " + wanted + " was expected");
    }

    static double Number(const base::Json& json) {
        if (!json.IsNull() && !json.IsNumber()) Fail(json, "a number");
        return json.AsDouble();
    }

    void WriteInteger(const base::Json& json, const base::TypeInfo& type) {
        // Enumeration members can be given by name or by number. A number takes the path below,
        // which checks the range but not whether such a member exists.
        if (json.IsString() && type.enumeration) {
            const auto value = base::ParseEnum(type.enumeration(), json.AsString());
            if (!value) Fail(json, std::string(type.name()).c_str());
            return out_.Int(*value);
        }
        if (!json.IsNull() && !json.IsInteger()) Fail(json, "a whole number");
        // 3000000000 is a whole number but above INT32_MAX, so it is refused rather than cut to 32
        // bits.
        if (json.AsInt() < INT32_MIN || json.AsInt() > INT32_MAX || json.IsAboveInt64()) Fail(json, "a smaller number");
        out_.Int(json.AsInt());
    }

    void WriteText(const base::Json& json) {
        if (json.IsNull()) return out_.Nil();
        if (!json.IsString()) Fail(json, "a text");
        out_.Text(json.AsString());
    }

    // The format arguments of a text may be of other types.
    void WriteParams(const base::Json& json) {
        if (json.IsNull()) return out_.Nil();
        if (!json.IsArray()) Fail(json, "a list");
        out_.Array(json.Size());
        for (const base::Json& param : json.AsArray()) {
            // Whole numbers stay integers if they fit into 64 bits; larger ones and fractions
            // become doubles. What remains must be a text or null.
            if (param.IsBool())
                out_.Bool(param.AsBool());
            else if (param.IsInteger() && !param.IsAboveInt64())
                out_.Int(param.AsInt());
            else if (param.IsNumber())
                out_.Double(param.AsDouble());
            else
                WriteText(param);
        }
    }

    // A record is written as an array without names: each value stands at its field's position in
    // type.fields(), so a reader must use the same field order. JSON names that the type lacks are
    // ignored.
    void WriteFields(const base::Json& json, const base::TypeInfo& type) {
        if (!json.IsNull() && !json.IsObject()) Fail(json, "an object");
        out_.Array(type.fields().size());
        for (const base::FieldInfo& field : type.fields()) {
            // Recognises I18n by the address of its description, which relies on one shared
            // description per type.
            if (&type == &base::TypeOf<I18n>() && field.name == "Params")
                WriteParams(json[field.name]);
            else
                Write(json[field.name], field.type());
        }
    }

    base::MessagePackWriter out_;
};

// Returns nullopt if there is no such file. Throws if it can't be read, or its table would be silently missing.
std::optional<std::string> ReadIfThere(const fs::path& path) {
    std::optional<std::string> content = base::ReadFile(path);
    // A missing result alone doesn't tell an absent file from an unreadable one.
    if (!content && fs::exists(path)) throw base::IOException(path.string() + " can't be read");
    return content;
}

std::optional<std::string> ReadJson(const std::string& path) {
    return ReadIfThere(path + ".json");
}

// An intermediate file, which needn't be written atomically.
void WriteMessagePackBytes(const std::string& path, std::string_view bytes) {
    std::ofstream file(path + ".bytes", std::ios::binary);
    // Flushing before the check reveals a full disk here; the stream's destructor would swallow
    // that error.
    if (!file.write(bytes.data(), static_cast<std::streamsize>(bytes.size())).flush())
        throw base::IOException(path + ".bytes can't be written");
}

// A directory_iterator has no specified order. Sorting makes runs repeatable, including which
// invalid group is met first. Names sort as text, so "10" comes before "2".
std::vector<fs::path> Sorted(const fs::path& folder) {
    std::vector<fs::path> found;
    for (const auto& entry : fs::directory_iterator(folder)) found.push_back(entry.path());
    std::sort(found.begin(), found.end());
    return found;
}

// Also packs tables that were already in binary form.
void ComposeToZip(const fs::path& dataPath, const fs::path& zipPath, const std::string& zipName) {
    Config::TableMap tables;
    // The file name without its extension becomes the table's key: Hero.bytes is stored as Hero.
    for (const fs::path& file : Sorted(dataPath))
        if (file.extension() == ".bytes" && fs::is_regular_file(file)) tables[file.stem()] = ReadIfThere(file).value();
    base::WriteFile(zipPath / zipName, WriteArchive(tables));
}

} // namespace

std::string Config::MessagePackConverter::ConvertTable(std::string_view key, std::string_view json) {
    const std::span<const TableInfo> all = AllTables();
    const auto info = std::find_if(all.begin(), all.end(), [&](const TableInfo& one) { return one.name == key; });
    if (info == all.end()) throw base::KeyNotFoundException("there is no table " + std::string(key));
    try {
        Encoder encoder;
        // The position in AllTables picks the description, so DescribeFields must list the tables
        // in the same order.
        encoder.Write(base::Json::Parse(json),
                      Tables::DescribeFields()[static_cast<size_t>(info - all.begin())].type());
        return encoder.Take();
    } catch (const base::Exception& exception) {
        // Becomes a FormatException whatever the type was, so callers can't tell the causes apart
        // by type.
        throw base::FormatException("the table " + std::string(key) + ": " + exception.what());
    }
}

std::string Config::MessagePackConverter::ConvertJsonToMessagePackByPath(const fs::path& path,
                                                                         const std::string& zipName,
                                                                         const fs::path& zipPath) const {
    // Goes by the known keys: a JSON file with another name is ignored, and a table without a JSON
    // file is skipped.
    for (const std::string_view key : DefineKeys::AllKeys()) {
        const std::string table = path / key;
        if (const auto json = ReadJson(table)) WriteMessagePackBytes(table, ConvertTable(key, *json));
    }
    ComposeToZip(path, zipPath, zipName);
    return "导出MessagePack成功!";
}

std::string Config::MessagePackConverter::ConvertJsonToMessagePack() const {
    const fs::path root = dataFolder_ / "json";
    // Iterating a missing folder would throw. With the folder created but empty, the call succeeds
    // and writes no archive.
    fs::create_directories(root);
    for (const fs::path& group : Sorted(root))
        if (fs::is_directory(group))
            ConvertJsonToMessagePackByPath(group, "data" + group.filename().string() + ".zip", dataFolder_);
    return "导出配置表成功";
}

} // namespace config
