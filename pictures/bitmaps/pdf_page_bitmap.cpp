/*
 * Renders one page of a PDF file by running a separate utility and keeps the result on disk beside
 * the file. A request first tries the kept pair of files, then the failures remembered in memory,
 * and starts the utility only when neither answers. The utility writes a temporary BMP, which is
 * loaded with the colour and lighten factor of the request, stored for next time and left in
 * m_bitmap. Errors travel as texts, and an empty one means success.
 */
#include "pictures/bitmaps/pdf_page_bitmap.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "pictures/bitmaps/dib.h"
#include "platform/data/base/code_page.h"
#include "platform/data/files/file.h"
#include "platform/data/system/child_process.h"
#include "platform/data/system/system.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/desktop/on_screen.h"
#include "ui/framework/messages/progress_wnd.h"
#include "ui/framework/windows/window_functions.h"

#include <map>

namespace {

constexpr int kMostMilliseconds = 20'000, kMillisecondsUnseen = 500, kMillisecondsBetweenSigns = 250;
constexpr int kTooLargeResult = 2, kNotWrittenResult = 3;
constexpr const char *kFailed = "PDF page conversion failed - ";
constexpr const char *kUtilityMissing =
    "Cannot locate the 'tolvex' utility - either this is not installed on your computer, or its location on your hard "
    "disk is not properly set.\n\n"
    "It is installed together with ~AppName~: installing ~AppName~ again brings it back.\n\n"
    "Once you have installed 'tolvex' on your computer you need to tell ~AppName~ where you have installed it. To do "
    "this, select Preferences from the Configure menu and click on the Misc(2) tab.";

struct CCacheNames {
    CString bitmap, signature, line;
};

// Nothing when pages are not kept.
std::optional<CCacheNames> MakePdfPageCacheNames(const CString &path, const CPictureOptions &options) {
    std::int64_t size = 0, time = 0;
    CString folder, name, stem, key;
    if (!g_bPdfCaching || !GetFileSizeIfRegular(path, size) || !GetFileWriteTime(path, time) ||
        !SplitFolderAndName(path, &folder, &name) || !SplitNameAndExtension(name, &stem, nullptr))
        return std::nullopt;
    const CSize resolution = options.resolution;
    // Adding 1 and cutting off at 0 keeps a minus sign out of the name: depth 24 becomes 25, page
    // 0 becomes 1, and -1 becomes 0.
    key.Format("_page_cache_%s_%d_%d_%d_%d", stem.GetString(), resolution.cx, resolution.cy,
               std::max(options.colourDepth + 1, 0), std::max(options.page + 1, 0));
    CCacheNames names{CombinePath(folder, key + ".bmp"), CombinePath(folder, key + ".sig"), {}};
    // The name lacks the colour, lighten factor and flags, so requests that differ only in these
    // take turns with the same two files, and this line tells whose page is there. A lighten
    // factor of 0.5 is written as 500. Size and time make a changed PDF file miss.
    names.line.Format("%s,%d,%d,%d,%s,%d,%08x,%d,%s,%lld,%s", path.GetString(), resolution.cx, resolution.cy,
                      options.colourDepth, TriStateName(options.colourFlag).GetString(), options.page, options.colour,
                      int(options.lightenFactor * 1000), TriStateName(options.maskFlag).GetString(),
                      static_cast<long long>(size), FileTimeText(time).GetString());
    return names;
}

// Any failure ends in a bitmap that RenderPdfPage finds not created, and so counts as a page that
// isn't kept. No colour or lighten factor is passed, since the stored page already has them.
CBitmap LoadCachedPdfPage(const CCacheNames &names) {
    CStringArray lines;
    CString error;
    CDib page;
    if (IsPlainFile(names.signature) && ReadTextFileLines(lines, names.signature, kAnyFile, TRUE, &error) &&
        lines.GetSize() > 0 && lines[0] == names.line)
        page.LoadFile(names.bitmap, {.page = -1});
    return page.GetBitmap();
}

void RemoveCachedPdfPage(const CCacheNames &names) {
    // The signature goes first: a bitmap without one is never loaded.
    for (const CString &path : {names.signature, names.bitmap})
        std::remove(PathToDisk(path).c_str());
}

// Both are complete before they get their names, and whoever can't read the file can't read its page.
void StoreCachedPdfPage(const CDib &page, const CString &path, const CCacheNames &names) {
    // An old signature left beside a new bitmap would vouch for the wrong page, so the old pair
    // goes before anything is renamed.
    RemoveCachedPdfPage(names);
    try {
        const CNewFile bitmap(names.bitmap + ".new", path), signature(names.signature + ".new", path);
        if (!page.SaveAs(bitmap.GetFilePath(), kBitmapFile) ||
            !WriteTextFileLines({names.line}, signature.GetFilePath(), kAnyFile))
            return;
        // The signature gets its name last, since its presence makes the bitmap count.
        CFile::Rename(bitmap.GetFilePath(), names.bitmap);
        CFile::Rename(signature.GetFilePath(), names.signature);
    } catch (const CFileException &) {
        RemoveCachedPdfPage(names);
    }
}

// A page is mostly wanted in the middle of a paint, so no message may be handled meanwhile.
std::optional<int> WaitForUtility(CChildProcess &process, const CString &path) {
    const std::int64_t start = System().now();
    std::optional<int> result = process.Wait(kMillisecondsUnseen);
    CString name;
    SplitFolderAndName(path, nullptr, &name);
    CProgressWnd window;
    if (!result)
        window.Create(nullptr, 0, {}, "Reading '" + name + "'...", CProgressWnd::kStatusLine);
    // The time counts from before the first wait, so the first text says 0 of at most 20 seconds,
    // and the last wait can overrun the limit by up to 250 milliseconds. No result after that
    // means the time ran out.
    for (std::int64_t waited; !result && (waited = System().now() - start) < kMostMilliseconds;) {
        window.SetStatusText("%d of at most %d seconds", int(waited / 1000), kMostMilliseconds / 1000);
        PutOnScreen(window);
        result = process.Wait(kMillisecondsBetweenSigns);
    }
    return result;
}

// Why a page can't be drawn at a resolution. It is not tried again, for each record shown, until its file changes.
CString &RecallFailure(const CString &path, const CPictureOptions &options) {
    // A missing key yields a new empty text, which means no failure is known. The map keeps
    // references valid while it grows, so callers may both read and assign through the result.
    static std::map<CString, CString> failures;
    std::int64_t size = 0, time = 0;
    GetFileSizeIfRegular(path, size);
    GetFileWriteTime(path, time);
    CString key;
    key.Format("%s,%d,%d,%d,%lld,%lld", path.GetString(), options.page, options.resolution.cx, options.resolution.cy,
               static_cast<long long>(size), static_cast<long long>(time));
    return failures[key];
}

// Returns what has failed.
CString RunUtility(const CString &path, const CString &output, const CPictureOptions &options) {
    const CString utility = ResolveInProgramFolder(g_strPdfUtilityPath);
    if (!IsPlainFile(utility))
        return ExpandTerms(kUtilityMissing);
    CChildProcess process;
    // A missing utility or a failed start is not remembered, so the next request tries again.
    // Pages count from 0 here and from 1 for the utility.
    if (!process.Start(utility,
                       {"-p" + path, "-o" + output, "-x" + FormatIntText(options.resolution.cx),
                        "-y" + FormatIntText(options.resolution.cy), "-b" + FormatIntText(options.colourDepth),
                        "-a" + FormatIntText(options.colourFlag), "-n" + FormatIntText(options.page + 1)},
                       GetFolderOfPath(utility)))
        return "Failed to create process: " + FormatLastError();
    const std::optional<int> result = WaitForUtility(process, path);
    if (result == 0 && IsPlainFile(output))
        return {};
    if (result == kTooLargeResult)
        return RecallFailure(path, options) = CPdfPageBitmap::kTooLarge;
    if (result == kNotWrittenResult) // the disk may have room next time
        return kFailed + FileErrorText(kWriteFile, output, kBitmapFile);
    // The test is whether there is an exit code at all, not whether it is nonzero: none means the
    // time ran out. An exit code of 0 without an output file also ends here.
    return RecallFailure(path, options) = result ? kFailed + FileErrorText(kAccessFile, output, kBitmapFile)
                                                 : CString("Timed out whilst waiting for PDF page conversion");
}

} // namespace

CString CPdfPageBitmap::RenderPdfPage(const CString &name, const CPictureOptions &options) {
    m_bitmap.DeleteObject();
    if (name.IsEmpty())
        return "PDF filename missing";
    const CString path = ResolveInProgramFolder(name);
    if (FileKindFromName(path) != kPdfFile)
        return "PDF extension expected";
    if (!IsPlainFile(path))
        return FileErrorText(kAccessFile, path, kPdfFile);

    // Size and time are taken before rendering. If the PDF file changes meanwhile, the stored line
    // no longer fits and the page is rendered anew next time.
    const std::optional<CCacheNames> names = MakePdfPageCacheNames(path, options);
    if (names)
        m_bitmap = LoadCachedPdfPage(*names);
    if (m_bitmap.IsCreated())
        return {};
    if (const CString &failure = RecallFailure(path, options); !failure.IsEmpty())
        return failure;

    const CWaitCursor wait;
    CTempFile output("bmp");
    if (CString error = RunUtility(path, output.GetName(), options); !error.IsEmpty())
        return error;
    CDib page;
    // The utility is not told the colour or the lighten factor; they are applied here, before the
    // page is stored.
    if (!page.LoadFile(output.GetName(),
                       {.page = -1, .colour = options.colour, .lightenFactor = options.lightenFactor}))
        return CString(kFailed) + "invalid bitmap file";
    if (names)
        StoreCachedPdfPage(page, path, *names);
    m_bitmap = page.GetBitmap();
    return {};
}
