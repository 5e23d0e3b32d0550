/*
 * Runs ImGui for the developer panels. Update feeds it the input, lets the subscribers and the
 * world build their panels, and translates the result into a draw list of the platform's own,
 * which a screen layer appends to the canvas. Each application has its own ImGui context, while
 * the font atlas and its picture are shared by all. ImGui's functions work on a current context,
 * so Update and the keyboard queries select theirs first.
 */
#include "platform/gui/Gui.h"

#include "platform/draw/Font.h"
#include "platform/input/Devices.h"
#include "platform/scene/World.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"

#include <imgui/imgui.h>
#include <imgui/imgui_freetype.h>
#include <imgui/imgui_internal.h>

#include <algorithm>
#include <bit>
#include <cmath>

namespace platform {

namespace {

// The font atlas of all panels. Shared between applications, because rendering it is slow.
struct Letters {
    ImFontAtlas atlas;
    // The atlas holds only a raw pointer to this picture as its texture, so it has to be kept
    // here.
    Ref<Picture> picture;
    bool hasChinese = false;

    // Created at the first call and kept until the process ends.
    static Letters& Get() {
        static Letters letters;
        return letters;
    }
    // No font has been added yet, so ImGui builds its built-in one, which has Latin letters only.
    Letters() { Draw(); }
    // Builds the atlas if needed and copies it to a new picture. Has to run after each change of
    // fonts, or the texture wouldn't match the letters' places.
    void Draw() {
        unsigned char* pixels = nullptr;
        int width = 0;
        int height = 0;
        atlas.GetTexDataAsRGBA32(&pixels, &width, &height);
        picture = base::Make<Picture>(width, height);
        // One copy is enough, because the rows of a Picture follow each other without gaps. It
        // relies on Color being four bytes in the order red, green, blue, alpha.
        std::copy_n(reinterpret_cast<const Color*>(pixels), static_cast<size_t>(width) * static_cast<size_t>(height),
                    picture->Row(0));
        atlas.SetTexID(picture.Get());
    }
    // Adds thousands of letters, so it is only called if panels are visible or it is requested.
    void AddChinese() {
        // The flag is set before the font file is looked for, so there is a single attempt even if
        // the file is missing.
        if (std::exchange(hasChinese, true)) return;
        const FontFile file = Font::DefaultFile();
        if (!std::filesystem::exists(file.path)) return;
        ImFontGlyphRangesBuilder letters;
        letters.AddRanges(atlas.GetGlyphRangesChineseSimplifiedCommon());
        letters.AddText("帧迭骼阈"); // further letters used by the panels
        // ImGui keeps only a pointer to the ranges until the atlas is built. Draw() builds it
        // before this function returns, so a local is enough.
        ImVector<ImWchar> ranges;
        letters.BuildRanges(&ranges);
        ImFontConfig config;
        // A font file can be a collection; this is the index of the font within it.
        config.FontNo = file.face;
        // Drops the built-in font as well. The common ranges include basic Latin, so the new font
        // covers both.
        atlas.Clear();
        atlas.FontBuilderIO = ImGuiFreeType::GetBuilderForFreeType();
        constexpr float Size = 16;
        atlas.AddFontFromFileTTF(file.path.c_str(), Size, &config, ranges.Data);
        Draw();
    }
};

struct GuiState {
    Multicast<> panels;
    ImGuiContext* context;
    Subscription layer;
    DrawList list;

    GuiState() : context(ImGui::CreateContext(&Letters::Get().atlas)) {
        ImGui::SetCurrentContext(context);
        // Stops ImGui from keeping window positions in a file in the working directory.
        ImGui::GetIO().IniFilename = nullptr;
        // The layer shows what the last Update left in `list`, however often the canvas is drawn.
        layer = Screen::AddLayer(Layer::Gui, [this](Canvas& canvas) { canvas.Append(list); });
    }
    ~GuiState() { ImGui::DestroyContext(context); }
};

GuiState& State() {
    return Application::Service<GuiState>();
}

// Joins ImGui's lists, one or more for the panels, into a single one.
void Translate(const ImDrawData& data, DrawList& list) {
    list.Clear();
    for (int i = 0; i < data.CmdListsCount; i++) {
        const ImDrawList& from = *data.CmdLists[i];
        // Indices count from the start of their own list, so they are shifted by what is already
        // there: after 100 vertices, index 3 becomes 103. The commands' offsets are shifted by the
        // indices in the same way.
        const auto firstVertex = static_cast<uint32_t>(list.vertices.size());
        const auto firstIndex = static_cast<uint32_t>(list.indices.size());
        for (const ImDrawVert& vertex : from.VtxBuffer)
            list.vertices.push_back(
                {{vertex.pos.x, vertex.pos.y}, {vertex.uv.x, vertex.uv.y}, std::bit_cast<Color>(vertex.col)});
        for (const ImDrawIdx index : from.IdxBuffer) list.indices.push_back(firstVertex + index);
        for (const ImDrawCmd& command : from.CmdBuffer) {
            const ImVec4& clip = command.ClipRect;
            // The texture ID is the Picture pointer that was given to the atlas. The clip
            // rectangle arrives as left, top, right, bottom and becomes a place and a size: 10,
            // 20, 110, 70 turns into 10, 20, 100, 50.
            list.commands.push_back({static_cast<Picture*>(command.TextureId),
                                     {clip.x, clip.y, clip.z - clip.x, clip.w - clip.y},
                                     Blend::Normal,
                                     firstIndex + command.IdxOffset,
                                     command.ElemCount});
        }
    }
}

} // namespace

Subscription Gui::OnDraw(Action draw) {
    return State().panels.Subscribe(std::move(draw));
}

bool Gui::WantsTouch(Vector2 point) {
    const ImGuiContext& context = *State().context;
    if (!context.OpenPopupStack.empty()) return true; // a touch beside a popup closes it
    const Vector2 at = Screen::Flip(point);
    // Searches the windows itself, because ImGui's WantCaptureMouse only speaks of the pointer it
    // was last told of, not of any point.
    return std::ranges::any_of(context.Windows, [&](const ImGuiWindow* window) {
        return window->Active && !window->Hidden && !(window->Flags & ImGuiWindowFlags_NoMouseInputs) &&
               window->OuterRectClipped.Contains({at.x, at.y});
    });
}

bool Gui::WantsKeys() {
    ImGui::SetCurrentContext(State().context);
    return ImGui::GetIO().WantCaptureKeyboard;
}

bool Gui::WantsText() {
    ImGui::SetCurrentContext(State().context);
    return ImGui::GetIO().WantTextInput;
}

void Gui::LoadAllLetters() {
    Letters::Get().AddChinese();
}

// ImGui reads the scale only when a font is set. Fractions of a pixel would add up in long lists.
Gui::LetterSize::LetterSize(float pixels)
    : scaleBefore_(std::exchange(ImGui::GetIO().FontGlobalScale, std::round(pixels) / ImGui::GetFont()->FontSize)) {
    // Pushes the font already in use, just to have the scale read. For 20.4 pixels and a font of
    // size 16, the scale is 20 / 16 = 1.25.
    ImGui::PushFont(ImGui::GetFont());
}
Gui::LetterSize::~LetterSize() {
    // Comes before PopFont, which sets the previous font and reads the scale at that moment.
    ImGui::GetIO().FontGlobalScale = scaleBefore_;
    ImGui::PopFont();
}

void Gui::TakeInput() {
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    // ImGui insists on a time above zero after its first frame.
    io.DeltaTime = std::max(Time::UnscaledDelta(), 1e-4f);
    const Vector2 pointer = Screen::Flip(Input::PointerPosition());
    io.MousePos = {pointer.x, pointer.y};
    io.MouseDown[0] = Devices::IsPanelPointerHeld();
    io.MouseWheel = Input::Wheel().y;
    for (const Keystroke& stroke : Devices::PanelKeystrokes()) io.AddInputCharactersUTF8(stroke.text.c_str());
    const std::pair<ImGuiKey, Key> keys[] = {{ImGuiKey_Tab, Key::Tab},
                                             {ImGuiKey_LeftArrow, Key::Left},
                                             {ImGuiKey_RightArrow, Key::Right},
                                             {ImGuiKey_UpArrow, Key::Up},
                                             {ImGuiKey_DownArrow, Key::Down},
                                             {ImGuiKey_Home, Key::Home},
                                             {ImGuiKey_End, Key::End},
                                             {ImGuiKey_Delete, Key::Delete},
                                             {ImGuiKey_Backspace, Key::Backspace},
                                             {ImGuiKey_Enter, Key::Return},
                                             {ImGuiKey_Escape, Key::Escape},
                                             {ImGuiKey_A, Key::A},
                                             {ImGuiKey_C, Key::C},
                                             {ImGuiKey_V, Key::V},
                                             {ImGuiKey_X, Key::X}};
    for (const auto& [name, key] : keys) {
        // KeyMap tells ImGui at which index of KeysDown to find a key. The platform's own key
        // numbers serve as indices, so they must stay below the size of that array.
        io.KeyMap[name] = static_cast<int>(key);
        io.KeysDown[static_cast<int>(key)] = Devices::IsPanelKeyHeld(key);
    }
    io.KeyCtrl = Devices::IsPanelKeyHeld(Key::LeftControl) || Devices::IsPanelKeyHeld(Key::RightControl);
    io.KeyShift = Devices::IsPanelKeyHeld(Key::LeftShift) || Devices::IsPanelKeyHeld(Key::RightShift);
}

void Gui::Update() {
    GuiState& state = State();
    ImGui::SetCurrentContext(state.context);
    // `list` still holds the previous frame, so the large font is loaded once something has been
    // drawn. This must come before NewFrame, which locks the atlas.
    if (!state.list.commands.empty() && Application::Current().Options().hasWindow) LoadAllLetters();
    TakeInput();
    ImGui::NewFrame();
    state.panels.RaiseSafely();
    World::Get().Gui();
    ImGui::ErrorCheckEndFrameRecover(nullptr); // closes windows left open by a panel that threw an exception
    ImGui::Render();
    // ImGui's draw data lasts only until the next NewFrame, so it is copied.
    Translate(*ImGui::GetDrawData(), state.list);
}

} // namespace platform
