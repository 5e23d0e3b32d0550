// Executes draw lists through one of SDL's renderers, with a copy of each picture on the graphics card.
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
    // The renderer must outlive it.
    explicit CardPainter(SDL_Renderer& renderer) : renderer_(&renderer) {}

    // On black, without presenting it.
    void Paint(const DrawList& list);
    // Waits for the card, and copies what was painted.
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
