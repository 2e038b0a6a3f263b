/*
 * Wraps a QLineEdit or a QPlainTextEdit, whichever Make picks, behind one set of calls. The base
 * constructor marks the widget with the handle of its window and puts a filter before it, which
 * diverts committed input method text to the message queue and softens the loss of focus. Changes
 * of the text come back through Qt's signals and only raise a flag, which the owner collects with
 * TakeEdited. The widget may be gone before its wrapper or be deleted after it, so the base holds
 * it through a QPointer.
 */
#include "platform/window/controls/hosted_text.h"

#include "platform/window/core/message_queue.h"

#include <QApplication>
#include <QInputMethodEvent>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QScrollBar>
#include <QTextBlock>

namespace {

class CTextFilter : public QObject {
public:
    bool eventFilter(QObject *object, QEvent *event) override {
        // Pass sends its event to the same widget, so it arrives here again; without this test a
        // replaced FocusOut would be replaced without end.
        if (m_passing)
            return false;
        if (event->type() == QEvent::InputMethod)
            return TakeComposed(object, static_cast<QInputMethodEvent &>(*event));
        if (event->type() == QEvent::FocusOut) { // for any other reason the selection would be lost
            QFocusEvent kept(QEvent::FocusOut, Qt::ActiveWindowFocusReason);
            Pass(object, kept);
            // The original event stops here, as the widget has already had the replacement.
            return true;
        }
        return false;
    }

private:
    // What is composed goes the way of typed letters; the widget only shows what is still being composed.
    bool TakeComposed(QObject *object, const QInputMethodEvent &event) {
        if (event.commitString().isEmpty())
            return false;
        QueueComposedText(event.commitString());
        // Carries no commit string, so the widget updates its preedit text without inserting the
        // queued letters itself.
        QInputMethodEvent rest(event.preeditString(), event.attributes());
        Pass(object, rest);
        return true;
    }

    void Pass(QObject *object, QEvent &event) {
        m_passing = true;
        QApplication::sendEvent(object, &event);
        m_passing = false;
    }

    bool m_passing = false;
};

class CHostedLine : public CHostedText {
public:
    CHostedLine(QWidget *parent, const COptions &options) : CHostedText(new QLineEdit(parent), options.window) {
        QLineEdit &line = Line();
        line.setFrame(false);
        // QLineEdit would otherwise cut the text at 32767 letters.
        line.setMaxLength(std::numeric_limits<int>::max());
        line.setAlignment(options.alignment | Qt::AlignVCenter);
        if (options.password)
            line.setEchoMode(QLineEdit::Password);
        // textChanged also fires when SetText changes the text, so TakeEdited reports changes made
        // by the program as well as by the user.
        QObject::connect(&line, &QLineEdit::textChanged, &m_listener, [this] { OnEdited(); });
    }

    QString GetText() const override { return Line().text(); }
    void SetText(const QString &text) override {
        Line().setText(text);
        // setText leaves the caret at the end.
        Line().setCursorPosition(0);
    }
    CTextSelection GetSelection() const override {
        const QLineEdit &line = Line();
        if (!line.hasSelectedText())
            return {line.cursorPosition(), line.cursorPosition()};
        // QLineEdit reports the ends in ascending order, so the anchor is whichever end the caret
        // is not at: letters 2 to 5 with the caret at 2 give anchor 5, caret 2.
        const int start = line.selectionStart(), end = line.selectionEnd();
        return line.cursorPosition() == start ? CTextSelection{end, start} : CTextSelection{start, end};
    }
    // A negative length selects backwards: anchor 5 and caret 2 become setSelection(5, -3), which
    // leaves the caret at 2. Equal ends drop the selection and just move the caret.
    void Select(CTextSelection selection) override {
        if (selection.anchor == selection.caret)
            Line().setCursorPosition(selection.caret);
        else
            Line().setSelection(selection.anchor, selection.caret - selection.anchor);
    }
    void Insert(const QString &text) override { Line().insert(text); }
    int GetPlaceAt(QPoint point) const override { return Line().cursorPositionAt(point); }
    QRect GetLetterRect(int place) const override { // only the caret's place can be asked for
        const QFontMetrics metrics(Line().font());
        // Measures the displayed text, so that a password is measured by its marks and not by its
        // letters.
        const auto getWidth = [&](int end) { return metrics.horizontalAdvance(Line().displayText().left(end)); };
        QRect rect = Line().inputMethodQuery(Qt::ImCursorRectangle).toRect();
        // Shifts the caret's rectangle by the difference of two text widths. With letters 7 pixels
        // wide, the caret at 5 and place 2, that is 14 - 35 = -21. Past the last letter the width
        // comes out as 0.
        rect.translate(getWidth(place) - getWidth(Line().cursorPosition()), 0);
        rect.setWidth(getWidth(place + 1) - getWidth(place));
        return rect;
    }
    void SetReadOnly(bool readOnly) override { Line().setReadOnly(readOnly); }
    void Undo() override { Line().undo(); }
    void Redo() override { Line().redo(); }
    bool CanUndo() const override { return Line().isUndoAvailable(); }
    void ShowCaret() override {} // it always shows

private:
    // The widget must still exist: the reference is taken without a test for null.
    QLineEdit &Line() const { return static_cast<QLineEdit &>(*GetWidget()); }
};

class CHostedLines : public CHostedText {
public:
    CHostedLines(QWidget *parent, const COptions &options) : CHostedText(new QPlainTextEdit(parent), options.window) {
        QPlainTextEdit &lines = Lines();
        lines.setFrameShape(QFrame::NoFrame);
        lines.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff); // the window has its own
        lines.setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        lines.setLineWrapMode(options.wrap ? QPlainTextEdit::WidgetWidth : QPlainTextEdit::NoWrap);
        lines.document()->setDocumentMargin(2);
        QTextOption option = lines.document()->defaultTextOption();
        option.setAlignment(options.alignment);
        lines.document()->setDefaultTextOption(option);
        QObject::connect(&lines, &QPlainTextEdit::textChanged, &m_listener, [this] { OnEdited(); });
        // The range moves when a new layout changes the number of lines or the page. The callback
        // is looked up at each signal, so the owner can set it after construction.
        QObject::connect(lines.verticalScrollBar(), &QScrollBar::rangeChanged, &m_listener,
                         [this] { m_onLinesCounted(); });
    }

    // In a scroll area the viewport receives the mouse events, not the widget itself.
    QWidget *GetMouseWidget() const override { return GetWidget() ? Lines().viewport() : nullptr; }
    // Raw text keeps non-breaking spaces, which toPlainText would turn into ordinary ones.
    // Paragraphs are parted by U+2029, which ReadEditText turns into line breaks.
    QString GetText() const override { return Lines().document()->toRawText(); }
    void SetText(const QString &text) override { Lines().setPlainText(text); }
    CTextSelection GetSelection() const override {
        const QTextCursor cursor = Lines().textCursor();
        return {cursor.anchor(), cursor.position()};
    }
    void Select(CTextSelection selection) override {
        QTextCursor cursor = Lines().textCursor();
        // The first call collapses the cursor onto the anchor and the second stretches it to the
        // caret; in the other order the anchor would be wrong.
        cursor.setPosition(selection.anchor);
        cursor.setPosition(selection.caret, QTextCursor::KeepAnchor);
        Lines().setTextCursor(cursor);
    }
    void Insert(const QString &text) override {
        Lines().insertPlainText(text);
        Lines().ensureCursorVisible();
    }
    int GetPlaceAt(QPoint point) const override { return Lines().cursorForPosition(point).position(); }
    QRect GetLetterRect(int place) const override {
        QTextCursor letter(Lines().document());
        // The place after the last letter is the highest that the cursor accepts.
        letter.setPosition(std::clamp(place, 0, int(GetText().size())));
        QRect rect = Lines().cursorRect(letter);
        letter.movePosition(QTextCursor::NextCharacter);
        // At the end of a line the next place lies further left, on the line below, and at the end
        // of the text the cursor cannot move; both give a width of 1.
        rect.setWidth(std::max(1, Lines().cursorRect(letter).left() - rect.left()));
        return rect;
    }
    void SetReadOnly(bool readOnly) override { Lines().setReadOnly(readOnly); }
    void Undo() override { Lines().undo(); }
    void Redo() override { Lines().redo(); }
    bool CanUndo() const override { return Lines().document()->isUndoAvailable(); }
    void ShowCaret() override { Lines().ensureCursorVisible(); }
    CScrollState GetScrollState() const override {
        const QScrollBar &bar = *Lines().verticalScrollBar();
        // This bar counts lines, and its maximum is the last top line: a maximum of 30 with a page
        // of 10 makes 40 lines.
        return {bar.maximum() + bar.pageStep(), bar.pageStep(), bar.value()};
    }
    void ScrollTo(int line) override { Lines().verticalScrollBar()->setValue(line); }

private:
    QPlainTextEdit &Lines() const { return static_cast<QPlainTextEdit &>(*GetWidget()); }
};

} // namespace

std::unique_ptr<CHostedText> CHostedText::Make(QWidget *parent, const COptions &options) {
    if (options.multiLine)
        return std::make_unique<CHostedLines>(parent, options);
    return std::make_unique<CHostedLine>(parent, options);
}

static constexpr char kHostProperty[] = "host";

// A property that was never set converts to 0, hence to a null handle.
HWND FindTextHost(const QObject &widget) { return HWND(widget.property(kHostProperty).toULongLong()); }

CHostedText::CHostedText(QWidget *widget, HWND window) : m_widget(widget), m_filter(new CTextFilter) {
    widget->setProperty(kHostProperty, qulonglong(window.value)); // before it has anything to tell a screen reader
    widget->setFocusPolicy(Qt::NoFocus);                          // the focus is given by the window layer alone
    widget->setAcceptDrops(false);
    widget->setContextMenuPolicy(Qt::NoContextMenu);
    // The filter dies with this object, and Qt then drops it from a widget that lives on until its
    // deferred deletion.
    widget->installEventFilter(m_filter.get());
}

CHostedText::~CHostedText() {
    // Qt has already deleted the widget, for instance along with its parent.
    if (!m_widget)
        return;
    // Deletion waits for the event loop, so hiding takes the widget off the screen at once.
    m_widget->hide();
    m_widget->deleteLater(); // one of its events may be on the stack
}
