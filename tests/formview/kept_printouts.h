/*
 * Stands in for the print server and copies the document of each job over the one before, so a
 * test can read its text or render its first page.
 */
#pragma once

#include "formview/printing/printer_device.h"
#include "tests/driver/print_server.h"

#include <gtest/gtest.h>

#include <unistd.h>

// A printer whose last document can be looked at: A4, with a quarter of an inch out of reach at each edge.
class CKeptPrintouts : public CFakePrintServer {
public:
    CKeptPrintouts() {
        // Margins are in hundredths of a millimetre: 25.4 / 4 = 6.35 mm.
        m_papers = {{kPaperA4, {635, 635, 635, 635}}, {kPaperLetter, {635, 635, 635, 635}}};
        RefreshPrinters();
        PurgePrinterDevices();
    }
    ~CKeptPrintouts() override {
        PurgePrinterDevices();
        std::filesystem::remove(m_last);
    }

    CString Submit(const CJob &job) override {
        std::filesystem::copy_file(job.path.GetString(), m_last, std::filesystem::copy_options::overwrite_existing);
        return CFakePrintServer::Submit(job);
    }
    std::string ReadText() const { return ReadPdfText(m_last); }
    CBitmap RenderFirstPage(int dotsPerInch) const {
        const std::string picture = m_last.string() + "_page";
        // pdftoppm adds ".png" to the name itself, hence the bare name here.
        ReadCommandOutput("pdftoppm -png -singlefile -r " + std::to_string(dotsPerInch) + " " + m_last.string() + " " +
                          picture);
        const CBitmap page = ReadPicture(picture + ".png");
        std::filesystem::remove(picture + ".png");
        return page;
    }

    // The process id keeps test processes that run side by side from overwriting each other's
    // document.
    const std::filesystem::path m_last = testing::TempDir() + "printout" + std::to_string(getpid()) + ".pdf";
};
