#include "platform/window/core/wnd.h"

#include "platform/window/core/message_queue.h"
#include "platform/window/core/window_tree.h"

#include <unordered_map>

const CRuntimeClass CWnd::kClass{"CWnd", &CCmdTarget::kClass, CRuntimeClass::kNeverStored, &CreateObjectOf<CWnd>};
const CMessageMap CWnd::messageMap{&CCmdTarget::messageMap, {}};

CWnd::CWnd() = default;

CWnd::~CWnd() {
    const auto node = FindNode(m_hWnd);
    if (!node || node->object != this)
        return;
    node->object = nullptr; // what derived classes handled is gone already
    DestroyNode(m_hWnd);
}

// life

BOOL CWnd::Create(const char *className, const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id,
                  void *createParams) {
    return CreateEx(0, className, text, style | WS_CHILD, rect, parent, id, createParams);
}

BOOL CWnd::CreateEx(DWORD exStyle, const char *className, const char *text, DWORD style, const RECT &rect, CWnd *parent,
                    UINT idOrMenu, void *createParams) {
    CREATESTRUCT create;
    create.lpCreateParams = createParams;
    create.hwndParent = parent ? parent->m_hWnd : HWND();
    create.x = rect.left;
    create.y = rect.top;
    create.cx = rect.right - rect.left;
    create.cy = rect.bottom - rect.top;
    create.style = style;
    create.dwExStyle = exStyle;
    create.lpszName = text;
    create.lpszClass = className;
    if (!(style & WS_CHILD))
        create.hMenu = HMENU(idOrMenu);
    if (!PreCreateWindow(create)) {
        PostNcDestroy();
        return FALSE;
    }
    return bool(CreateNode(create, idOrMenu, this));
}

BOOL CWnd::PreCreateWindow(CREATESTRUCT &) { return TRUE; }

BOOL CWnd::Attach(HWND window) {
    const auto node = FindNode(window);
    if (!node || node->object || m_hWnd)
        return FALSE;
    node->object = this;
    m_hWnd = window;
    return TRUE;
}

HWND CWnd::Detach() {
    if (const auto node = FindNode(m_hWnd); node && node->object == this)
        node->object = nullptr;
    return std::exchange(m_hWnd, {});
}

BOOL CWnd::SubclassWindow(HWND window) {
    if (!Attach(window))
        return FALSE;
    PreSubclassWindow();
    return TRUE;
}

BOOL CWnd::SubclassDlgItem(UINT id, CWnd *parent) {
    const CWnd *item = parent->GetDlgItem(int(id));
    return item && SubclassWindow(item->m_hWnd);
}

BOOL CWnd::DestroyWindow() {
    if (!IsWindow(m_hWnd))
        return FALSE;
    DestroyNode(m_hWnd); // this may be gone
    return TRUE;
}

// Objects for windows that have none of their own.
static auto &TemporaryWindows() {
    static std::unordered_map<std::uintptr_t, std::unique_ptr<CWnd>> windows;
    return windows;
}

void FreeTemporaryWindows() { TemporaryWindows().clear(); }

CWnd *CWnd::FromHandlePermanent(HWND window) {
    const auto node = FindNode(window);
    return node ? node->object : nullptr;
}

CWnd *CWnd::FromHandle(HWND window) {
    const auto node = FindNode(window);
    if (!node)
        return nullptr;
    if (node->object)
        return node->object;
    auto &temporary = TemporaryWindows()[window.value];
    if (!temporary) {
        temporary = std::make_unique<CWnd>();
        temporary->m_hWnd = window;
    }
    return temporary.get();
}

// handling

LRESULT CWnd::WindowProc(UINT message, WPARAM wParam, LPARAM lParam) {
    LRESULT result = 0;
    if (!OnWndMsg(message, wParam, lParam, &result))
        result = DefWindowProc(message, wParam, lParam);
    return result;
}

LRESULT CWnd::DefWindowProc(UINT message, WPARAM wParam, LPARAM lParam) {
    const auto node = FindNode(m_hWnd);
    return node ? node->behaviour->OnMessage(message, wParam, lParam) : 0;
}

LRESULT CWnd::Default() {
    const MSG &message = GetCurrentMessage();
    return DefWindowProc(message.message, message.wParam, message.lParam);
}

const CMessageEntry *CWnd::FindMessageEntry(UINT message) const {
    for (const CMessageMap *map = &GetMessageMap(); map; map = map->base)
        for (const CMessageEntry &entry : map->entries)
            if (entry.message == message)
                return &entry;
    return nullptr;
}

static HWND GetItemSender(const CWnd &parent, UINT message, LPARAM lParam) {
    switch (message) {
    case WM_DRAWITEM:
        if (const auto *item = reinterpret_cast<const DRAWITEMSTRUCT *>(lParam); item->CtlType != ODT_MENU)
            return item->hwndItem;
        return {};
    case WM_MEASUREITEM:
        if (const auto *item = reinterpret_cast<const MEASUREITEMSTRUCT *>(lParam); item->CtlType != ODT_MENU)
            if (const CWnd *control = parent.GetDlgItem(int(item->CtlID)))
                return control->m_hWnd;
        return {};
    case WM_COMPAREITEM:
        return reinterpret_cast<const COMPAREITEMSTRUCT *>(lParam)->hwndItem;
    case WM_DELETEITEM:
        return reinterpret_cast<const DELETEITEMSTRUCT *>(lParam)->hwndItem;
    case WM_CHARTOITEM:
    case WM_VKEYTOITEM:
    case WM_HSCROLL:
    case WM_VSCROLL:
    case WM_CTLCOLORSTATIC:
    case WM_CTLCOLOREDIT:
    case WM_CTLCOLORLISTBOX:
    case WM_CTLCOLORBTN:
    case WM_CTLCOLORSCROLLBAR:
        return HWND(lParam);
    }
    return {};
}

static BOOL ReflectTo(HWND sender, UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) {
    CWnd *control = CWnd::FromHandlePermanent(sender);
    return control && control->OnChildNotify(message, wParam, lParam, result);
}

BOOL CWnd::OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) {
    if (message == WM_COMMAND)
        return OnCommand(wParam, lParam) ? (*result = TRUE) : FALSE;
    if (message == WM_NOTIFY)
        return OnNotify(wParam, lParam, result);
    const HWND sender = GetItemSender(*this, message, lParam);
    if (sender && sender != m_hWnd && ReflectTo(sender, message, wParam, lParam, result))
        return TRUE;
    const CMessageEntry *entry = FindMessageEntry(message);
    if (!entry)
        return FALSE;
    *result = entry->handler(this, wParam, lParam);
    return TRUE;
}

namespace {

// A command whose menu item would be greyed does nothing from the keyboard either.
class CEnabledProbe : public CCmdUI {
public:
    explicit CEnabledProbe(UINT id) { m_nID = id; }
    void Enable(BOOL on) override { m_enabled = on; }
    BOOL m_enabled = TRUE;
};

} // namespace

BOOL CWnd::OnCommand(WPARAM wParam, LPARAM lParam) {
    const UINT id = LOWORD(wParam);
    const HWND sender(lParam);
    if (sender) {
        if (GetExchangingWindow() == m_hWnd)
            return TRUE;
        LRESULT result = 0;
        return ReflectTo(sender, WM_COMMAND, wParam, lParam, &result) ||
               OnCmdMsg(id, std::int16_t(HIWORD(wParam)), nullptr, nullptr);
    }
    CEnabledProbe probe(id);
    OnCmdMsg(id, CN_UPDATE_COMMAND_UI, &probe, nullptr);
    return !probe.m_enabled || OnCmdMsg(id, CN_COMMAND, nullptr, nullptr);
}

BOOL CWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT *result) {
    const NMHDR &header = *reinterpret_cast<const NMHDR *>(lParam);
    if (ReflectTo(header.hwndFrom, WM_NOTIFY, wParam, lParam, result))
        return TRUE;
    for (const CMessageMap *map = &GetMessageMap(); map; map = map->base)
        for (const CMessageEntry &entry : map->entries)
            if (entry.message == WM_NOTIFY && entry.code == header.code && entry.id <= header.idFrom &&
                entry.lastId >= header.idFrom)
                return BOOL(entry.handler(this, WPARAM(result), lParam));
    return FALSE;
}

BOOL CWnd::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) {
    const bool isCommand = message == WM_COMMAND, isNotify = message == WM_NOTIFY;
    const int code = isCommand  ? std::int16_t(HIWORD(wParam))
                     : isNotify ? reinterpret_cast<const NMHDR *>(lParam)->code
                                : 0;
    const std::pair<LPARAM, LRESULT *> inner(lParam, result);
    for (const CMessageMap *map = &GetMessageMap(); map; map = map->base)
        for (const CMessageEntry &entry : map->entries)
            if (entry.message == WM_REFLECT_BASE + message && entry.code == code)
                return BOOL(isNotify ? entry.handler(this, WPARAM(result), lParam)
                                     : entry.handler(this, wParam, LPARAM(&inner)));
    return FALSE;
}

BOOL CWnd::PreTranslateMessage(MSG *) { return FALSE; }

LRESULT CWnd::SendMessage(UINT message, WPARAM wParam, LPARAM lParam) const {
    return ::SendMessage(m_hWnd, message, wParam, lParam);
}

BOOL CWnd::PostMessage(UINT message, WPARAM wParam, LPARAM lParam) const {
    return ::PostMessage(m_hWnd, message, wParam, lParam);
}

static void SendToChildren(const CNode &node, UINT message, WPARAM wParam, LPARAM lParam, bool deep) {
    const auto children = node.children; // a handler may change them
    for (const auto &child : children) {
        ::SendMessage(child->handle, message, wParam, lParam);
        if (deep && !child->dead)
            SendToChildren(*child, message, wParam, lParam, true);
    }
}

void CWnd::SendMessageToDescendants(UINT message, WPARAM wParam, LPARAM lParam, BOOL deep) {
    if (const auto node = FindNode(m_hWnd))
        SendToChildren(*node, message, wParam, lParam, deep);
}

BOOL IsWindow(HWND window) { return FindNode(window) != nullptr; }

CString GetClassName(HWND window) {
    const auto node = FindNode(window);
    return node ? node->className : CString();
}
