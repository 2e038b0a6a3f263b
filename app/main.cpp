#include "app/keldo_app.h"

int main(int argc, char **argv) {
    StartWindowLayer(argc, argv);
    return CKeldoApp().Start(argc, argv);
}
