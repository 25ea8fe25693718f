#include "ui/debugruntimeinfo.h"

#include "core/liveobject.h"
#include "core/numbers.h"
#include "core/runtimeinfo.h"

DebugRuntimeInfo::DebugRuntimeInfo() : cWindowPalette(u"Runtime-Info"_s)
{
    const auto writes = [](bPushButton &button, int number) {
        button.setToolTip(u"Schreibt alle Objekte in die Datei "_s +
                          mDebugFunctions::RuntimeInfoFile(number));
        button.NewAction = [number] { mDebugFunctions::WriteRuntimeInfo(number); };
    };
    writes(PushButton1, 1);
    writes(PushButton2, 2);
    setLayout(column({STCount, STMem, row({stretch(), PushButton1, PushButton2})}));
    STMem.setMinimumWidth(193);
    layout()->setSizeConstraint(QLayout::SetFixedSize);
    Timer1.start(1000, this);
}

void DebugRuntimeInfo::Update()
{
    STCount.setText(u"Object-Count: "_s + formatNumber(double(liveObjectCount()), u"#"));
    STMem.setText(u"Object-Memory: "_s +
                  formatNumber(double(mDebugFunctions::MemoryUsed()) / 1024, u"#,###,###.000") + u" KB"_s);
}
