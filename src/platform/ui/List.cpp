/*
 * Arranges the items of a scrolling list, either by placing its children directly or, when
 * virtual, by keeping children only for the lines in view. Changes call MarkArrange, which queues
 * the list with the root; Arrange then runs ArrangePlain or ArrangeVirtual. In virtual mode
 * ShowRows turns the scroll position into a range of rows, Render fills them with items from spare
 * rows or the pool, and measured lengths go back into lengths_, from which PlaceOf gets positions.
 * SetNumItems starts this, and scrolling repeats it. Selection is held as item indices in
 * selected_, so it outlasts the children that show it.
 */
#include "platform/ui/List.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "platform/draw/Canvas.h"
#include "platform/ui/Button.h"
#include "platform/ui/Flow.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "platform/ui/Window.h"

#include <algorithm>
#include <cmath>

namespace platform::ui {

namespace {

// A row is as wide as the view of its list, also when the list changes its width later.
void FitAcross(Element& row, bool alongX, Vector2 view) {
    // Only the size across is set. The row's size along the scroll direction stays its own, since
    // the list reads it to place the next row.
    row.SetSize(alongX ? Vector2{row.Width(), view.y} : Vector2{view.x, row.Height()});
}

// Leaves room for the frames and shadows of items, except at ends beyond which others are scrolled out.
Rect WithRim(const Rect& area, const ScrollPane& scroll) {
    // Scrolled by 4, an edge gets a rim of 6; from 10 on it gets none. Content shorter than the
    // view gives a negative value, which the upper limit turns into the full 10.
    const auto rim = [](float scrolledOut) { return std::clamp(10 - scrolledOut, 0.0f, 10.0f); };
    const Vector2 before = scroll.Position();
    const float left = rim(before.x);
    const float top = rim(before.y);
    const float right = rim(scroll.ContentWidth() - scroll.ViewWidth() - before.x);
    const float bottom = rim(scroll.ContentHeight() - scroll.ViewHeight() - before.y);
    return {area.x - left, area.y - top, area.width + left + right, area.height + top + bottom};
}

} // namespace

// Until a line differs from the usual length no storage per line is needed, so a list of equal
// rows costs the same for ten lines as for a million.
void List::Lengths::Reset(int count, float usual) {
    count_ = count;
    usual_ = usual;
    all_.clear();
    sums_.clear();
}

// Stores the line's length and adds the change to a Fenwick tree, so that both this and Before
// take a logarithmic number of steps. Setting a length that is already known returns early and
// allocates nothing.
void List::Lengths::Set(int line, float length) {
    if (line < 0 || line >= count_ || length == Of(line)) return;
    const auto size = static_cast<size_t>(count_);
    if (all_.empty()) {
        all_.assign(size, usual_);
        sums_.assign(size + 1, 0);
    }
    // The tree holds differences from usual_, not lengths. That is why it can start with zeros
    // when it is first allocated.
    const float more = length - all_[static_cast<size_t>(line)];
    all_[static_cast<size_t>(line)] = length;
    for (size_t i = static_cast<size_t>(line) + 1; i <= size; i += i & (~i + 1)) sums_[i] += more;
}

float List::Lengths::Before(int line) const {
    float sum = static_cast<float>(line) * usual_;
    if (!all_.empty())
        for (size_t i = static_cast<size_t>(line); i > 0; i -= i & (~i + 1)) sum += sums_[i];
    return sum;
}

int List::Lengths::At(float along) const {
    if (count_ == 0 || along <= 0) return 0;
    if (all_.empty()) return usual_ > 0 ? std::min(count_ - 1, static_cast<int>(along / usual_)) : 0;
    int low = 0;
    int high = count_ - 1;
    while (low < high) {
        // The middle is rounded up because low may be set to it. Rounded down, low 3 and high 4
        // would give 3 again and the loop would not end.
        const int middle = (low + high + 1) / 2;
        if (Before(middle) <= along)
            low = middle;
        else
            high = middle - 1;
    }
    return low;
}

List::List() {
    scroll_ = base::Make<ui::ScrollPane>(this, ScrollAxis::Vertical);
    isClipped_ = true;
}

List::~List() = default;

void List::SetLayout(ListLayout layout) {
    layout_ = layout;
    scroll_->axis_ = IsAlongX() ? ScrollAxis::Horizontal : ScrollAxis::Vertical;
    ForgetLengths();
}

void List::SetGaps(float lineGap, float columnGap) {
    lineGap_ = lineGap;
    columnGap_ = columnGap;
    ForgetLengths();
}

void List::SetCounts(int lines, int columns) {
    lineCount_ = lines;
    columnCount_ = columns;
    ForgetLengths();
}

void List::SetAlign(float x, float y) {
    align_ = {x, y};
    MarkArrange();
}

void List::SetAutoItemSize(bool fills) {
    autoItemSize_ = fills;
    ForgetLengths();
}

std::string List::AddressOf(std::string_view url) const {
    return std::string(url.empty() ? std::string_view(defaultItem_) : url);
}

// The provider is asked by item, not by row, so rows of different cycles that show the same item
// get the same address.
std::string List::ItemAddress(int index) const {
    return AddressOf(provider_ ? provider_(ItemOf(index)) : std::string());
}

// Takes a waiting item of this address or makes a new one. The result is null, after a logged
// error, if the package can't make it, so callers have to check it.
Ref<Element> List::GetFromPool(std::string_view url) {
    const std::string address = AddressOf(url);
    const PackageItem* item = Package::FindByUrl(address);
    // Items are filed under their ResourceUrl in ReturnToPool, so the search uses the Url of the
    // package item and not the address as it was passed. The plain address is only used when no
    // package item is found.
    if (auto waiting = pool_.find(item ? item->Url() : address); waiting != pool_.end() && !waiting->second.empty()) {
        Ref<Element> one = std::move(waiting->second.back());
        waiting->second.pop_back();
        return one;
    }
    Ref<Element> made = Package::CreateFromUrl(address);
    if (!made) base::EngineLog::Error(base::Format("The list {0} can't make its item \"{1}\".", Name(), address));
    return made;
}

// The reference is taken by value, so the item stays alive while its parent lets go of it.
void List::ReturnToPool(Ref<Element> item) {
    if (!item || item->IsDisposed()) return;
    item->RemoveFromParent();
    std::vector<Ref<Element>>& waiting = pool_[item->ResourceUrl()];
    // An item returned twice is kept once; otherwise two rows could later be given the same
    // element.
    if (std::find(waiting.begin(), waiting.end(), item) == waiting.end()) waiting.push_back(std::move(item));
}

Maybe<Element> List::AddItemFromPool(std::string_view url) {
    Ref<Element> item = GetFromPool(url);
    if (!item) return nullptr;
    // A pooled button may still show the selection of the item it stood for before.
    if (auto* button = dynamic_cast<Button*>(item.Get())) button->SetSelected(false);
    return AddChild(std::move(item));
}

void List::RemoveChildToPool(Element* item) {
    if (item && item->Parent() == this) ReturnToPool(Ref<Element>(item));
}

void List::RemoveChildToPoolAt(int index) {
    ReturnToPool(RemoveChildAt(index));
}

void List::RemoveChildrenToPool() {
    // Cleared first, so that the removals below have no selected indices to move.
    selected_.clear();
    while (!children_.empty()) ReturnToPool(RemoveChildAt(NumChildren() - 1));
}

Element* List::AddChildAt(Ref<Element> child, int index) {
    Element* added = Component::AddChildAt(std::move(child), index);
    // MarkArrange returns early if the list is already dirty and then doesn't reach its children,
    // so the new child is marked here.
    added->MarkUnsettled();
    MarkArrange();
    return added;
}

Ref<Element> List::RemoveChildAt(int index) {
    Ref<Element> child = Component::RemoveChildAt(index);
    // While the list arranges itself, children come and go as rows are reused. The items
    // themselves stay, so the selection must not change then.
    if (!isArranging_) {
        // The items after it move up.
        std::erase(selected_, index);
        // With items 2 and 5 selected, removing item 3 leaves 2 and 5 - 1 = 4.
        for (int& one : selected_) one -= one > index;
        MarkArrange();
    }
    return child;
}

void List::Dispose() {
    if (IsDisposed()) return;
    // Keeps the list alive until the end of this method, even if disposing the children drops the
    // last other reference.
    const Ref<Element> keep(this);
    rows_.clear();
    Component::Dispose();
    // Pooled items have no parent, so the base class doesn't reach them. The pool is emptied
    // before the loop, so nothing that happens during disposal can change the map being walked.
    for (const auto& [url, waiting] : std::exchange(pool_, {}))
        for (const Ref<Element>& item : waiting) item->Dispose();
    renderer_ = nullptr;
    measurer_ = nullptr;
    provider_ = nullptr;
}

int List::NumItems() const {
    return isVirtual_ ? count_ : NumChildren();
}

// There is no way back to a plain list. Existing children go to the pool, since from now on rows
// are made as they come into view.
void List::SetVirtual() {
    if (isVirtual_) return;
    RemoveChildrenToPool();
    isVirtual_ = true;
    ForgetLengths();
}

// Call this before SetNumItems, because the number of cycles is calculated there and only when the
// count changes.
void List::SetVirtualAndLoop() {
    SetVirtual();
    isLoop_ = true;
}

// A plain list gets or loses children until it has this many, and each is rendered again. A
// virtual list updates its estimated lengths and arranges itself at once, so its rows are up to
// date on return.
void List::SetNumItems(int count) {
    count = std::max(0, count);
    if (!isVirtual_) {
        while (NumChildren() > count) RemoveChildToPoolAt(NumChildren() - 1);
        // Stops at the first item that can't be made, since the number of children would not grow
        // and the loop would not end.
        while (NumChildren() < count)
            if (!AddItemFromPool(provider_ ? provider_(NumChildren()) : std::string())) break;
        if (renderer_)
            for (int i = 0; i < NumChildren(); i++) renderer_(i, GetChildAt(i));
        return;
    }
    const int before = std::exchange(count_, count);
    // Indices beyond the new count are dropped, while the rest of the selection survives.
    std::erase_if(selected_, [&](int one) { return one >= count; });
    if (itemSize_ == Vector2()) {
        // The designed size of an item determines how many are visible.
        if (const Ref<Element> sample = GetFromPool(count > 0 ? ItemAddress(0) : std::string())) {
            itemSize_ = sample->DesignSize();
            ReturnToPool(sample);
        }
    }
    if (count != before) {
        const Lengths old = lengths_;
        const float along = IsAlongX() ? itemSize_.x : itemSize_.y;
        // A looping list repeats its items often enough to cover the view about four times, plus
        // two cycles. With a view of 600 and 3 items of 90 with a gap of 10, that is 4 * 600 / 300
        // + 2 = 10 cycles. The minimum of 3 leaves a cycle on each side of the middle one.
        loops_ = isLoop_ && count > 0
                     ? std::max(3, static_cast<int>(4 * (IsAlongX() ? Width() : Height()) /
                                                    ((along + LineGapAlong()) * static_cast<float>(count))) +
                                       2)
                     : 1;
        const int perLine = PerLine();
        // The number of lines is rounded up: 10 items at 4 per line need 3 lines. Each stored
        // length includes the gap after the line, which PlaceOf takes off again.
        lengths_.Reset((TotalCount() + perLine - 1) / perLine, along + LineGapAlong());
        // Lengths already measured are kept when items are added or removed, so the rows before
        // the view don't move. In a flow a line holds several items, and its estimate is used
        // instead.
        for (int i = 0; i < std::min(old.Count(), lengths_.Count()) && !IsFlow(); i++) lengths_.Set(i, old.Of(i));
        // Only items added since the last count are measured, each with a pooled item that goes
        // straight back, so one element can serve for the whole loop.
        for (int i = before; i < count && measurer_; i++) {
            const Ref<Element> item = GetFromPool(ItemAddress(i));
            if (!item) break;
            measurer_(i, item);
            lengths_.Set(i, (IsAlongX() ? item->Width() : item->Height()) + LineGapAlong());
            ReturnToPool(item);
        }
    }
    mustRender_ = true;
    MarkArrange();
    Arrange();
    // MarkArrange doesn't tell the parent about changes of a virtual list, so it is done here.
    if (Component* parent = Parent()) parent->InvalidateFlow();
}

void List::RefreshVirtualList() {
    mustRender_ = true;
    MarkArrange();
}

// Drops everything derived from the layout settings. Setters call it because a different gap,
// direction or item size makes the stored lengths meaningless.
void List::ForgetLengths() {
    lengths_.Reset(0, 0);
    itemSize_ = {};
    // count_ is 0 during the call, so SetNumItems sees a changed count and rebuilds all lengths.
    // Passing the old count keeps the selection.
    if (isVirtual_ && count_ > 0) SetNumItems(std::exchange(count_, 0));
    MarkArrange();
}

// Queues the list once, however many changes follow before it is arranged. isDirty_ is both the
// request and the guard against queuing it again.
void List::MarkArrange() {
    if (Component* parent = Parent(); parent && !isVirtual_) parent->InvalidateFlow();
    if (isDirty_) return;
    isDirty_ = true;
    for (const Ref<Element>& child : children_) child->MarkUnsettled();
    Root::Inst().SettleLater(this);
}

void List::Arrange() {
    if (!isDirty_ || isArranging_) return;
    // Cleared before the work, so that a change made by a callback can mark the list again.
    isDirty_ = false;
    isArranging_ = true;
    // Takes back the marks set by MarkArrange, except on rows whose own flow still has to be
    // arranged.
    for (const Ref<Element>& child : children_) {
        const Component* row = child->AsComponent();
        child->isUnsettled_ = row && row->flow_ && row->flow_->IsDirty();
    }
    try {
        if (isVirtual_)
            ArrangeVirtual();
        else
            ArrangePlain();
    } catch (...) {
        // Without this, an exception from a callback would leave the list blocked, since Arrange
        // returns at once while the flag is set.
        isArranging_ = false;
        throw;
    }
    isArranging_ = false;
    Redraw();
}

int List::PerLine() const {
    if (!IsFlow()) return 1;
    if (const int fixed = IsAlongX() ? lineCount_ : columnCount_; fixed > 0) return fixed;
    const float across = IsAlongX() ? itemSize_.y : itemSize_.x;
    const float view = IsAlongX() ? scroll_->ViewHeight() : scroll_->ViewWidth();
    // The last item in a line needs no gap after it, so one gap is added to the view: a view of
    // 320 with items of 100 and a gap of 10 holds 330 / 110 = 3. The added 0.5 keeps rounding from
    // turning that into 2. An unknown item size gives 1, so callers can divide by the result.
    return across > 0 ? std::max(1, static_cast<int>((view + GapAcross() + 0.5f) / (across + GapAcross()))) : 1;
}

// Places all visible children line by line. Positions are collected first, because the shift of a
// line is known only at its end and the shift of the whole content only after the last line.
void List::ArrangePlain() {
    const bool alongX = IsAlongX();
    const Vector2 view = scroll_->ViewSize();
    const float viewAcross = alongX ? view.y : view.x;
    const int fixed = alongX ? lineCount_ : columnCount_;
    float along = 0;  // start of the line
    float across = 0; // position of its next item
    float thickness = 0;
    float widest = 0;
    int inLine = 0;
    std::vector<std::pair<Element*, Vector2>> places;
    size_t lineBegin = 0;

    // Aligns lines that don't fill the view.
    const auto endLine = [&] {
        // across ends with a gap that no item follows, so it is given back. With a view of 300 and
        // two items of 100 and a gap of 10, across is 220 and 90 are left; centred, the line moves
        // by 45.
        const float left = viewAcross - across + (inLine > 0 ? GapAcross() : 0);
        const float shift = left > 0 ? left * (alongX ? align_.y : align_.x) : 0;
        for (size_t i = lineBegin; i < places.size(); i++) (alongX ? places[i].second.y : places[i].second.x) += shift;
        lineBegin = places.size();
    };
    for (size_t i = 0; i < children_.size(); i++) {
        Element* child = children_[i];
        if (!child->IsVisible()) continue;
        if (!IsFlow() && autoItemSize_) FitAcross(*child, alongX, view);
        const Vector2 size = child->Size();
        const float length = alongX ? size.x : size.y;
        const float breadth = alongX ? size.y : size.x;
        const bool isFull = !IsFlow() || (fixed > 0 ? inLine == fixed : across + breadth > viewAcross + 0.5f);
        // An item too broad for the view still goes into an empty line instead of leaving an empty
        // one behind.
        if (inLine > 0 && isFull) {
            endLine();
            along += thickness + LineGapAlong();
            across = thickness = 0;
            inLine = 0;
        }
        places.emplace_back(child, alongX ? Vector2{along, across} : Vector2{across, along});
        widest = std::max(widest, across + breadth);
        across += breadth + GapAcross();
        thickness = std::max(thickness, length);
        inLine++;
    }
    endLine();
    const float length = along + thickness;
    const float rest = (alongX ? view.x : view.y) - length;
    const float shift = rest > 0 ? rest * (alongX ? align_.x : align_.y) : 0;
    for (auto& [child, place] : places)
        child->SetTopLeft(alongX ? place + Vector2{shift, 0} : place + Vector2{0, shift});
    scroll_->SetContentSize(alongX ? Vector2{length, widest} : Vector2{widest, length});
    const auto inView = [&](const Ref<Element>& child) { return scroll_->IsChildInView(child); };
    const auto first = std::find_if(children_.begin(), children_.end(), inView);
    const auto last = std::find_if(children_.rbegin(), children_.rend(), inView);
    firstShown_ = first == children_.end() ? 0 : static_cast<int>(first - children_.begin());
    // Counted from the back, this is one past the last child in view, so both values form a
    // half-open range. If nothing is in view both are 0.
    lastShown_ = last == children_.rend() ? 0 : static_cast<int>(children_.rend() - last);
}

Rect List::PlaceOf(int index) const {
    const int perLine = PerLine();
    const int line = index / perLine;
    const float along = lengths_.Before(line);
    const float length = std::max(0.0f, lengths_.Of(line) - LineGapAlong());
    const float breadth = IsAlongX() ? itemSize_.y : itemSize_.x;
    // Full lines are aligned in the view; an incomplete last line starts at the same position.
    const float view = IsAlongX() ? scroll_->ViewHeight() : scroll_->ViewWidth();
    const float left = IsFlow() ? view + GapAcross() - static_cast<float>(perLine) * (breadth + GapAcross()) : 0;
    const float across = std::max(0.0f, left) * (IsAlongX() ? align_.y : align_.x) +
                         static_cast<float>(index % perLine) * (breadth + GapAcross());
    return IsAlongX() ? Rect{along, across, length, breadth} : Rect{across, along, breadth, length};
}

// Moves a position to the nearer start of a line. If a line starts at 200 and is 100 long, 240
// becomes 200 and 260 becomes 300.
Vector2 List::NearestItem(Vector2 position) const {
    if (lengths_.Count() == 0) return position;
    float& along = IsAlongX() ? position.x : position.y;
    const int line = lengths_.At(along);
    const float into = along - lengths_.Before(line);
    along = lengths_.Before(into > lengths_.Of(line) / 2 ? line + 1 : line);
    return position;
}

void List::ArrangeVirtual() {
    const auto fitContent = [&] {
        // The last line's length includes a gap too, which must not be scrollable space.
        const float length = std::max(0.0f, lengths_.Before(lengths_.Count()) - (count_ > 0 ? LineGapAlong() : 0));
        scroll_->SetContentSize(IsAlongX() ? Vector2{length, scroll_->viewSize_.y}
                                           : Vector2{scroll_->viewSize_.x, length});
    };
    fitContent();
    // If a renderer changes a row's length, the following rows move. Repeat until no new row becomes visible.
    for (int pass = 0; pass < 32 && ShowRows(); pass++) fitContent();
    // Kept until all passes are done, so each pass of a requested refresh renders its rows.
    mustRender_ = false;
}

// A looping list keeps its position in the middle cycles, since all cycles look the same.
void List::KeepInMiddleCycles() {
    const bool alongX = IsAlongX();
    const float view = alongX ? scroll_->viewSize_.x : scroll_->viewSize_.y;
    if (!isLoop_ || loops_ <= 1 || count_ <= 0 || view <= 0) return;
    float& position = alongX ? scroll_->position_.x : scroll_->position_.y;
    // A cycle is measured by its real lines, so the shift below stays right when rows differ in
    // length.
    const float cycle = lengths_.Before(std::max(1, count_ / PerLine()));
    const bool isNearEnd =
        position < cycle * 0.5f || position + view > lengths_.Before(lengths_.Count()) - cycle * 0.5f;
    if (!isNearEnd) return;
    const float middle = cycle * static_cast<float>(loops_ / 2);
    // Only whole cycles are moved, so the same items stay at the same place in the view. With a
    // cycle of 300, 10 cycles and position 100, the middle is 1500 and the shift 4 * 300, giving
    // 1300.
    const float shift = std::floor((middle - position) / cycle) * cycle;
    // A running glide or drag moves by the same amount; otherwise it would pull the list back to
    // the old position.
    position += shift;
    (alongX ? scroll_->glideFrom_.x : scroll_->glideFrom_.y) += shift;
    (alongX ? scroll_->glideTo_.x : scroll_->glideTo_.y) += shift;
    (alongX ? scroll_->dragFrom_.x : scroll_->dragFrom_.y) += shift;
}

// Returns true if the length of a row has changed.
bool List::ShowRows() {
    // This may move the position, so it has to come before the visible lines are determined.
    KeepInMiddleCycles();
    const bool alongX = IsAlongX();
    const int total = TotalCount();
    const int perLine = PerLine();
    const float view = alongX ? scroll_->viewSize_.x : scroll_->viewSize_.y;
    float& position = alongX ? scroll_->position_.x : scroll_->position_.y;

    const int firstLine = lengths_.At(position);
    const int first = std::min(firstLine * perLine, total);
    int end = first;
    float along = lengths_.Before(firstLine);
    // At least one line is taken, even if the view has no size yet, so there is a row whose length
    // can be measured.
    for (int line = firstLine; line < lengths_.Count() && (along < position + view || end == first); line++) {
        along += lengths_.Of(line);
        end = std::min(total, (line + 1) * perLine);
    }

    // Rows that stay visible keep their items; the other items are reused for new rows.
    std::vector<Row> spare;
    std::vector<Row> rows;
    // rows_ is in ascending order and stays so in both parts. The loop below relies on that when
    // it compares only the next kept row with each index.
    for (Row& row : rows_) (row.index >= first && row.index < end ? rows : spare).push_back(std::move(row));
    rows_.clear();
    // Visible rows keep their position, even if the rows above them change their length.
    const int anchor = rows.empty() ? firstLine : rows.front().index / perLine;
    const float offset = position - lengths_.Before(anchor);
    size_t kept = 0;
    bool hasChanged = false;
    for (int index = first; index < end; index++) {
        const bool isKept = kept < rows.size() && rows[kept].index == index;
        Row row = isKept ? std::move(rows[kept++]) : Row{index, nullptr, {}};
        if (isKept && !IsFlow() && autoItemSize_) FitAcross(*row.item, alongX, scroll_->viewSize_);
        if ((mustRender_ || !isKept) && !Render(row, spare)) return false;
        // Only with one item per line is the item's length that of the line. Lines with several
        // items keep the length estimated from the designed size.
        if (perLine == 1) {
            const float length = (alongX ? row.item->Width() : row.item->Height()) + LineGapAlong();
            if (std::abs(length - lengths_.Of(index)) > 0.01f) {
                lengths_.Set(index, length);
                hasChanged = true;
            }
        }
        rows_.push_back(std::move(row));
    }
    // Goes to the pool only now, so that new rows could take these items first without removing
    // and adding them again.
    for (Row& row : spare) ReturnToPool(std::move(row.item));

    // If the first kept row 5 started at 500 with the position at 480, and the new row 4 above it
    // proves to be 140 instead of 100 long, row 5 starts at 540 and the position becomes 520. Row
    // 5 doesn't move on the screen.
    if (hasChanged) position = std::max(0.0f, lengths_.Before(anchor) + std::min(offset, lengths_.Of(anchor)));
    for (size_t i = 0; i < rows_.size(); i++) {
        rows_[i].item->SetTopLeft(PlaceOf(rows_[i].index).Corner());
        // Child i has to be the item of rows_[i], since the conversions between child and item
        // indices depend on it.
        if (children_[i] != rows_[i].item) Component::SetChildIndex(rows_[i].item, static_cast<int>(i));
    }
    firstShown_ = first < total ? ItemOf(first) : 0;
    // This is one past the last item shown. In a looping list it can exceed the number of items
    // when the view crosses into the next cycle.
    lastShown_ = firstShown_ + end - first;
    return hasChanged;
}

// Fills the row's item. A row without a fitting item gets a spare or a new one. Returns false if there is none.
bool List::Render(Row& row, std::vector<Row>& spare) {
    const std::string url = ItemAddress(row.index);
    // An item made for another address can't be used here, but may suit a row that follows.
    if (row.item && row.url != url) spare.push_back({row.index, std::move(row.item), std::move(row.url)});
    row.url = url;
    if (!row.item) {
        const auto one = std::find_if(spare.begin(), spare.end(), [&](const Row& other) { return other.url == url; });
        if (one != spare.end()) {
            row.item = std::move(one->item);
            spare.erase(one);
        } else {
            row.item = GetFromPool(url);
        }
    }
    if (!row.item) return false;
    // The base method is called directly, as the list's own AddChildAt would mark the list for
    // another arrangement.
    if (row.item->Parent() != this) Component::AddChildAt(row.item, NumChildren());
    // Done before the renderer runs, so that it sees the final width, for example when text wraps.
    if (!IsFlow() && autoItemSize_) FitAcross(*row.item, IsAlongX(), scroll_->viewSize_);
    // The element may have shown another item before, so its selection is set each time it is
    // rendered.
    const int item = ItemOf(row.index);
    if (auto* button = dynamic_cast<Button*>(row.item.Get()))
        button->SetSelected(std::find(selected_.begin(), selected_.end(), item) != selected_.end());
    if (renderer_) renderer_(item, row.item);
    return true;
}

// Arranges at once instead of waiting for the root, so that new rows are there as soon as the
// position changes. Moves caused by arranging itself are ignored.
void List::Scrolled() {
    if (!isVirtual_ || isArranging_) return;
    isDirty_ = true;
    Arrange();
}

void List::ChildResized(Element*) {
    // While arranging, the list sets sizes itself and reads them afterwards, so these changes need
    // no new pass.
    if (!isArranging_) MarkArrange();
}

void List::OnSizeSet(Vector2 before) {
    Component::OnSizeSet(before);
    // The number of items per line follows from the view, so the lines have to be built anew.
    // Without a flow the measured lengths are kept.
    if (isVirtual_ && IsFlow()) ForgetLengths();
    MarkArrange();
}

// In a virtual list only items that currently have a row are found; others give -1. If a looping
// list shows an item twice, the first row counts.
int List::ItemIndexToChildIndex(int index) const {
    EnsureLayout();
    if (!isVirtual_) return index >= 0 && index < NumChildren() ? index : -1;
    for (size_t i = 0; i < rows_.size(); i++)
        if (ItemOf(rows_[i].index) == index) return static_cast<int>(i);
    return -1;
}

int List::ChildIndexToItemIndex(int index) const {
    EnsureLayout();
    if (!isVirtual_) return index;
    return index >= 0 && index < static_cast<int>(rows_.size()) ? ItemOf(rows_[static_cast<size_t>(index)].index) : -1;
}

Maybe<Element> List::GetItem(int index) const {
    return GetChildAt(ItemIndexToChildIndex(index));
}

Maybe<Element> List::FirstChildInView() const {
    EnsureLayout();
    for (const Ref<Element>& child : children_)
        if (scroll_->IsChildInView(child)) return child.Get();
    return nullptr;
}

// Turns an item into the row that shows it in the cycle of the first visible row. With 5 items and
// first row 12, item 3 is row 12 / 5 * 5 + 3 = 13, so the list doesn't travel back to the first
// cycle.
int List::InShownCycle(int index) const {
    if (!isLoop_ || count_ == 0 || rows_.empty()) return index;
    return rows_.front().index / count_ * count_ + index;
}

bool List::ScrollToView(int index, bool isAnimated, bool isFirst) {
    EnsureLayout();
    if (index < 0 || index >= NumItems()) return false;
    if (!isVirtual_) {
        const Ref<Element> child(GetChildAt(index).Get());
        scroll_->ScrollToView(Rect::Of(child->TopLeft(), child->Size()), isAnimated, isFirst);
        return true;
    }
    // Rows on the way may be longer than estimated, so repeat until the position is stable.
    const int place = InShownCycle(index);
    for (int pass = 0; pass < 16; pass++) {
        const Rect before = PlaceOf(place);
        scroll_->ScrollToView(before, isAnimated, isFirst);
        EnsureLayout();
        // An animated scroll has only started here, so repeating it would gain nothing.
        if (isAnimated || PlaceOf(place) == before) break;
    }
    return true;
}

void List::CheckIndex(int index) const {
    if (index >= 0 && index < NumItems()) return;
    throw base::ArgumentOutOfRangeException(base::Format("Invalid child index: {0}>{1}", index, NumItems()));
}

void List::ScrollToMiddleView(int index, bool isAnimated) {
    EnsureLayout();
    CheckIndex(index);
    if (!isVirtual_) return scroll_->ScrollToView(GetChildAt(index), isAnimated); // only scrolls it into view
    const Vector2 middle = PlaceOf(InShownCycle(index)).Center() - scroll_->ViewSize() / 2;
    if (IsAlongX())
        scroll_->SetPosX(middle.x, isAnimated);
    else
        scroll_->SetPosY(middle.y, isAnimated);
}

// A step is a page, an item with its gap, or the pane's own step, in this order of preference.
// Negative steps scroll to the left.
void List::ScrollRight(int steps, bool isAnimated) {
    EnsureLayout();
    const float step = scroll_->IsPaged()              ? scroll_->ViewWidth()
                       : isVirtual_ && itemSize_.x > 0 ? itemSize_.x + columnGap_
                                                       : scroll_->ScrollStep();
    scroll_->SetPosX(scroll_->PosX() + static_cast<float>(steps) * step, isAnimated);
}

Maybe<Element> List::ApexChild() const {
    const Element* first = FirstChildInView();
    return GetChildAt(GetChildIndex(first) + apex_);
}

void List::ScrollItemToApexIndex(int index, bool isAnimated) {
    EnsureLayout();
    CheckIndex(index);
    // The item comes to stand apex_ places after the left edge, so the list scrolls to an earlier
    // one: for item 7 and apex_ 2, item 5 goes to the edge. The first items can't get that far,
    // hence the limit of 0.
    const int place = std::max(0, InShownCycle(index) - apex_);
    const float x = isVirtual_ ? PlaceOf(place).x : GetChildAt(place)->X();
    if (base::Logger::Inst) {
        GAME_LOG("当前ApexIndex为:{0}", apex_);
        GAME_LOG("滚动的位置X为:{0}", x);
    }
    scroll_->SetPosX(x, isAnimated);
}

// Sets the list's length so that the first items fit without scrolling; a negative number means
// all of them. The space atLeast applies to the content, and the margins are added to it.
void List::ResizeToFit(int most, float atLeast) {
    EnsureLayout();
    const int count = most < 0 ? NumItems() : std::min(most, NumItems());
    const bool alongX = IsAlongX();
    float length = 0;
    // A virtual list takes the end of the last wanted row from its stored lengths, which are
    // estimates for rows not shown yet.
    if (isVirtual_) {
        if (count > 0) length = alongX ? PlaceOf(count - 1).Right() : PlaceOf(count - 1).Bottom();
    } else {
        for (int i = 0; i < count; i++) {
            const Element& child = *GetChildAt(i);
            if (!child.IsVisible()) continue;
            const Vector2 end =
                child.TopLeft() + child.Size() - (align_ == Vector2() ? Vector2() : GetChildAt(0)->TopLeft());
            length = std::max(length, alongX ? end.x : end.y);
        }
    }
    length = std::max(length, atLeast);
    const auto& margin = scroll_->margin_;
    if (alongX)
        SetWidth(length + margin.left + margin.right);
    else
        SetHeight(length + margin.top + margin.bottom);
}

// With several items selected this is the one selected first, as new ones are added at the end.
int List::SelectedIndex() const {
    return selected_.empty() ? -1 : selected_.front();
}

void List::SetSelectedIndex(int index) {
    // selected_ is changed before any button, because ShowSelected reads the new state from it. An
    // index out of range leaves nothing selected.
    const std::vector<int> before = std::exchange(selected_, {});
    if (index >= 0 && index < NumItems()) selected_.push_back(index);
    for (const int one : before) ShowSelected(one);
    ShowSelected(index);
}

void List::AddSelection(int index, bool scrolls) {
    if (index < 0 || index >= NumItems()) return;
    if (selection_ == ListSelection::Multiple) {
        if (std::find(selected_.begin(), selected_.end(), index) == selected_.end()) selected_.push_back(index);
        ShowSelected(index);
    } else {
        // Unless several may be selected, the new item replaces the earlier selection.
        SetSelectedIndex(index);
    }
    if (scrolls) ScrollToView(index);
}

void List::RemoveSelection(int index) {
    std::erase(selected_, index);
    ShowSelected(index);
}

void List::ClearSelection() {
    for (const int one : std::exchange(selected_, {})) ShowSelected(one);
}

void List::ShowSelected(int index) {
    const bool isSelected = std::find(selected_.begin(), selected_.end(), index) != selected_.end();
    if (isVirtual_) {
        // All rows are checked, since a looping list can show the same item more than once. Items
        // without a row get their state from Render when they appear.
        for (const Row& row : rows_)
            if (auto* button = dynamic_cast<Button*>(row.item.Get()); button && ItemOf(row.index) == index)
                button->SetSelected(isSelected);
    } else if (auto* button = dynamic_cast<Button*>(GetChildAt(index).Get())) {
        button->SetSelected(isSelected);
    }
}

void List::ItemClicked(Element* item, EventContext& context) {
    // Listeners may remove the item or drop the list, so both are kept alive until the end.
    const Ref<Element> keep(this);
    const Ref<Element> clicked(item);
    const int index = ChildIndexToItemIndex(GetChildIndex(item));
    if (index >= 0 && selection_ == ListSelection::Single) SetSelectedIndex(index);
    if (index >= 0 && selection_ == ListSelection::Multiple) {
        if (std::find(selected_.begin(), selected_.end(), index) == selected_.end())
            AddSelection(index);
        else
            RemoveSelection(index);
    }
    if (!HasListener(EventType::ClickItem)) return;
    // Listeners get a copy with its own type, sender and data, so the original event goes on
    // unchanged except for the request to stop, which is passed back.
    EventContext told = context;
    told.Type = EventType::ClickItem;
    told.sender = keep;
    told.data = Value(clicked);
    OnClickItem().Run(told);
    context.isStopped |= told.isStopped;
}

void List::Draw(Canvas& canvas) {
    DrawBehind(canvas);
    const Rect spread = SpreadOf(*this);
    if (isClipped_) canvas.Clip(scroll_->IsPaged() ? spread : WithRim(spread, *scroll_));
    canvas.Move(ContentOffset());
    const Vector2 view = scroll_->ViewSize();
    const Vector2 from = scroll_->Position();
    // Items are also seen beside the view, in its margins. Shadows and pop-outs extend beyond an item, but not into the
    // next page.
    const Rect seen = Rect::Of(Vector2() - ContentOffset(), Size()).Grown(scroll_->IsPaged() ? 0 : 40);
    // A page is drawn as wide as the list, which may span a wide screen. While the list moves, each gets its part of
    // the screen, so that none covers its neighbour.
    const bool hasPages = scroll_->IsPaged() && view.x > 0 && view.y > 0;
    for (const Ref<Element>& child : children_) {
        // An item without width or height is tested as 1 wide or high, so that it isn't skipped
        // for having no area.
        if (!seen.Overlaps({child->TopLeft().x, child->TopLeft().y, std::max(1.0f, child->ActualWidth()),
                            std::max(1.0f, child->ActualHeight())}))
            continue;
        const Canvas::Scope scope(canvas);
        const bool isPage = hasPages && (IsAlongX() ? child->Width() >= view.x : child->Height() >= view.y);
        if (isPage) {
            // Distance from the current position in pages. With a view 400 wide, a spread from
            // -100 with width 600 and position 400, the page at 800 is 1 away, and its clip starts
            // at 400 - 100 + 600 = 900, where that of the current page ends.
            const Vector2 pagesAway = (child->TopLeft() - from) / view;
            canvas.Clip(
                {from.x + spread.x + pagesAway.x * spread.width, from.y + pagesAway.y * view.y, spread.width, view.y});
        }
        child->DrawInParent(canvas);
    }
}

} // namespace platform::ui
