/*
 * Maps property names to the fields of MaterialValues through two tables, one for numbers and one
 * for colours. Read, the setters and the getters all look names up with FieldNamed, so a new row
 * makes a property available to data and code alike. Parse builds shared materials from text, and
 * Clone makes copies that can be changed on their own.
 */
#include "platform/render/Material.h"

#include "base/EngineLog.h"
#include "platform/render/JsonValues.h"

namespace platform {

namespace {

template <class T>
struct MaterialProperty {
    std::string_view name;
    // A pointer to a member: it says which field, and is applied to the values of a particular
    // material with ".*".
    T MaterialValues::*field;
};

// The texture offset has no row here or below, so material data can't set it.
constexpr MaterialProperty<float> FloatProperties[] = {
    {"_Hit", &MaterialValues::hit},
    {"_LitColorInt", &MaterialValues::glow},
    {"_HighlightInt", &MaterialValues::highlight},
    {"_transp", &MaterialValues::opacity},
    {"_Scan", &MaterialValues::scan},
    {"_Radius", &MaterialValues::radius},
    {"_Radius2", &MaterialValues::innerRadius},
    {"_Angle", &MaterialValues::angle},
    {"_Angle2", &MaterialValues::wideAngle},
    {"_RectangleX", &MaterialValues::width},
    {"_RectangleY", &MaterialValues::length},
    {"_Scope", &MaterialValues::scope},
    {"_Smooth", &MaterialValues::smooth},
};

constexpr MaterialProperty<Color> ColorProperties[] = {
    {"_BaseColor", &MaterialValues::base},         {"_TintColor", &MaterialValues::tint},
    {"_EmissionColor", &MaterialValues::emission}, {"_FresnelColor", &MaterialValues::rim},
    {"_DTColor", &MaterialValues::seeThrough},
};

// Returns a null member pointer for an unknown name. It differs from the pointer to any field,
// even the first, so testing it is enough.
template <class T, size_t Count>
T MaterialValues::*FieldNamed(const MaterialProperty<T> (&properties)[Count], std::string_view name) {
    for (const auto& property : properties)
        if (property.name == name) return property.field;
    return nullptr;
}

} // namespace

base::Ref<Material> Material::Parse(std::string_view text, std::string_view name) {
    auto material = base::Make<Material>();
    material->name = name;
    // Marks it before anyone can hold it, so that renderers copy it instead of changing it for
    // every user.
    material->isShared_ = true;
    try {
        material->Read(base::Json::Parse(text));
        return material;
    } catch (const base::Exception& exception) {
        base::EngineLog::Error("The material " + std::string(name) + " can't be read: " + exception.what());
        // Drops the partly read material, so callers must check for null.
        return nullptr;
    }
}

void Material::Read(const base::Json& json) {
    if (json.Has("Name")) name = json["Name"].AsString();
    shader = JsonValues::Named(json["Shader"], shader);
    renderQueue = static_cast<int>(json["RenderQueue"].AsInt(renderQueue));
    // Goes through every key, including "Name" and "Shader", which match no row and are passed
    // over like unknown ones. Fields whose keys are absent keep their values, so several sources
    // can be read on top of each other. An exception leaves the values read before it in place.
    for (const auto& [key, value] : json.AsObject()) {
        if (const auto number = FieldNamed(FloatProperties, key)) values.*number = JsonValues::Number(value, 0);
        // A value that is neither a text nor a number sets the default colour, not the current
        // one.
        if (const auto color = FieldNamed(ColorProperties, key)) values.*color = JsonValues::Colour(value);
    }
}

// Leaves isShared_ at false, which is what permits changing the copy in place.
base::Ref<Material> Material::Clone() const {
    auto copy = base::Make<Material>();
    copy->name = name;
    copy->shader = shader;
    copy->renderQueue = renderQueue;
    copy->values = values;
    return copy;
}

// Only the table of numbers is searched, so the name of a colour does nothing here.
void Material::SetFloat(std::string_view property, float value) {
    if (const auto field = FieldNamed(FloatProperties, property)) values.*field = value;
}

float Material::GetFloat(std::string_view property) const {
    const auto field = FieldNamed(FloatProperties, property);
    return field ? values.*field : 0;
}

void Material::SetColor(std::string_view property, Color color) {
    if (const auto field = FieldNamed(ColorProperties, property)) values.*field = color;
}

Color Material::GetColor(std::string_view property) const {
    // For the same reason the name of a number, such as "_Hit", reads as the clear colour.
    const auto field = FieldNamed(ColorProperties, property);
    return field ? values.*field : Color::Clear();
}

} // namespace platform
