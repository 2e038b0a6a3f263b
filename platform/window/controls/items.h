#pragma once

// Private to the layer: the items of a list box or a combo box. What they cannot answer by themselves they ask of the
// control's parent: the order, height and look of owner-drawn ones.

#include "platform/window/controls/control.h"
#include "platform/window/controls/typing_pause.h"

class CItems {
public:
    CItems(CNode &control, UINT controlType) : m_control(control), m_type(controlType) {}

    bool IsOwnerDrawn() const { return m_control.style & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE); }
    bool HasStrings() const { return !IsOwnerDrawn() || (m_control.style & LBS_HASSTRINGS); }
    int GetCount() const { return int(m_items.size()); }
    bool Has(int index) const { return index >= 0 && index < GetCount(); }

    // The value is a text, or the data of an item without strings. A new item's index, or -1.
    int Add(LPARAM value);               // in its place when the control sorts, else at the end
    int Insert(int index, LPARAM value); // -1 = at the end
    void Delete(int index) { m_items.erase(m_items.begin() + index); }
    void Clear() { m_items.clear(); }

    const CString &GetText(int index) const { return m_items[index]->text; }
    std::intptr_t GetData(int index) const { return m_items[index]->data; }
    void SetData(int index, std::intptr_t data) { m_items[index]->data = data; }
    int GetImage(int index) const { return m_items[index]->image; }
    void SetImage(int index, int image) { m_items[index]->image = image; }
    bool IsSelected(int index) const { return m_items[index]->selected; }
    void Select(int index, bool select) { m_items[index]->selected = select; }

    // Ignoring case: a whole text or its beginning, after start and on from the top.
    int Find(int start, const char *text, bool whole) const;
    // The next item that begins with it. Letters that follow each other quickly spell a beginning, while there is one.
    int FindLetter(int start, char letter);

    int GetHeight(int index);                             // -1 = the field of a combo box
    void ForgetHeight() { m_height = m_fieldHeight = 0; } // another font
    void Draw(CDC &dc, int index, const CRect &rect, UINT state, const std::vector<int> &tabStops);

private:
    struct CItem {
        CString text;
        std::intptr_t data = 0;
        int image = -1;
        int height = 0; // when each has its own
        bool selected = false;
    };

    const CFont &GetFont() const { return m_control.font ? *m_control.font : GetDefaultGuiFont(); }
    HWND GetParent() const { return m_control.parent ? m_control.parent->handle : HWND(); }
    CItem MakeItem(LPARAM value) const;
    int Compare(const CItem &added, int index) const;
    int Measure(int index) const;
    bool Matches(int index, std::string_view text, bool whole) const;

    CNode &m_control;
    UINT m_type;
    std::vector<std::unique_ptr<CItem>> m_items; // pointers, which an insertion moves fast
    int m_height = 0, m_fieldHeight = 0;         // 0 = not asked for yet
    CString m_typed;
    CTypingPause m_typingPause;
};

// Answers the messages that only read or change single items, in the words of a list box; FALSE for any other.
bool AnswerItemMessage(CItems &items, UINT message, WPARAM wParam, LPARAM lParam, LRESULT &result);
