// Effects on a camera's whole picture. Greyscale and vignette only change or add triangles. For the others the software
// painter renders the world to a picture, at a lower resolution for bloom and blur, which is then drawn as an image.
#pragma once

#include "platform/draw/Canvas.h"
#include "platform/render/Volume.h"

#include <functional>
#include <optional>

namespace platform {

struct RadialBlurPass {
    Vector2 center{0.5f, 0.5f}; // as fractions of the picture, y upwards
    int samples = 5;
    float strength = 3; // how far each sample moves towards the centre, in percent
    int downsample = 2;
    float intensity = 0.5f; // opacity of the blurred picture
};

struct PostPasses {
    VolumeProfile profile;
    bool isGrey = false;
    std::optional<RadialBlurPass> radialBlur;
};

// Reuses its pictures between frames.
class PostEffects final : public base::Object {
public:
    void Draw(Canvas& canvas, Vector2 size, const PostPasses& passes, const std::function<void(Canvas&)>& drawWorld);

private:
    void DrawDistorted(Canvas& canvas, Vector2 size, float intensity);
    // Must be the last pass, because it may remove commands from `world_`.
    void DrawBloom(Canvas& canvas, Vector2 size, const Bloom& bloom);
    void DrawRadialBlur(Canvas& canvas, Vector2 size, const RadialBlurPass& blur);
    // Renders `world_` at a fraction of its size.
    void PaintWorld(Ref<Picture>& picture, Vector2 size, float scale);

    DrawList world_;
    DrawList scaled_;
    Ref<Picture> distorted_;
    Ref<Picture> bloom_;
    Ref<Picture> blurSource_;
    Ref<Picture> blurred_;
};

// Covers the visible area except for an ellipse: transparent up to `clear` times its radii, opaque from `covered` on.
void DrawVeil(Canvas& canvas, Vector2 center, Vector2 radii, float clear, float covered, Color color);

} // namespace platform
