// Renders draw lists through an SDL renderer. Caches a texture for each picture.
#pragma once

#include "platform/draw/DrawList.h"

#include <memory>
#include <unordered_map>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

namespace platform {

class CardPainter {
public:
    // `renderer` must outlive this object.
    explicit CardPainter(SDL_Renderer& renderer) : renderer_(&renderer) {}

    // Clears to black, unless the list is drawn on top of another, and draws the list, without presenting it.
    void Paint(const DrawList& list, bool isOnTop = false);
    // Waits for the graphics card and copies the rendered image to `picture`.
    void ReadInto(Picture& picture) const;

private:
    struct DestroyTexture {
        void operator()(SDL_Texture* texture) const;
    };
    struct Copy {
        std::unique_ptr<SDL_Texture, DestroyTexture> texture;
        uint32_t version = 0;
        base::WeakRef<Picture> original;
    };
    SDL_Texture* CopyOf(Picture& picture);

    SDL_Renderer* renderer_;
    std::unordered_map<const Picture*, Copy> copies_;
    std::vector<uint32_t> indices_;
};

} // namespace platform
