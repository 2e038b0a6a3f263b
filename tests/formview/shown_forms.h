/*
 * Prepares what a test needs to show forms. Kinds, forms and wizards are registered by a base
 * class that is built before the kennel, while the device cache and the folder are cleaned up
 * around each test. MakeForm turns a short list of boxes into the text of a form, which is how a
 * test hands a form to a window.
 */
#pragma once

#include "db/printing/printer_paper_config_list.h"
#include "forms/form/form.h"
#include "forms/kinds/static_text_box.h"
#include "formview/printing/printer_device.h"
#include "formview/wizards/form_wizards.h"
#include "pedigree/pedigree_forms.h"
#include "tests/driver/print_server.h"
#include "tests/records/kennel.h"

#include <filesystem>

struct CWithPedigreeForms {
    CWithPedigreeForms() {
        // A static local is initialised once per process, so later tests don't register again. The
        // comma operator runs the three calls in this order.
        [[maybe_unused]] static const bool isDone =
            (DefineKinds(), RegisterPedigreeForms(), RegisterFormWizards(), true);
    }
};

// A kennel of three dogs with all built-in forms, one printer with A4 that prints nowhere, and an empty folder.
class CShownFormsTest : private CWithPedigreeForms, public CKennelTest {
protected:
    static constexpr const char *kPortraitForm = "Pedigree - 4 G Portrait With Notes";
    static constexpr const char *kPlainForm = "Pedigree - 5 G Copperplate - Standard";

    CShownFormsTest() {
        // Devices left by an earlier test must not be reused. m_server already exists at this
        // point.
        PurgePrinterDevices();
        std::filesystem::create_directory(m_folder);
    }
    ~CShownFormsTest() override {
        PurgePrinterDevices();
        std::filesystem::remove_all(m_folder);
    }

    struct CTextBox {
        const char *name;
        double left, top, width, height; // in percent of the page; a box that is too low grows
        CString text = "<Name>";
    };
    // Builds a real form and returns its text, so the form is read back like a stored one. {"A",
    // 0, 0, 60, 40} covers the left 60 percent and the upper 40 percent of the page.
    static CString MakeForm(const std::vector<CTextBox> &boxes) {
        CForm form;
        form.m_pageDecoration.m_printerPaperName = CPrinterPaperConfigList::kDefaultLandscape;
        for (const CTextBox &wanted : boxes) {
            auto box = std::make_unique<CStaticTextBox>();
            CBoxSettings &settings = box->GetSettings();
            settings.m_name = wanted.name;
            settings.m_horizontalPosition.m_offset = CBoxMeasure::OfPage(wanted.left);
            settings.m_verticalPosition.m_offset = CBoxMeasure::OfPage(wanted.top);
            settings.m_width = CBoxMeasure::OfPage(wanted.width);
            settings.m_height = CBoxMeasure::OfPage(wanted.height);
            settings.m_allowPageSpanning = settings.m_stretchHeight = CSwitch{TRUE};
            box->GetContents().m_text = wanted.text;
            // The form owns the box from here on; don't use settings after this line.
            form.AddBox(std::move(box));
        }
        return form.GetText();
    }

    CFakePrintServer m_server;
    const std::filesystem::path m_folder = testing::TempDir() + "shown_forms";
    // Parents come first, because the initialiser of m_rex needs their numbers.
    const int m_sire = AddDog({.name = "Sire", .isMale = TRUE}), m_dam = AddDog({.name = "Dam", .isMale = FALSE});
    const int m_rex = AddDog({.name = "Rex", .father = m_sire, .mother = m_dam});
};
