/*
 * Runs CKeldoApp between ArmFatalErrorReport and ExpectEnd, unless ShowFatalErrorReport takes the
 * start for itself.
 */
#include "app/fatal_error.h"
#include "app/keldo_app.h"

int main(int argc, char **argv) {
    StartWindowLayer(argc, argv);
    if (ShowFatalErrorReport(argc, argv))
        return 0;
    ArmFatalErrorReport();
    const int result = CKeldoApp().Start(argc, argv);
    ExpectEnd();
    return result;
}
