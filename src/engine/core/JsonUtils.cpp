/*
 * Fills a record from JSON text through its type description. Blank text and a JSON null both
 * count as no record.
 */
#include "engine/core/JsonUtils.h"

namespace engine {

bool JsonUtils::Read(std::string_view json, void* obj, const base::TypeInfo& type) {
    if (json.find_first_not_of(" \t\r\n") == json.npos) return false;
    const base::Json tree = base::Json::Parse(json);
    if (tree.IsNull()) return false;
    base::ReadJson(obj, type, tree);
    return true;
}

std::shared_ptr<void> JsonUtils::FromJson(std::string_view json, const base::TypeInfo& type) {
    // A void pointer can't be deleted by itself, so the type's own destroy goes along as the
    // deleter.
    std::shared_ptr<void> obj(type.create(), type.destroy);
    return Read(json, obj.get(), type) ? obj : nullptr;
}

} // namespace engine
