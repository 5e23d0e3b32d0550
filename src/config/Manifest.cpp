/*
 * Reads the configuration's files through the caller's loader. The constructor takes the name
 * pattern from the manifest, ReadCustom derives a group's archive name from it and unpacks the
 * tables, and CheckTables builds each table of group 0 to bring damage to light. The loader is
 * held by reference and must outlive this object.
 */
#include "config/Manifest.h"

#include "base/Exceptions.h"
#include "base/Json.h"
#include "config/Archive.h"
#include "config/TableData.h"

namespace config {

Config::Manifest::Manifest(const Loader& loader) : loader_(loader) {
    const base::Json document = base::Json::Parse(ReadJson("manifest"));
    if (!document.IsObject()) throw base::FormatException("the configuration's manifest is no object");
    Data.Path = document["Path"].AsString();
}

std::string Config::Manifest::ReadJson(std::string_view key) const {
    std::optional<std::string> text = loader_(key, "json");
    if (!text) throw base::IOException("the configuration has no " + std::string(key));
    return std::move(*text);
}

Config::TableMap Config::Manifest::ReadCustom(int32_t groups) const {
    std::string_view name = Data.Path;
    // Without a separator, npos + 1 wraps to 0 and the whole name stays.
    name.remove_prefix(name.find_last_of("/\\") + 1);
    // Without a dot, the number goes to the end. "a/data.zip" with group 1 asks for "data1" and
    // ".zip".
    const size_t dot = std::min(name.rfind('.'), name.size());
    const std::optional<std::string> archive =
        loader_(std::string(name.substr(0, dot)) + std::to_string(groups), name.substr(dot));
    return archive ? ReadArchive(*archive) : TableMap();
}

void Config::Manifest::CheckTables() const {
    TableMap tables = ReadCustom(0);
    for (size_t table = 0; table < AllTables().size(); table++) {
        const std::string name(AllTables()[table].name);
        const auto bytes = tables.find(name);
        if (bytes == tables.end()) throw base::IOException("the table " + name + " is missing");
        const TableData data(table, std::move(bytes->second));
        if (!data.IndexError().empty()) throw base::FormatException("the table " + name + ": " + data.IndexError());
    }
}

} // namespace config
