// The ratios that count, for 100,000 dogs:
//   Backup      copying the file in blocks of 32,768 bytes and flushing it
//   TestBackup  opening it

#include "app/backup/backup_job.h"
#include "bench/app/program.h"
#include "bench/ratio.h"
#include "core/files/files.h"
#include "db/document/progress_archive.h"

namespace {

// Saves the 100,000 dogs once, before any timing, and keeps the file for as long as the benchmark
// runs. The member file is initialised before the constructor's body, so its name can already be
// used there.
struct CSavedHerd {
    CSavedHerd() {
        ShowHerd(100'000);
        SaveWithProgress(file.GetName(), file.GetName(), Document(), TRUE);
    }
    CTempFile file{"sdg"};
};

void Backup(benchmark::State &state) {
    CSavedHerd herd;
    CTempFile copy("bak");
    MeasureRatio(
        state, AtMost{2},
        [&] {
            CBackupJob job;
            // From the second turn on the target is sure to exist, and a question about
            // overwriting would hold up the measurement.
            job.m_warnBeforeOverwrite = FALSE;
            job.AddFile(herd.file.GetName(), copy.GetName());
            job.CopyFileWithPrompt(AfxGetMainWnd(), "Backup Database", 1501);
        },
        [&] {
            CFile from(herd.file.GetName(), CFile::modeRead), to(copy.GetName(), CFile::modeCreate | CFile::modeWrite);
            std::vector<BYTE> block(32768);
            // Read gives 0 at the end of the file. The last block may be shorter, so count is
            // written and not the size of the block.
            while (const UINT count = from.Read(block.data(), UINT(block.size())))
                to.Write(block.data(), count);
            to.SyncToDisk();
        });
}
BENCHMARK(Backup)->Iterations(10)->Unit(benchmark::kMillisecond);

void TestBackup(benchmark::State &state) {
    CSavedHerd herd;
    const CString &path = herd.file.GetName();
    MeasureRatio(
        state, AtMost{1.2},
        [&] {
            // A new document for each turn, so that the test load leaves the shown one alone.
            CMainDoc scratch;
            scratch.SetSmallMemoryLimits(TRUE);
            LoadWithProgress(path, path, scratch, "Testing %s");
        },
        [&] { Document().OnOpenDocument(path); });
}
BENCHMARK(TestBackup)->Iterations(5)->Unit(benchmark::kMillisecond);

} // namespace
