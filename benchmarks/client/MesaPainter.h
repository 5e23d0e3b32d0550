// SDL's OpenGL renderer on Mesa's software driver, without a display.
#pragma once

#include "platform/screen/CardPainter.h"

#include <SDL2/SDL.h>

#include <cstdlib>
#include <optional>

namespace bench {

// Owns a window, its renderer and the painter on top, each of which needs the one before. Callers
// must check IsAvailable() before painting or reading, since both use the painter without
// checking.
class MesaPainter {
public:
    // A step that fails leaves its member empty and skips those after it, so nothing is thrown.
    MesaPainter(int width, int height) {
        // The variable and the hints are read while SDL starts up and creates the renderer, so
        // they come first.
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
        // SDL turns batching off by default when a render driver is requested by name.
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0)
            window_ = SDL_CreateWindow("Mesa", 0, 0, width, height, SDL_WINDOW_OPENGL);
        if (window_) renderer_ = SDL_CreateRenderer(window_, -1, SDL_RENDERER_ACCELERATED);
        if (renderer_) card_.emplace(*renderer_);
    }
    ~MesaPainter() {
        // Taken down in reverse order, as the painter refers to the renderer and the renderer to
        // the window.
        card_.reset();
        if (renderer_) SDL_DestroyRenderer(renderer_);
        if (window_) SDL_DestroyWindow(window_);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    // A copy would destroy the same window and renderer a second time.
    MesaPainter(const MesaPainter&) = delete;
    MesaPainter& operator=(const MesaPainter&) = delete;

    bool IsAvailable() const { return card_.has_value(); }
    // Returns when the frame is finished: reading a single pixel waits for that.
    void Paint(const platform::DrawList& list) {
        card_->Paint(list);
        card_->ReadInto(*pixel_);
    }
    void ReadInto(platform::Picture& picture) const { card_->ReadInto(picture); }

private:
    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    std::optional<platform::CardPainter> card_;
    base::Ref<platform::Picture> pixel_ = base::Make<platform::Picture>(1, 1);
};

} // namespace bench
