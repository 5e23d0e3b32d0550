#include "config/Manifest.h"

#include "base/Exceptions.h"
#include "base/Json.h"
#include "config/Archive.h"

namespace config {

Config::Manifest::Manifest(const Loader& loader) : loader_(loader) {
    const std::optional<std::string> text = loader("manifest", "json");
    if (!text) throw base::IOException("the configuration has no manifest");
    const base::Json document = base::Json::Parse(*text);
    if (!document.IsObject()) throw base::FormatException("the configuration's manifest is no object");
    path_ = document["Path"].AsString();
}

Config::TableMap Config::Manifest::ReadCustom(int32_t groups) const {
    std::string_view name = path_;
    name.remove_prefix(name.find_last_of("/\\") + 1);
    const size_t dot = std::min(name.rfind('.'), name.size());
    const std::optional<std::string> archive =
        loader_(std::string(name.substr(0, dot)) + std::to_string(groups), name.substr(dot));
    return archive ? ReadArchive(*archive) : TableMap();
}

} // namespace config
