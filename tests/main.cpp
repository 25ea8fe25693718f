// Runs the tests of one folder without a display, in German, and away from the user's own files.
#include <QLocale>
#include <QStandardPaths>
#include <gmock/gmock.h>
#ifdef WITH_WIDGETS
#include <QApplication>
using Application = QApplication;
#else
#include <QGuiApplication>
using Application = QGuiApplication;
#endif

int main(int argc, char **argv)
{
    testing::InitGoogleMock(&argc, argv);
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QStandardPaths::setTestModeEnabled(true);
    QLocale::setDefault(QLocale(QLocale::German, QLocale::Germany));
    Application application(argc, argv);
    return RUN_ALL_TESTS();
}
