// Runs the tests of one folder without a display, in German, and away from the user's own files.
#include <QLocale>
#include <QTemporaryDir>
#include <gmock/gmock.h>
#ifdef WITH_WIDGETS
#include "support/drive.h"
#include "ui/filechoice.h"
using Application = QApplication;

// Each test begins with a user who expects neither windows nor questions for files.
class ExpectsNothing : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo &) override
    {
        cWindowModal::whenShown = refuseWindow;
        chooseFile = [](const FileQuestion &question) {
            ADD_FAILURE() << "Nobody expected to choose a file: " << question.title.toStdString();
            return QString();
        };
        chooseFiles = [](const FileQuestion &question) {
            const QString file = chooseFile(question);
            return file.isEmpty() ? QStringList() : QStringList(file);
        };
    }
};
#else
#include <QGuiApplication>
using Application = QGuiApplication;
#endif

int main(int argc, char **argv)
{
    testing::InitGoogleMock(&argc, argv);
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("TZ", "Europe/Zurich");
    const QTemporaryDir home; // of this run alone: several may run at once
    qputenv("HOME", home.path().toUtf8());
    for (const char *variable : {"XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME", "XDG_RUNTIME_DIR"})
        qunsetenv(variable);
    QLocale::setDefault(QLocale(QLocale::German, QLocale::Germany));
    Application application(argc, argv);
#ifdef WITH_WIDGETS
    testing::UnitTest::GetInstance()->listeners().Append(new ExpectsNothing);
#endif
    return RUN_ALL_TESTS();
}
