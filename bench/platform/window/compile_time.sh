#!/bin/sh
# How long a source with six dialogs compiles, of the time it takes with <QtWidgets>: at most 0.5.
# Compiled in turn, without ccache; the fastest of five counts.
set -eu
cd "$(dirname "$0")/../../.."
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT

{
    echo '#include "platform/window/controls/button.h"'
    echo '#include "platform/window/controls/combo_box.h"'
    echo '#include "platform/window/dialogs/data_exchange.h"'
    echo '#include "platform/window/dialogs/dialog.h"'
    echo '#include "platform/window/controls/edit.h"'
    echo '#include "platform/window/controls/list_box.h"'
    echo '#include "platform/window/core/message_map.h"'
    for number in 1 2 3 4 5 6; do
        cat <<END
class CDialog$number : public CDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CDialog$number() : CDialog($number) {}
    void DoDataExchange(CDataExchange *exchange) override { DDX_Text(exchange, 10, m_name); }
    void OnAdd() { m_list.AddString(m_name); }
    void OnSize(UINT, int, int) {}
    CString m_name;
    CListBox m_list;
};
const CMessageMap CDialog$number::messageMap{
    &CDialog::messageMap, {on::Command<&CDialog$number::OnAdd>(11), on::Size<&CDialog$number::OnSize>()}};
END
    done
} >"$folder/plain.cpp"
{ echo '#include <QtWidgets>'; cat "$folder/plain.cpp"; } >"$folder/widgets.cpp"

includes=$(pkg-config --cflags Qt6Widgets 2>/dev/null || echo "-I/usr/include/$(uname -m)-linux-gnu/qt6 -I/usr/include/$(uname -m)-linux-gnu/qt6/QtCore -I/usr/include/$(uname -m)-linux-gnu/qt6/QtGui -I/usr/include/$(uname -m)-linux-gnu/qt6/QtWidgets")
compile() { # milliseconds
    start=$(date +%s%N)
    c++ -std=c++20 -O2 -g -fPIC -I. $includes -c "$folder/$1.cpp" -o "$folder/out.o"
    echo $((($(date +%s%N) - start) / 1000000))
}
for round in 1 2 3 4 5; do
    echo "$(compile plain) $(compile widgets)"
done | awk 'NR == 1 || $1 < plain { plain = $1 }
            NR == 1 || $2 < widgets { widgets = $2 }
            END { printf "%d ms of %d ms, ratio %.2f\n", plain, widgets, plain / widgets }'
