// The look of a renderer: one of a fixed set of shaders, with named values.
//
//   { "Shader": "Outline", "_BaseColor": "#FF5040" }           a .mat file, or a template's "Material"
//
//   renderer.GetMaterial().SetFloat("_Hit", 0.9f);
//   renderer.GetMaterial().shader = Shader::AlphaBlend;
//
// Setting an unknown name does nothing; reading one returns zero.
#pragma once

#include "base/Enum.h"
#include "base/Object.h"
#include "platform/math/Color.h"
#include "platform/math/Vector2.h"

#include <string>
#include <string_view>

namespace base {
class Json;
}

namespace platform {

enum class Shader : int32_t {
    Lit,                       // opaque, shaded and outlined
    Unlit,                     // plain colour, multiplied by "_TintColor"
    Additive,                  // like Unlit, added to what is behind it
    AlphaBlend,                // like Lit, multiplied by twice "_TintColor"
    AlphaBlend_Phantom,        // pale blue and translucent
    CharacterBattle_DepthTest, // outlined in "_DTColor", and never hidden by other models
    AfterImage,                // a silhouette that fades with "_transp"
    Outline,                   // as a renderer's last material: a border in "_BaseColor"
    Frozen,                    // ice
};
BASE_ENUM(Shader, Lit, Unlit, Additive, AlphaBlend, AlphaBlend_Phantom, CharacterBattle_DepthTest, AfterImage, Outline,
          Frozen)

// The values behind the property names, for renderers.
struct MaterialValues {
    Color base;                      // "_BaseColor": multiplies everything
    Color tint;                      // "_TintColor"
    Color emission = Color::Clear(); // "_EmissionColor": added
    Color rim = Color::Clear();      // "_FresnelColor": a glow around the silhouette
    Color seeThrough;                // "_DTColor"
    float hit = 0;                   // "_Hit": towards white
    float glow = 0;                  // "_LitColorInt": towards warm light
    float highlight = 0;             // "_HighlightInt": brighter
    float opacity = 1;               // "_transp"
    float scan = 0;                  // "_Scan": the filled fraction of a ground marker
    float radius = 1;                // "_Radius"
    float innerRadius = 0;           // "_Radius2"
    float angle = 90;                // "_Angle"
    float wideAngle = 360;           // "_Angle2"
    float width = 1;                 // "_RectangleX"
    float length = 1;                // "_RectangleY"
    float scope = 1;                 // "_Scope": the clear fraction of a screen veil
    float smooth = 0.4f;             // "_Smooth": the width of its soft edge
    Vector2 textureOffset;           // y and x both move the dashes of lines
};

class Material final : public base::Object {
public:
    // Logs an error and returns null if the text is broken. The result is shared.
    static base::Ref<Material> Parse(std::string_view text, std::string_view name);
    // Sets the values that `json` contains.
    void Read(const base::Json& json);
    // Returns an unshared copy with the same name and values.
    base::Ref<Material> Clone() const;
    // Whether it was loaded from a file. A renderer copies a shared material before handing it out for changes.
    bool IsShared() const { return isShared_; }

    void SetFloat(std::string_view property, float value);
    float GetFloat(std::string_view property) const;
    void SetColor(std::string_view property, Color color);
    Color GetColor(std::string_view property) const;
    // A material has only one texture, so the name is ignored.
    void SetTextureOffset(std::string_view, Vector2 offset) { values.textureOffset = offset; }
    Vector2 GetTextureOffset(std::string_view) const { return values.textureOffset; }

    std::string name;
    Shader shader = Shader::Lit;
    int renderQueue = 2000; // below 2000 a mesh lies on the ground; from 3000 on it is drawn over standing objects
    MaterialValues values;

private:
    bool isShared_ = false;
};

} // namespace platform
