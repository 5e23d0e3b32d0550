/*
 * Checks what elements show by looking at the result: vertices of the draw list, pixels painted on
 * a picture, lines of a text layout, or the text and caret of an input. Most tests put elements on
 * the shared root of the UI fixture, act on them with taps, keys or time, and then measure. State
 * that outlives an element, such as the loaded art, is put back by the test that changed it.
 * Several expected values are ranges, since glyph widths and smoothed edges vary a little.
 */
#include "platform/ui/Art.h"
#include "platform/ui/Loader.h"
#include "platform/ui/ModelWrapper.h"
#include "platform/ui/TextLayout.h"
#include "platform/ui/TypingEffect.h"
#include "platform/ui/UiTest.h"

#include "platform/Application.h"
#include "platform/draw/Painter.h"
#include "platform/input/Devices.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Figure.h"

namespace platform::ui {
namespace {

TEST_F(UiTest, AGraphShowsAnObjectOfTheScene) {
    const Ref<Graph> graph = Add<Graph>(&Root::Inst(), "model", {100, 100, 300, 400});
    SceneObject& hero = SceneObject::Create("Hero");
    hero.SetLayer(11);
    hero.Add<Figure>();
    hero.GetTransform().SetLocalScale({170, 170, 170});
    const Ref<ModelWrapper> wrapper = base::Make<ModelWrapper>(&hero);
    graph->SetNativeObject(wrapper);
    // Runs a frame and returns the box around its vertices, or an empty one if nothing was drawn.
    // The smallest corner is found in a first pass, as the second measures width and height from
    // it.
    const auto drawn = [] {
        Root::Inst().Update(0.02f);
        const DrawList& list = Root::Inst().DrawFrame();
        Rect all{0, 0, 0, 0};
        if (list.vertices.empty()) return all;
        all = {1e9f, 1e9f, 0, 0};
        for (const Vertex& one : list.vertices)
            all = {std::min(all.x, one.position.x), std::min(all.y, one.position.y), 0, 0};
        for (const Vertex& one : list.vertices)
            all = {all.x, all.y, std::max(all.width, one.position.x - all.x),
                   std::max(all.height, one.position.y - all.y)};
        return all;
    };
    const Rect place = drawn();
    EXPECT_GT(place.height, 120);
    // The graph begins at y = 100 and is 400 high, so its lower edge is at 500. Its middle is at
    // 100 + 300 / 2 = 250.
    EXPECT_NEAR(place.Bottom(), 500, 90) << "it stands on the graph's lower edge";
    EXPECT_NEAR(place.Center().x, 250, 60);

    // This takes the object off the graph and switches it off, but doesn't destroy it: it has its
    // own layer again and can be wrapped once more below.
    wrapper->DisposeAll();
    EXPECT_FALSE(graph->NativeObject());
    EXPECT_FALSE(hero.IsActiveSelf());
    EXPECT_EQ(hero.Layer(), 11);
    EXPECT_TRUE(drawn().IsEmpty());
    wrapper->SetWrapTarget(&hero);
    // The wrapper must notice that its target is gone and not keep a dangling pointer.
    hero.DestroyNow();
    EXPECT_FALSE(wrapper->WrapTarget());
}

TEST_F(UiTest, ASmallIconKeepsTheToneOfItsFineLines) {
    std::string icons = "\"lines\": { \"body\": \"<path stroke='none' fill='#fff' d='";
    // Draws upright bars 13 units wide, one every 27 units. In a 20 pixel icon a pixel covers 25.6
    // units, about a bar and a gap, so it should be roughly half white: 13 / 27 * 255 = 123.
    for (int x = 0; x < 512; x += 27) icons += "M" + std::to_string(x) + " 0h13v512h-13z";
    icons += "'/>\" }";
    Art::Load(R"({"icons": {"lines": "lines #ffffff"}, "sets": {}, "other": "", "colors": []})",
              [&] { return std::optional(icons); });
    const Ref<Loader> icon = Add<Loader>(&Root::Inst(), "icon", {0, 0, 20, 20});
    icon->SetPicture(Art::Picture("lines"));
    Picture screen(20, 20, Color::Black());
    PaintOn(screen, Root::Inst().DrawFrame());
    // Unloads the icon for the tests that follow. The screen is painted by now, so this doesn't
    // affect the checks below.
    Art::Load(R"({"icons": {}, "sets": {}, "other": "", "colors": []})", {});

    const Color* row = screen.Row(10);
    // Looks at pixels 4 to 15 of a middle row, away from the icon's edges. Picking one line or gap
    // per pixel would give values near 0 or 255 here.
    const auto [darkest, lightest] = std::minmax_element(row + 4, row + 16, [](Color a, Color b) { return a.g < b.g; });
    EXPECT_GT(darkest->g, 80);
    EXPECT_LT(lightest->g, 170);
}

TEST_F(UiTest, TheLetterInPlaceOfAMissingIconStandsOut) {
    for (const std::string color : {"#ffffff", "#f0c040", "#3060a0"}) {
        // No reader is passed, so the body of the icon can't be found and a letter has to stand in
        // for it.
        Art::Load(R"({"icons": {"pause": "missing )" + color + R"("}, "sets": {}, "other": "", "colors": []})", {});
        const Sprite sign = Art::Picture("pause");
        // Takes 30% off each side, leaving the middle where the letter stands.
        const Rect middle = sign.area.Grown(-sign.area.width * 0.3f);
        const Color* row = sign.picture->Row(static_cast<int>(middle.Center().y));
        const auto [darkest, lightest] =
            std::minmax_element(row + static_cast<int>(middle.x), row + static_cast<int>(middle.Right()),
                                [](Color a, Color b) { return a.Grey().g < b.Grey().g; });
        // The letter has to differ in brightness from white, yellow and dark blue alike, so one
        // fixed letter color wouldn't do.
        EXPECT_GT(lightest->Grey().g - darkest->Grey().g, 80) << color;
    }
    Art::Load(R"({"icons": {}, "sets": {}, "other": "", "colors": []})", {});
}

TEST_F(UiTest, AChineseParagraphEndsWithMoreThanOneLetter) {
    // Returns the number of letters in each line. Pieces with the same base line belong to one
    // line.
    const auto lines = [](std::string_view text) {
        TextFormat format;
        format.size = 20;
        TextLayout layout;
        layout.Read(text, format, false);
        layout.Place(format, 121, true); // six letters
        std::vector<size_t> lengths;
        // No piece lies at -1, so the first one opens a line before back() is used on the empty
        // list.
        float baseLine = -1;
        for (const TextLayout::Piece& piece : layout.pieces) {
            if (piece.baseLine != std::exchange(baseLine, piece.baseLine)) lengths.push_back(0);
            lengths.back() += piece.letters.size();
        }
        return lengths;
    };
    using Lengths = std::vector<size_t>;
    EXPECT_EQ(lines("收拾完一个房"), Lengths{6});
    // Filling the first line would give 6 and 1. One letter moves down, so that two stand in the
    // last line.
    EXPECT_EQ(lines("收拾完一个房间"), (Lengths{5, 2}));
    // 6 and 2 would leave one letter and a full stop, and the mark doesn't count as a second
    // letter.
    EXPECT_EQ(lines("收拾完一个房间。"), (Lengths{5, 3}));
    EXPECT_EQ(lines("收拾完一个房间\n再睡"), (Lengths{5, 2, 2}));
    // Three letters remain for the second line anyway, so the first one is filled.
    EXPECT_EQ(lines("收拾完一个房间再睡"), (Lengths{6, 3}));
    EXPECT_EQ(lines("a b c d e f g h i j k l m n o").size(), 2u);
}

TEST_F(UiTest, ChineseParagraphsWrapWellAtAnyWidth) {
    for (const std::string_view text :
         {"集齐 30 个碎梦，就能唤醒这位英雄。", "每周两轮，每轮结束时按名次发“鹅毛”和奖杯",
          "攻击 +25%，小怪生命 +30%（更难）", "再睡五分钟：英雄倒下后，换另一位接力", "通过“羽毛深处”后，打开 Boss 战"})
        for (float width = 110; width < 500; width += 7) {
            // 56 widths for each of the five texts, so that line ends fall at many places, next to
            // marks and numbers too.
            TextFormat format;
            format.size = 20;
            TextLayout layout;
            layout.Read(text, format, false);
            layout.Place(format, width, true);
            // The leading line break lets the searches below treat the first line like the others;
            // rfind also succeeds for a text of one line.
            std::u32string lines(1, U'\n');
            // Starts with the first piece's own base line, since the break before the first line
            // is already there.
            float baseLine = layout.pieces.front().baseLine;
            for (const TextLayout::Piece& piece : layout.pieces) {
                if (piece.baseLine != std::exchange(baseLine, piece.baseLine)) lines += U'\n';
                for (const PlacedLetter& one : piece.letters) lines += one.letter;
            }
            const auto isMark = [](char32_t letter) {
                return std::u32string_view(U"，。：“”（）").find(letter) != std::u32string_view::npos;
            };
            const std::u32string last = lines.substr(lines.rfind(U'\n') + 1);
            // Marks aren't counted: at least two other letters have to stand in the last line.
            EXPECT_GT(std::ranges::count_if(last, std::not_fn(isMark)), 1) << text << " at " << width;
            // An opening quote mark must not end a line, and a closing one must not begin one.
            EXPECT_EQ(lines.find(U"“\n"), lines.npos) << text << " at " << width;
            EXPECT_EQ(lines.find(U"\n”"), lines.npos) << text << " at " << width;
        }
}

TEST_F(UiTest, TemplatesTakeValuesAsTheyAre) {
    const Ref<TextField> text = Add<TextField>(&Root::Inst(), "text", {0, 0, 400, 40});
    text->SetTemplate("{name=?}: {lv=1}/{Max}");
    // Without values the defaults after the equals signs are used, and a variable without a
    // default is empty.
    EXPECT_EQ(text->ParsedText(), "?: 1/");
    text->SetVar("name", "{lv}").SetVar("max", 60).FlushVars();
    EXPECT_EQ(text->ParsedText(), "{lv}: 1/60") << "a value is no template, and letter case doesn't matter";
    text->SetVar("lv", 7.5).FlushVars();
    EXPECT_EQ(text->ParsedText(), "{lv}: 7.5/60");

    const Ref<TextField> name = Add<TextField>(&Root::Inst(), "name", {0, 0, 400, 40});
    name->SetText("[b]{max}[/b]");
    EXPECT_EQ(name->ParsedText(), "[b]{max}[/b]") << "what a player wrote stays as it is";
    // Tags and braces count as letters here: 3 + 5 + 4 = 12.
    EXPECT_EQ(name->LetterCount(), 12);
}

TEST_F(UiTest, ACutLineEndsWithDots) {
    const Ref<TextField> name = Add<TextField>(&Root::Inst(), "name", {0, 0, 200, 20});
    name->SetAutoSize(TextAutoSize::Shrink);
    // Cutting wins over shrinking: the long text keeps the height of the short one and ends near
    // the field's width of 200.
    name->SetCutsLine(true);
    name->SetText("short");
    const float height = name->TextHeight();
    const float width = name->TextWidth();
    name->SetText("short, but then it goes on and on for longer than anybody reads");
    EXPECT_LE(name->TextWidth(), 200);
    EXPECT_GT(name->TextWidth(), 150);
    EXPECT_EQ(name->TextHeight(), height) << "one line of letters that keep their size";
    // Widths of 0 and 1 leave no room even for the dots, and the last is just what "short" takes.
    // The layout has to come to an end in these cases; its result isn't compared.
    for (const float room : {0.0f, 1.0f, width}) { // room for hardly a letter
        name->SetSize({room, 20});
        name->TextWidth();
    }
}

TEST_F(UiTest, RichTextWrapsStylesAndReportsLinks) {
    const Ref<RichTextField> text = Add<RichTextField>(&Root::Inst(), "text", {0, 0, 300, 10});
    text->SetAutoSize(TextAutoSize::Height);
    text->SetFontSize(70);
    text->SetText("一二三四。");
    // Four letters of 70 take 280 of the 300, but the full stop no longer fits. It takes the
    // fourth letter along to the next line, which leaves 3 * 70 = 210 in the first.
    EXPECT_LT(text->TextWidth(), 220) << "no line begins with a full stop";
    text->SetFontSize(28);
    text->SetText("one");
    const float line = text->Height();
    text->SetText(
        "[color=#FF0000]A long[/color] line that is broken where words end, with <b>styles</b> and [url=rules]a "
        "link[/url]");
    EXPECT_GT(text->Height(), line * 2) << "its height is known at once";
    EXPECT_LE(text->TextWidth(), 300);
    text->OnClickLink().Set([&](EventContext& context) { log += *context.data.As<std::string>() + " "; });
    text->OnClick().Add(Note("click"));
    // Feels its way over the text in steps of 10 until a point lies on the link, as its place
    // depends on the font. The first hit fills the log, which ends the search.
    for (float x = 5; x < 300; x += 10)
        for (float y = 5; y < text->Height() && log.empty(); y += 10)
            if (text->LinkAt({x, y})) Tap({x, y});
    // The link is reported before the click of the field.
    EXPECT_EQ(log, "rules click ");

    text->SetText("[img]art/Sword[/img][broken] 2 < 3 [/b]" + EscapeMarkup("[b]x[/b]"));
    // The picture counts as 1, the unknown tag stays as 8 letters, " 2 < 3 " has 7 and the escaped
    // text 8. The closing tag without an opening one counts as none.
    EXPECT_EQ(text->LetterCount(), 1 + 8 + 7 + 8);
    text->SetText(std::string(100000, '['));
    // Brackets that never close are kept as letters, even a very long row of them.
    EXPECT_EQ(text->LetterCount(), 100000);
}

TEST_F(UiTest, TheSpaceAtWhichALineIsWrappedTakesNoRoom) {
    const Ref<TextField> text = Add<TextField>(&Root::Inst(), "text", {0, 0, 400, 60});
    text->SetText("word");
    const float word = text->TextWidth();
    // One unit more than the word needs is too little for the space, so the line breaks there. A
    // space counted in the line would make it wider than the word.
    text->SetSize({word + 1, 200});
    text->SetText("word word");
    EXPECT_EQ(text->TextWidth(), word);
}

TEST_F(UiTest, TypedTextIsCheckedAndOnlyTypingRaisesChanged) {
    const Ref<TextInput> input = Add<TextInput>(&Root::Inst(), "input", {0, 0, 400, 60});
    input->OnChanged().Add(Note("changed"));
    input->On(EventType::FocusOut).Add([&] {
        log += "out ";
        // The limit on the log's length keeps the handler and the focus from calling each other
        // forever.
        if (log.size() < 40) input->RequestFocus(); // takes the focus back
    });
    // Text set by code raises no event, so the log stays empty.
    input->SetText("12");
    EXPECT_EQ(log, "");
    Tap(input);
    EXPECT_TRUE(input->HasFocus());
    input->SetRestrict("[0-9]");
    input->SetMaxLength(5);
    Root::Inst().TypeText("a3b4567");
    // The letters are filtered out first, then 3, 4 and 5 fill the field up to its five letters; 6
    // and 7 are dropped.
    EXPECT_EQ(input->Text(), "12345");
    Root::Inst().PressKey(Key::Left);
    Root::Inst().PressKey(Key::Backspace);
    EXPECT_EQ(input->Text(), "1235");
    // Once for the whole typed text and once for the deleted letter. Moving the caret isn't a
    // change.
    EXPECT_EQ(log, "changed changed ");
    Tap({800, 800});
    // The tap beside the field took the focus, and the handler above has asked for it back.
    EXPECT_TRUE(input->HasFocus());
    // An empty pattern and a length of 0 lift both limits.
    input->SetRestrict({});
    input->SetMaxLength(0);
    input->SetText("好");
    Root::Inst().TypeText("的\n");
    EXPECT_EQ(input->Text(), "好的");
    // The caret counts letters, not bytes, and the line break was dropped from a field of one
    // line.
    EXPECT_EQ(input->Caret(), 2);
    input->SetMultiline(true);
    // Return now adds a line break. The last round types nothing after it, so "c" begins the
    // fourth line.
    for (const char* line : {"一", "b", ""}) {
        Root::Inst().PressKey(Key::Return);
        Root::Inst().TypeText(line);
    }
    Root::Inst().TypeText("c");
    EXPECT_EQ(input->Text(), "好的\n一\nb\nc");
}

TEST_F(UiTest, TextIsSelectedReplacedAndLimitedWhereTheCaretIs) {
    const Ref<TextInput> input = Add<TextInput>(&Root::Inst(), "input", {100, 100, 400, 60});
    input->SetText("abcdef");
    Tap({100, 130});
    EXPECT_EQ(input->Caret(), 0);
    // The second argument extends the selection from the caret instead of just moving it.
    Root::Inst().PressKey(Key::Right, true);
    Root::Inst().PressKey(Key::Right, true);
    EXPECT_EQ(input->SelectedText(), "ab");
    Root::Inst().TypeText("好");
    EXPECT_EQ(input->Text(), "好cdef");

    // Drags from behind the last letter back to the left edge, so the text is selected from its
    // end to its start.
    Root::Inst().Touch(0, TouchPhase::Began, {495, 130});
    Root::Inst().Touch(0, TouchPhase::Moved, {101, 130});
    Root::Inst().Touch(0, TouchPhase::Ended, {101, 130});
    EXPECT_EQ(input->SelectedText(), "好cdef");
    Root::Inst().PressKey(Key::Delete);
    EXPECT_EQ(input->Text(), "");

    // Gives wide letters a weight of 2: "a", "b" and the Chinese letter add up to 1 + 1 + 2 = 4,
    // which leaves no room for "c".
    input->SetMaxLength(4, [](char32_t letter) { return letter > 0x7F ? 2 : 1; });
    Root::Inst().TypeText("ab好c");
    EXPECT_EQ(input->Text(), "ab好");
    input->SetCaret(0);
    Root::Inst().TypeText("x");
    EXPECT_EQ(input->Text(), "ab好") << "a full field keeps its last letter";
    // The selected letters are replaced, so their weight is free again and the full field takes a
    // new one.
    input->SelectAll();
    Root::Inst().TypeText("x");
    EXPECT_EQ(input->Text(), "x");
}

TEST_F(UiTest, LettersOfAnInputMethodAreShownButNotTyped) {
    Application application({.width = 540, .height = 960});
    Root::Inst().Connect();
    const Ref<TextInput> input = Add<TextInput>(&Root::Inst(), "input", {100, 100, 600, 60});
    const Ref<TextInput> other = Add<TextInput>(&Root::Inst(), "other", {100, 300, 600, 60});
    input->On(EventType::Submit).Add(Note("sent"));
    input->RequestFocus();
    Root::Inst().TypeText("我们好吗");
    input->SetCaret(1);
    // Selects the second letter, which the composed text then replaces.
    input->SetCaret(2, true);
    const float before = input->TextWidth();
    // Passes on the letters of an unfinished word, with the part being worked on if there is one,
    // and steps a frame so that the field takes them in.
    const auto compose = [&](const char* text, int from = -1, int length = -1) {
        Devices::Compose(text, from, length);
        application.Step();
    };
    compose("ni'hao'shi'jie");
    EXPECT_EQ(input->Text(), "我好吗") << "it takes the selection's place";
    // The unfinished letters take room in the field although Text doesn't contain them.
    EXPECT_GT(input->TextWidth(), before);
    const float end = input->CaretPlace().x;
    compose("ni'hao'shi'jie", 0, 2);
    // With a part given, the caret stands there and not behind the last letter.
    EXPECT_LT(input->CaretPlace().x, end);

    // While a word is unfinished these keys belong to the input method. The game must not see
    // them, and the field must neither submit nor delete.
    for (const Key key : {Key::Return, Key::Escape, Key::Backspace}) {
        Devices::Press(key, true);
        application.Step();
        EXPECT_FALSE(Input::IsKeyDown(key)) << static_cast<int>(key);
        Devices::Press(key, false);
    }
    EXPECT_EQ(input->Text(), "我好吗");
    Devices::Type("你");
    compose("hao");
    // The finished letter goes in at the caret, behind the first one, while "hao" is again just
    // shown.
    EXPECT_EQ(input->Text(), "我你好吗");
    EXPECT_GT(input->TextWidth(), before);

    Tap(other);
    EXPECT_EQ(input->Text(), "我你hao好吗") << "as with a tap on the button that sends it";
    Devices::Press(Key::O, false); // was still held at the tap
    Devices::Type("hao");          // by the input method, which is told to end
    application.Step();
    // Letters that arrive in the frame of the tap belong to the word that was just ended. They
    // must not land in the newly focused field; those typed a frame later do.
    EXPECT_EQ(other->Text(), "");
    EXPECT_EQ(other->TextWidth(), 0);
    Devices::Type("hao");
    application.Step();
    EXPECT_EQ(other->Text(), "hao");
    Devices::Press(Key::Return, true);
    // Only this field has a submit handler, and it has the focus by the time the step comes. The
    // Return keys pressed during composition left nothing in the log.
    Tap(input);
    application.Step();
    EXPECT_EQ(log, "sent ");

    const float typed = input->TextWidth();
    compose("ni");
    Devices::Compose({}); // the input method ends in the frame of the tap
    Tap(other);
    // The input method gave its letters up before the tap, so the tap must not put them into the
    // text.
    EXPECT_EQ(input->TextWidth(), typed);
}

TEST_F(UiTest, LongInputKeepsItsSizeAndScrollsToTheCaret) {
    // One unit is one pixel here, so columns of the picture can be compared with places on the
    // screen.
    Root::Inst().SetScreen(400, 400, {400, 400});
    const Ref<TextInput> input = Add<TextInput>(&Root::Inst(), "input", {100, 100, 200, 60});
    input->SetAutoSize(TextAutoSize::Shrink);
    input->RequestFocus();
    // Paints a frame and returns the first and last column with a lit pixel. If nothing is lit,
    // the first value is the larger one, 400 against 0.
    const auto draw = [&] {
        Advance(0.02f);
        auto picture = base::Make<Picture>(400, 400);
        PaintOn(*picture, Root::Inst().DrawFrame());
        int left = 400;
        int right = 0;
        for (int y = 0; y < 400; y++)
            for (int x = 0; x < 400; x++)
                if (picture->Row(y)[x].r > 0) left = std::min(left, x), right = std::max(right, x);
        return std::pair(left, right);
    };
    TextFormat format = input->Format();
    // The search looks at the red part of a pixel, so the letters have to be white.
    format.color = Color::White();
    input->SetFormat(format);
    Root::Inst().TypeText("0123456789");
    // Ten digits give the average width, which serves below as the step from one letter to the
    // next.
    const float letter = input->TextWidth() / 10;
    for (int i = 0; i < 9; i++) Root::Inst().TypeText("0123456789");
    EXPECT_NEAR(input->TextWidth(), letter * 100, 1) << "the letters keep their size";
    const auto [left, right] = draw();
    // The field reaches from 100 to 300, and no letter may show outside it, though the text is
    // much wider.
    EXPECT_GE(left, 100);
    EXPECT_LT(right, 300);
    Tap({100 + letter, 130});
    // The field shows the end of the 100 letters after typing, so a tap near its left edge lands
    // far into the text. After Home the same tap finds the first letter.
    EXPECT_GT(input->Caret(), 80) << "a tap finds the letter that is seen there";
    Root::Inst().PressKey(Key::Home);
    draw();
    Tap({100 + letter, 130});
    EXPECT_EQ(input->Caret(), 1);
}

TEST_F(UiTest, AnIdleScreenIsDrawnOnce) {
    const Ref<TextInput> input = Add<TextInput>(&Root::Inst(), "name", {0, 0, 300, 60});
    const Ref<TextField> text = Add<TextField>(&Root::Inst(), "text", {0, 100, 300, 60});
    // Draws, lets 0.1 s pass and tells whether something has asked for another frame since.
    const auto drawsAgain = [] {
        Root::Inst().DrawFrame();
        Advance(0.1f);
        return Root::Inst().NeedsDrawing();
    };
    EXPECT_FALSE(drawsAgain());
    text->SetText("12");
    EXPECT_TRUE(Root::Inst().NeedsDrawing());
    EXPECT_FALSE(drawsAgain());
    // The same text again is no change and must not cost a frame.
    text->SetText("12");
    EXPECT_FALSE(Root::Inst().NeedsDrawing());
    input->RequestFocus();
    EXPECT_TRUE(drawsAgain()); // the caret blinks
}

TEST_F(UiTest, WindowsUnderOneThatFillsTheScreenAreNotDrawn) {
    // Fills its whole area with an opaque color, which is what lets it hide the page below, and
    // counts how often it is drawn.
    struct Page final : Component {
        void Draw(Canvas& canvas) override {
            drawn++;
            canvas.Fill({0, 0, Width(), Height()}, platform::Color::White());
        }
        int drawn = 0;
    };
    Root& root = Root::Inst();
    const Rect screen = Rect::Of({}, root.Size());
    const Ref<Page> below = Add<Page>(&root, "below", screen);
    const Ref<Page> above = Add<Page>(&root, "above", screen);
    // Marks both pages as changed and tells whether the lower one was really drawn.
    const auto drawsBelow = [&] {
        const int before = below->drawn;
        below->Redraw();
        above->Redraw();
        root.DrawFrame();
        return below->drawn != before;
    };
    // That the upper page hides the lower one is known only after a frame, so the result of this
    // call isn't checked.
    drawsBelow(); // finds it out
    EXPECT_FALSE(drawsBelow());
    below->Redraw();
    // A change to a hidden page isn't worth a frame.
    EXPECT_FALSE(root.NeedsDrawing());
    // The page is no longer opaque, so the one below shows through it.
    above->SetAlpha(0.9f);
    EXPECT_TRUE(drawsBelow());
    above->SetAlpha(1);
    // Opaque again, but it takes another frame to find that out.
    drawsBelow();
    EXPECT_FALSE(drawsBelow());
    // A strip of 10 at the left edge is uncovered, enough for the lower page to be needed.
    above->SetPosition({10, 0});
    EXPECT_TRUE(drawsBelow());
    above->RemoveFromParent();
    EXPECT_TRUE(drawsBelow());
}

TEST_F(UiTest, TypingShowsOneLetterAfterAnother) {
    const Ref<TextField> text = Add<TextField>(&Root::Inst(), "text", {0, 0, 400, 60});
    text->SetText("abc");
    const Ref<TypingEffect> typing = base::Make<TypingEffect>(text);
    typing->Start();
    // Each call shows one of the three letters. The fourth finds none left and returns false.
    EXPECT_TRUE(typing->Step() && typing->Step() && typing->Step());
    EXPECT_FALSE(typing->Step());
    typing->Run(0.1f, 0.5f);
    // Three letters at 0.1 s are out by about 0.3 s, and the tail lasts 0.5 s more. Typing thus
    // goes on at 0.45 s and is over at 1.05 s.
    Advance(0.45f);
    EXPECT_TRUE(typing->IsTyping()) << "until the tail is over";
    Advance(0.6f);
    EXPECT_FALSE(typing->IsTyping());
}

} // namespace
} // namespace platform::ui
