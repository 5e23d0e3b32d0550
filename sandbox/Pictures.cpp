#include "sandbox/Pictures.h"

#include "base/Text.h"

#include <librsvg/rsvg.h>

namespace sandbox {

namespace {

constexpr std::string_view Letterbox =
    R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="968" height="1340" viewBox="0 0 968 1340">
<defs>
<linearGradient id="sky" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="1240"><stop offset="0" stop-color="#28275C"/><stop offset="0.75" stop-color="#A8688A"/><stop offset="1" stop-color="#E39A86"/></linearGradient>
<linearGradient id="hill" gradientUnits="userSpaceOnUse" x1="0" y1="1160" x2="0" y2="1340"><stop offset="0" stop-color="#553759"/><stop offset="1" stop-color="#3A2744"/></linearGradient>
<linearGradient id="box" gradientUnits="userSpaceOnUse" x1="0" y1="690" x2="0" y2="1030"><stop offset="0" stop-color="#E98478"/><stop offset="1" stop-color="#9C4450"/></linearGradient>
</defs>
<rect x="-20" y="-20" width="1008" height="1380" fill="url(#sky)"/>
<g fill="#FFF3D6"><circle cx="120" cy="150" r="5"/><circle cx="260" cy="330" r="4"/><circle cx="420" cy="110" r="6"/><circle cx="560" cy="240" r="4"/><circle cx="900" cy="480" r="5"/><circle cx="90" cy="560" r="4"/><circle cx="860" cy="90" r="4"/></g>
<circle cx="720" cy="270" r="190" fill="#FFE9B8" fill-opacity="0.12"/><circle cx="720" cy="270" r="140" fill="#FFE9B8" fill-opacity="0.2"/><circle cx="720" cy="270" r="104" fill="#FFF3C4"/>
<path d="M-100 1180 Q300 960 700 1130 T1100 1080 V1400 H-100Z" fill="#7B4B6E"/>
<path d="M-100 1280 Q400 1080 1100 1260 V1400 H-100Z" fill="url(#hill)"/>
<rect x="460" y="980" width="48" height="240" rx="10" fill="#6B4A3A"/>
<path d="M274 1010 V800 A105 105 0 0 1 379 695 H589 A105 105 0 0 1 694 800 V1010 A14 14 0 0 1 680 1024 H288 A14 14 0 0 1 274 1010Z" fill="url(#box)"/>
<path d="M274 1010 V800 A105 105 0 0 1 484 800 V1024 H288 A14 14 0 0 1 274 1010Z" fill="#7C3440" fill-opacity="0.55"/>
<rect x="326" y="800" width="106" height="16" rx="8" fill="#3A2744"/>
<rect x="690" y="770" width="16" height="120" rx="8" fill="#F3B95A"/><path d="M698 770 h92 l-22 30 22 30 h-92z" fill="#F3B95A"/>
<g transform="rotate(-9 380 880)"><rect x="296" y="840" width="168" height="112" rx="10" fill="#FFF8EA"/><path d="M300 846 L380 910 L460 846" fill="none" stroke="#C9A88A" stroke-width="7"/><circle cx="380" cy="912" r="17" fill="#D0665A"/></g>
<path d="M414 470 L440 396 L494 436 H566 L620 396 L646 470Z" fill="#8A6248"/>
<ellipse cx="530" cy="560" rx="134" ry="156" fill="#8A6248"/><ellipse cx="530" cy="606" rx="84" ry="98" fill="#E8CBA0"/>
<path d="M404 520 Q360 620 430 690 Q450 600 404 520Z M656 520 Q700 620 630 690 Q610 600 656 520Z" fill="#6B4A3A"/>
<circle cx="476" cy="494" r="56" fill="#FFF3D6"/><circle cx="584" cy="494" r="56" fill="#FFF3D6"/>
<path d="M436 500 Q476 536 516 500" fill="none" stroke="#43304A" stroke-width="10" stroke-linecap="round"/><circle cx="584" cy="498" r="28" fill="#43304A"/><circle cx="594" cy="488" r="9" fill="#FFFFFF"/>
<path d="M512 528 h36 l-18 36z" fill="#F3B95A"/>
<g fill="#F3B95A"><ellipse cx="490" cy="704" rx="30" ry="13"/><ellipse cx="570" cy="704" rx="30" ry="13"/></g>
</svg>
)svg";

constexpr std::string_view Lanterns =
    R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="968" height="1340" viewBox="0 0 968 1340">
<defs><linearGradient id="sky" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="1240"><stop offset="0" stop-color="#28275C"/><stop offset="0.8" stop-color="#C66C9C"/><stop offset="1" stop-color="#FFB07A"/></linearGradient></defs>
<rect x="-20" y="-20" width="1008" height="1380" fill="url(#sky)"/>
<g fill="#FFF3D6"><circle cx="90" cy="110" r="5"/><circle cx="300" cy="160" r="4"/><circle cx="510" cy="90" r="6"/><circle cx="690" cy="170" r="4"/><circle cx="900" cy="120" r="5"/><circle cx="60" cy="540" r="4"/><circle cx="910" cy="560" r="4"/></g>
<path d="M-20 180 Q484 420 988 190" fill="none" stroke="#43304A" stroke-width="6"/><path d="M-20 560 Q484 720 988 560" fill="none" stroke="#43304A" stroke-width="6"/>
<g transform="translate(130 330) scale(1)"><circle r="92" fill="#FFD98A" fill-opacity="0.16"/><path d="M0 -120 V-50" stroke="#43304A" stroke-width="5"/><ellipse rx="54" ry="48" fill="#E98478"/><ellipse rx="26" ry="48" fill="#FFE9B8" fill-opacity="0.5"/><rect x="-24" y="-56" width="48" height="12" rx="6" fill="#6B4A3A"/><rect x="-24" y="44" width="48" height="12" rx="6" fill="#6B4A3A"/><path d="M0 56 v34" stroke="#F3B95A" stroke-width="8"/></g>
<g transform="translate(330 420) scale(1.15)"><circle r="92" fill="#FFD98A" fill-opacity="0.16"/><path d="M0 -120 V-50" stroke="#43304A" stroke-width="5"/><ellipse rx="54" ry="48" fill="#F3B95A"/><ellipse rx="26" ry="48" fill="#FFE9B8" fill-opacity="0.5"/><rect x="-24" y="-56" width="48" height="12" rx="6" fill="#6B4A3A"/><rect x="-24" y="44" width="48" height="12" rx="6" fill="#6B4A3A"/><path d="M0 56 v34" stroke="#F3B95A" stroke-width="8"/></g>
<g transform="translate(560 440) scale(1)"><circle r="92" fill="#FFD98A" fill-opacity="0.16"/><path d="M0 -120 V-50" stroke="#43304A" stroke-width="5"/><ellipse rx="54" ry="48" fill="#C66C9C"/><ellipse rx="26" ry="48" fill="#FFE9B8" fill-opacity="0.5"/><rect x="-24" y="-56" width="48" height="12" rx="6" fill="#6B4A3A"/><rect x="-24" y="44" width="48" height="12" rx="6" fill="#6B4A3A"/><path d="M0 56 v34" stroke="#F3B95A" stroke-width="8"/></g>
<g transform="translate(800 360) scale(1.2)"><circle r="92" fill="#FFD98A" fill-opacity="0.16"/><path d="M0 -120 V-50" stroke="#43304A" stroke-width="5"/><ellipse rx="54" ry="48" fill="#E98478"/><ellipse rx="26" ry="48" fill="#FFE9B8" fill-opacity="0.5"/><rect x="-24" y="-56" width="48" height="12" rx="6" fill="#6B4A3A"/><rect x="-24" y="44" width="48" height="12" rx="6" fill="#6B4A3A"/><path d="M0 56 v34" stroke="#F3B95A" stroke-width="8"/></g>
<g transform="translate(220 690) scale(0.8)"><circle r="92" fill="#FFD98A" fill-opacity="0.16"/><path d="M0 -120 V-50" stroke="#43304A" stroke-width="5"/><ellipse rx="54" ry="48" fill="#F3B95A"/><ellipse rx="26" ry="48" fill="#FFE9B8" fill-opacity="0.5"/><rect x="-24" y="-56" width="48" height="12" rx="6" fill="#6B4A3A"/><rect x="-24" y="44" width="48" height="12" rx="6" fill="#6B4A3A"/><path d="M0 56 v34" stroke="#F3B95A" stroke-width="8"/></g>
<g transform="translate(480 740) scale(0.85)"><circle r="92" fill="#FFD98A" fill-opacity="0.16"/><path d="M0 -120 V-50" stroke="#43304A" stroke-width="5"/><ellipse rx="54" ry="48" fill="#E98478"/><ellipse rx="26" ry="48" fill="#FFE9B8" fill-opacity="0.5"/><rect x="-24" y="-56" width="48" height="12" rx="6" fill="#6B4A3A"/><rect x="-24" y="44" width="48" height="12" rx="6" fill="#6B4A3A"/><path d="M0 56 v34" stroke="#F3B95A" stroke-width="8"/></g>
<g transform="translate(740 690) scale(0.8)"><circle r="92" fill="#FFD98A" fill-opacity="0.16"/><path d="M0 -120 V-50" stroke="#43304A" stroke-width="5"/><ellipse rx="54" ry="48" fill="#C66C9C"/><ellipse rx="26" ry="48" fill="#FFE9B8" fill-opacity="0.5"/><rect x="-24" y="-56" width="48" height="12" rx="6" fill="#6B4A3A"/><rect x="-24" y="44" width="48" height="12" rx="6" fill="#6B4A3A"/><path d="M0 56 v34" stroke="#F3B95A" stroke-width="8"/></g>
<path d="M46 1010 L120 950 L194 1010Z" fill="#5F7FB8"/><rect x="60" y="1010" width="120" height="220" fill="#6E4A66"/><rect x="103" y="1044" width="34" height="44" rx="6" fill="#FFE08A"/>
<path d="M216 960 L305 885 L394 960Z" fill="#D0665A"/><rect x="230" y="960" width="150" height="260" fill="#6E4A66"/><rect x="288" y="994" width="34" height="44" rx="6" fill="#FFE08A"/>
<path d="M416 1030 L485 975 L554 1030Z" fill="#8C68A8"/><rect x="430" y="1030" width="110" height="200" fill="#6E4A66"/><rect x="468" y="1064" width="34" height="44" rx="6" fill="#FFE08A"/>
<path d="M576 970 L660 900 L744 970Z" fill="#5F7FB8"/><rect x="590" y="970" width="140" height="260" fill="#6E4A66"/><rect x="643" y="1004" width="34" height="44" rx="6" fill="#FFE08A"/>
<path d="M776 1020 L850 960 L924 1020Z" fill="#D0665A"/><rect x="790" y="1020" width="120" height="220" fill="#6E4A66"/><rect x="833" y="1054" width="34" height="44" rx="6" fill="#FFE08A"/>
<path d="M-100 1230 Q300 1130 700 1200 T1100 1180 V1400 H-100Z" fill="#553759"/>
<path d="M-100 1300 Q400 1200 1100 1290 V1400 H-100Z" fill="#3A2744"/>
<text x="484" y="1304" font-family="Noto Sans CJK SC" font-weight="bold" font-size="40" text-anchor="middle" fill="#FFF3D6">{0}</text>
</svg>
)svg";

std::string Png(std::string_view svg) {
    RsvgHandle* const handle =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr);
    if (!handle) return {};
    constexpr int Width = 968;
    constexpr int Height = 1340;
    cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_RGB24, Width, Height);
    cairo_t* const context = cairo_create(surface);
    const RsvgRectangle place{0, 0, Width, Height};
    rsvg_handle_render_document(handle, context, &place, nullptr);
    const auto append = [](void* to, const unsigned char* bytes, unsigned size) {
        static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(bytes), size);
        return CAIRO_STATUS_SUCCESS;
    };
    std::string png;
    cairo_surface_write_to_png_stream(surface, append, &png);
    cairo_destroy(context);
    cairo_surface_destroy(surface);
    g_object_unref(handle);
    return png;
}

} // namespace

std::string PictureNamed(std::string_view name) {
    if (name == "letterbox.png") return Png(Letterbox);
    if (name == "lanterns.png") return Png(base::Format(Lanterns, "Events: collect lanterns, swap them for gifts"));
    if (name == "lanterns-zh.png") return Png(base::Format(Lanterns, "大厅“活动”里：攒纸灯笼，换礼物"));
    return {};
}

} // namespace sandbox
