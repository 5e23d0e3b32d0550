/*
 * Draws the commands of a list with SDL, in their order, and keeps a texture for each picture they
 * use. Paint() first drops the textures of deleted pictures, then gets each command's texture from
 * CopyOf(), which uploads whatever changed since the last use. ReadInto() fetches the result from
 * the renderer and must come before it is presented, because SDL leaves the image undefined
 * afterwards.
 */
#include "platform/screen/CardPainter.h"

#include <SDL2/SDL_render.h>

#include <algorithm>

namespace platform {

void CardPainter::DestroyTexture::operator()(SDL_Texture* texture) const {
    SDL_DestroyTexture(texture);
}

SDL_Texture* CardPainter::CopyOf(Picture& picture) {
    Copy& copy = copies_[&picture];
    if (copy.original.Get() != &picture) { // a new picture, or one at the address of a deleted picture
        copy.texture.reset(SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC,
                                             picture.Width(), picture.Height()));
        // `original` is still unset, so the next call tries again. Meanwhile the command is drawn
        // in its vertex colours alone.
        if (!copy.texture) return nullptr;
        SDL_SetTextureScaleMode(copy.texture.get(), SDL_ScaleModeLinear);
        SDL_UpdateTexture(copy.texture.get(), nullptr, picture.Row(0), picture.Width() * 4);
        copy.original = &picture;
    } else if (copy.version != picture.Version()) {
        // Uploads only the band of rows that changed, over the full width. Rows 10 to 14 with
        // `bottom` 14 make a height of 4.
        const Picture::Rows rows = picture.ChangedSince(copy.version);
        const SDL_Rect changed{0, rows.top, picture.Width(), rows.bottom - rows.top};
        if (changed.h > 0) SDL_UpdateTexture(copy.texture.get(), &changed, picture.Row(rows.top), picture.Width() * 4);
    }
    copy.version = picture.Version();
    return copy.texture.get();
}

void CardPainter::Paint(const DrawList& list, bool isOnTop) {
    std::erase_if(copies_, [](const auto& copy) { return !copy.second.original; });
    SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
    SDL_RenderSetClipRect(renderer_, nullptr);
    if (!isOnTop) SDL_RenderClear(renderer_);
    for (const DrawList::Command& command : list.commands) {
        // The minimum and maximum below need at least one index.
        if (command.indexCount == 0 || command.clip.IsEmpty()) continue;
        const SDL_Rect clip{static_cast<int>(command.clip.x), static_cast<int>(command.clip.y),
                            static_cast<int>(command.clip.width), static_cast<int>(command.clip.height)};
        SDL_RenderSetClipRect(renderer_, &clip);
        const SDL_BlendMode blend = command.blend == Blend::Add ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
        SDL_Texture* texture = command.picture ? CopyOf(*command.picture) : nullptr;
        // SDL takes the blend mode of textured geometry from the texture and that of plain
        // geometry from the renderer. A texture shared by several commands therefore needs it set
        // each time.
        if (texture)
            SDL_SetTextureBlendMode(texture, blend);
        else
            SDL_SetRenderDrawBlendMode(renderer_, blend);

        // SDL checks all vertices passed to it, so pass only those of this command.
        const auto from = list.indices.begin() + command.firstIndex;
        indices_.assign(from, from + command.indexCount);
        const auto [lowest, highest] = std::ranges::minmax(indices_);
        // Makes the indices relative to the first vertex passed: 100, 101 and 103 become 0, 1 and
        // 3, with 103 - 100 + 1 = 4 vertices.
        for (uint32_t& index : indices_) index -= lowest;
        const Vertex* first = &list.vertices[lowest];
        // The colours are passed to SDL by a cast, without conversion, so the sizes must match.
        static_assert(sizeof(Color) == sizeof(SDL_Color));
        SDL_RenderGeometryRaw(renderer_, texture, &first->position.x, sizeof(Vertex),
                              reinterpret_cast<const SDL_Color*>(&first->color), sizeof(Vertex), &first->texture.x,
                              sizeof(Vertex), static_cast<int>(highest - lowest + 1), indices_.data(),
                              static_cast<int>(indices_.size()), sizeof(uint32_t));
    }
}

void CardPainter::ReadInto(Picture& picture) const {
    const SDL_Rect all{0, 0, picture.Width(), picture.Height()};
    SDL_RenderReadPixels(renderer_, &all, SDL_PIXELFORMAT_RGBA32, picture.Row(0), picture.Width() * 4);
    // Marks the pixels as changed, since they were written behind the picture's back.
    picture.Touch();
}

} // namespace platform
