// The preview of the frame editor keeps up with typing. What each is measured against:
//   TypeInFrameEditor  drawing that frame once into a bitmap

#include "bench/platform/toolkit/start.h"
#include "bench/ratio.h"
#include "forms/frames/frame_style_editor.h"
#include "forms/frames/standard_frame_styles.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/dialogs/my_dialog.h"

namespace {

constexpr int kBorderPage = 415, kLineSize = 39505;

struct CFrameDlg : CMyDialog {
    void DoDataExchange(CDataExchange *exchange) override { editor.DoDataExchange(exchange, style); }
    CFrameStyleEditor editor;
    CFrameStyle style;
};

void TypeInFrameEditor(benchmark::State &state) {
    StartWithoutDisplay();
    CDialogSource source = *FindDialogSource(kBorderPage);
    source.style = (source.style & ~WS_CHILD) | WS_POPUP;
    CFrameDlg dialog;
    dialog.style = GetStandardFrameStyle(int(state.range()));
    dialog.style.m_padX = Inches(0.011); // so that it is a customised one
    dialog.CreateIndirect(source);
    dialog.ShowWindow(SW_SHOW);
    dialog.UpdateWindow();

    const CFrameStyleEditor::CPreview preview = dialog.editor.GetPreview();
    CBitmap bitmap;
    bitmap.CreateBitmap(preview.rect.right, preview.rect.bottom);
    CDC dc;
    dc.SelectObject(&bitmap);
    bool isThicker = false;
    MeasureRatio(
        state, AtMost{3},
        [&] {
            dialog.SetDlgItemText(kLineSize, (isThicker = !isThicker) ? "0.035" : "0.03");
            dialog.UpdateWindow();
        },
        [&] {
            dc.FillRect(preview.rect, &kWhiteBrush);
            dialog.style.Draw(&dc, preview.rect, preview.rect, preview.resolution);
        });
    dialog.DestroyWindow();
}
BENCHMARK(TypeInFrameEditor)->Arg(14)->Arg(20)->Unit(benchmark::kMicrosecond); // leaves; red paws

} // namespace
