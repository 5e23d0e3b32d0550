/*
 * Paints a surface in layers from back to front: shadow, ledge, face, gloss, border. A skin
 * without face colours and border is drawn as a soft light instead. The tint colours face, ledge
 * and light, but not the border or an ordinary shadow.
 */
#include "platform/ui/Skin.h"

#include "platform/draw/Canvas.h"

namespace platform::ui {

void Skin::Draw(Canvas& canvas, const Rect& place, Color tint) const {
    if (place.IsEmpty()) return;
    // Limits the radius to half of the shorter side, so opposite corners can't overlap.
    const float round = std::min({radius, place.width / 2, place.height / 2});
    if (top.a == 0 && bottom.a == 0 && borderWidth == 0) {
        // A light. A shadow reaches beyond its edge as far as within; two of them fade more softly than one.
        const float size = std::min(place.width, place.height);
        for (const float inset : {0.1f, 0.3f})
            canvas.Shadow(place.Grown(-size * inset), round, size, (shadow * tint).WithOpacity(0.6f));
        return;
    }
    if (shadowBlur > 0)
        canvas.Shadow({place.x, place.y + shadowBlur / 3, place.width, place.height}, round, shadowBlur, shadow);
    Rect face = place;
    if (ledge > 0) {
        canvas.FillRound(place, round, (bottom * tint).Lit(0.62f));
        // The face gives up the ledge's height, so the darker shape behind shows below it: 60 high
        // with a ledge of 6 leaves 54.
        face.height -= ledge;
    }
    if (top.a > 0 || bottom.a > 0) {
        if (round > 0)
            canvas.FillRound(face, round, Paint(top * tint, bottom * tint));
        else
            canvas.Fill(face, Paint(top * tint, bottom * tint));
    }
    if (gloss > 0) {
        // Covers at most the upper half: a face 40 high with radius 10 gets min(20, 23) = 20.
        const float height = std::min(face.height * 0.5f, round * 1.5f + 8);
        canvas.FillRound({face.x + 4, face.y + 3, face.width - 8, height}, std::max(0.0f, round - 3),
                         Paint(Color::White().WithOpacity(gloss), Color::White().WithOpacity(0)));
    }
    if (borderWidth > 0) canvas.StrokeRound(face, round, borderWidth, border);
}

} // namespace platform::ui
