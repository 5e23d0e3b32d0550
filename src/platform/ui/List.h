// A list of components, created from package items and pooled when removed.
//
// Filled by hand:
//   list->RemoveChildrenToPool();
//   for (const Reward& reward : rewards)
//       list->AddItemFromPool()->As<General::UI_GeneralRewardCom>()->Refresh(reward);
//   list->ResizeToFit();
//
// Filled by a renderer; with SetVirtual, only the visible rows exist:
//   list->SetVirtual();
//   list->SetItemRenderer(Bind<&Mail::DrawRow>(this));      void DrawRow(int index, ui::Element* row)
//   list->SetNumItems(mails.size());                        draws the rows inside the call
//
// Pooled items keep their data, handlers, pages and texts, so every fill must set them all. Positions and sizes are up
// to date whenever they are read; filling a list costs one layout.
#pragma once

#include "platform/ui/Component.h"
#include "platform/ui/ScrollPane.h"

#include <map>
#include <string>
#include <vector>

namespace platform::ui {

enum class ListLayout : uint8_t {
    Column,   // one below the other
    Row,      // side by side
    FlowDown, // rows that fill the width
    FlowRight // columns that fill the height
};
enum class ListSelection : uint8_t { None, Single, Multiple };

class List : public Component {
public:
    using Renderer = base::Delegate<void(int index, Element* item)>;
    using Provider = base::Delegate<std::string(int index)>; // returns an address; empty: the default item

    List();
    ~List() override;
    ElementKind Kind() const override { return ElementKind::List; }

    const std::string& DefaultItem() const { return defaultItem_; }
    void SetDefaultItem(std::string url) { defaultItem_ = std::move(url); }

    Maybe<Element> AddItemFromPool(std::string_view url = {}); // logs and returns null for an unknown address
    Ref<Element> GetFromPool(std::string_view url = {});       // not yet added
    void ReturnToPool(Ref<Element> item);
    void RemoveChildToPool(Element* item);
    void RemoveChildToPoolAt(int index);
    void RemoveChildrenToPool();

    void SetItemRenderer(Renderer renderer) { renderer_ = std::move(renderer); }
    void SetItemProvider(Provider provider) { provider_ = std::move(provider); }
    // For virtual lists whose rows differ in size: fills a spare item for each index that a larger count adds.
    void SetItemMeasurer(Renderer measurer) { measurer_ = std::move(measurer); }
    int NumItems() const;
    void SetNumItems(int count);
    void SetVirtual();
    void SetVirtualAndLoop();
    bool IsVirtual() const { return isVirtual_; }
    void RefreshVirtualList(); // updates the visible rows before this frame is drawn

    int ItemIndexToChildIndex(int index) const; // -1 if the item has no child now
    int ChildIndexToItemIndex(int index) const;
    Maybe<Element> GetItem(int index) const; // the child that currently shows the item, or null
    int FirstIndex() const { return firstShown_; }
    // The first visible index plus the number of visible items, as of the last layout.
    int LastIndex() const { return lastShown_; }
    Maybe<Element> FirstChildInView() const;

    // Returns false and does nothing for an index out of range.
    bool ScrollToView(int index, bool isAnimated = false, bool isFirst = false);
    // Throws ArgumentOutOfRangeException outside the items.
    void ScrollToMiddleView(int index, bool isAnimated = false);
    void ScrollRight(int steps, bool isAnimated = false);
    void ScrollLeft(int steps, bool isAnimated = false) { ScrollRight(-steps, isAnimated); }
    // The highlighted slot of a carousel, counted from the left.
    void SetApexIndex(int slot) { apex_ = slot; }
    Maybe<Element> ApexChild() const;
    void ScrollItemToApexIndex(int index, bool isAnimated = false);

    // Sets the height (in rows: the width) to that of its items, or of the first `most` items.
    void ResizeToFit(int most = -1, float atLeast = 0);

    void SetSelectionMode(ListSelection mode) { selection_ = mode; }
    int SelectedIndex() const;
    std::vector<int> Selected() const { return selected_; }
    void SetSelectedIndex(int index);
    void AddSelection(int index, bool scrolls = false);
    void RemoveSelection(int index);
    void ClearSelection();
    EventListener& OnClickItem() { return On(EventType::ClickItem); }
    EventListener& OnScroll() { return On(EventType::Scroll); }
    EventListener& OnScrollEnd() { return On(EventType::ScrollEnd); }

    ListLayout Layout() const { return layout_; }
    void SetLayout(ListLayout layout);
    void SetGaps(float lineGap, float columnGap);
    float LineGap() const { return lineGap_; }
    float ColumnGap() const { return columnGap_; }
    void SetColumnCount(int count) { SetCounts(lineCount_, count); }
    int ColumnCount() const { return columnCount_; }
    void SetAlign(float x, float y);  // alignment of items that don't fill the view: 0, 0.5 or 1
    void SetAutoItemSize(bool fills); // items of a column are as wide as the list
    void EnsureLayout() const { const_cast<List*>(this)->Arrange(); }

    Element* AddChildAt(Ref<Element> child, int index) override;
    Ref<Element> RemoveChildAt(int index) override;
    void Dispose() override;
    void Draw(Canvas& canvas) override;

protected:
    void OnSizeSet(Vector2 before) override;

private:
    friend class Element;
    friend class ui::ScrollPane;
    friend class Root;

    // The length of each line of a virtual list along the scroll axis. Lines have the default length until it is set.
    class Lengths {
    public:
        void Reset(int count, float usual);
        void Set(int line, float length);
        float Of(int line) const { return all_.empty() ? usual_ : all_[static_cast<size_t>(line)]; }
        float Before(int line) const;
        int At(float along) const; // returns the line at a position
        int Count() const { return count_; }

    private:
        int count_ = 0;
        float usual_ = 0;
        std::vector<float> all_;  // only filled once lengths differ
        std::vector<float> sums_; // Fenwick tree of the differences from the default length
    };
    struct Row {
        int index; // in looping lists it can exceed the item count
        Ref<Element> item;
        std::string url;
    };

    void SetCounts(int lines, int columns);
    void MarkArrange();
    void Arrange();
    void ArrangePlain();
    void ArrangeVirtual();
    void KeepInMiddleCycles();
    bool ShowRows();
    bool Render(Row& row, std::vector<Row>& spare);
    void Scrolled();
    void ChildResized(Element* child) override;
    void ItemClicked(Element* item, EventContext& context);
    std::string AddressOf(std::string_view url) const;
    std::string ItemAddress(int index) const;
    bool IsAlongX() const { return layout_ == ListLayout::Row || layout_ == ListLayout::FlowRight; }
    bool IsFlow() const { return layout_ == ListLayout::FlowDown || layout_ == ListLayout::FlowRight; }
    float LineGapAlong() const { return IsAlongX() ? columnGap_ : lineGap_; }
    float GapAcross() const { return IsAlongX() ? lineGap_ : columnGap_; }
    int PerLine() const;
    int TotalCount() const { return isLoop_ ? count_ * loops_ : count_; }
    int ItemOf(int index) const { return isLoop_ && count_ > 0 ? index % count_ : index; }
    Rect PlaceOf(int index) const;
    Vector2 NearestItem(Vector2 position) const;
    void ForgetLengths();
    void CheckIndex(int index) const;
    int InShownCycle(int index) const;
    void ShowSelected(int index);

    std::string defaultItem_;
    std::map<std::string, std::vector<Ref<Element>>, std::less<>> pool_;
    Renderer renderer_;
    Renderer measurer_;
    Provider provider_;

    ListLayout layout_ = ListLayout::Column;
    ListSelection selection_ = ListSelection::Single;
    std::vector<int> selected_;
    float lineGap_ = 0;
    float columnGap_ = 0;
    int lineCount_ = 0;
    int columnCount_ = 0;
    Vector2 align_;
    bool autoItemSize_ = true;
    int apex_ = 0;

    bool isVirtual_ = false;
    bool isLoop_ = false;
    int loops_ = 1;
    int count_ = 0;
    Vector2 itemSize_; // of the default item
    Lengths lengths_;
    std::vector<Row> rows_; // the visible ones, in ascending order
    int firstShown_ = 0;
    int lastShown_ = 0;
    bool mustRender_ = false;

    bool isDirty_ = false;
    bool isArranging_ = false;
};

} // namespace platform::ui
