#include "config/Manifest.h"

#include "base/Exceptions.h"
#include "base/Json.h"
#include "config/Archive.h"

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
    name.remove_prefix(name.find_last_of("/\\") + 1);
    const size_t dot = std::min(name.rfind('.'), name.size());
    const std::optional<std::string> archive =
        loader_(std::string(name.substr(0, dot)) + std::to_string(groups), name.substr(dot));
    return archive ? ReadArchive(*archive) : TableMap();
}

} // namespace config
