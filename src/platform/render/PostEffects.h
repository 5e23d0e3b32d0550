// Effects on a camera's whole picture. Grey and the vignette only change or add triangles. For the others the software
// painter makes a picture of the world, reduced for bloom and blur, which is then drawn like any other.
#pragma once

#include "platform/draw/Canvas.h"
#include "platform/render/Volume.h"

#include <functional>
#include <optional>

namespace platform {

struct RadialBlurPass {
    Vector2 center{0.5f, 0.5f}; // shares of the picture, y upwards
    int samples = 5;
    float strength = 3; // how far each sample moves towards the centre, in percent
    int downsample = 2;
    float intensity = 0.5f; // the blurred picture's share
};

struct PostPasses {
    VolumeProfile profile;
    bool isGrey = false;
    std::optional<RadialBlurPass> radialBlur;
};

// Keeps its pictures from frame to frame.
class PostEffects final : public base::Object {
public:
    void Draw(Canvas& canvas, Vector2 size, const PostPasses& passes, const std::function<void(Canvas&)>& drawWorld);

private:
    void DrawDistorted(Canvas& canvas, Vector2 size, float intensity);
    // The last pass: it may remove commands from `world_`.
    void DrawBloom(Canvas& canvas, Vector2 size, const Bloom& bloom);
    void DrawRadialBlur(Canvas& canvas, Vector2 size, const RadialBlurPass& blur);
    // Paints `world_` at a share of its size.
    void PaintWorld(Ref<Picture>& picture, Vector2 size, float scale);

    DrawList world_;
    DrawList scaled_;
    Ref<Picture> distorted_;
    Ref<Picture> bloom_;
    Ref<Picture> blurSource_;
    Ref<Picture> blurred_;
};

// Covers all that can be seen, except for an ellipse: clear up to `clear` times its radii, opaque from `covered` on.
void DrawVeil(Canvas& canvas, Vector2 center, Vector2 radii, float clear, float covered, Color color);

} // namespace platform
