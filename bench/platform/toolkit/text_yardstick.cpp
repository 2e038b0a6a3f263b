/*
 * Holds texts in the toolkit's own types and lays them out or draws them with its plain calls. Add
 * does the conversion and the font look-up once, so that LayOut and Draw can run again and again
 * over the same list without paying for either.
 */
#include "bench/platform/toolkit/text_yardstick.h"

#include "platform/data/base/code_page.h"
#include "platform/window/drawing/dc.h"

#include <QPainter>
#include <QTextLayout>

struct CToolkitTexts::CText {
    QString text;
    QFont font;
    int width;
    QPointF at;
};

// Defined here because the vector needs CText complete, which the header only declares.
CToolkitTexts::CToolkitTexts() = default;
CToolkitTexts::~CToolkitTexts() = default;

void CToolkitTexts::Add(const CString &text, const LOGFONT &font, int width, CPoint at) {
    // QTextLayout breaks at a line separator, not at '\n': "a\r\nb" becomes two lines.
    const QString lines = TextToUnicode(text).remove('\r').replace('\n', QChar::LineSeparator);
    m_texts.push_back({lines, CFontMetrics::Get(font)->GetQFont(), width, QPointF(at.x, at.y)});
}

void CToolkitTexts::LayOut() const {
    for (const CText &text : m_texts) {
        QTextLayout layout(text.text, text.font);
        layout.beginLayout();
        for (QTextLine line; (line = layout.createLine()).isValid();)
            line.setLineWidth(text.width);
        layout.endLayout();
    }
}

void CToolkitTexts::Draw(CDC &dc) const {
    QPainter &painter = *dc.GetPainter();
    for (const CText &text : m_texts) {
        painter.setFont(text.font);
        painter.drawText(text.at, text.text);
    }
}
