#include "forms/preview.h"

#include "core/settings.h"
#include "print/picturecache.h"
#include "ui/screens.h"
#include "ui/style.h"

#include <QTimer>

cQJDruckVorschau::cQJDruckVorschau(const FormJob &job, const QString &multiJobTitel)
    : cWindowModal(u"Vorschau"_s),
      m_job(job)
{
    PBAbrechen.setCancel(true);
    PBAbrechen.NewAction = [this] { close(); };
    SeitenAnsicht.NewErrors = [this](const ErrorList &errors) { showErrors(m_job.form, errors); };
    SeitenAnsicht.SyncAll = [this] {
        setWindowTitle(SeitenAnsicht.title());
        for (const Tool &tool : m_tools)
            tool.item->setEnabled(tool.isPossible());
    };
    addPageTools();
    addOutputs(multiJobTitel);
    setLayout(column({TBVorschauBar, fill(SeitenAnsicht)}));
    fillScreen();
    SeitenAnsicht.CVSGrafik.setFocus();
}

cQJDruckVorschau::~cQJDruckVorschau()
{
    ResetPictureCache();
}

// As wide as a page needs that is read.
void cQJDruckVorschau::fillScreen()
{
    const QWidget *const before = QApplication::activeWindow();
    const auto screens = cScreen::GetList();
    const QRect free = GetParentScreen(screens, before ? before->geometry() : QRect()).available;
    const double share = free.width() > 2000 ? .5 : free.width() > 1300 ? .66 : .75;
    const int width = qMax(int(free.width() * share), 700);
    FitWindowIntoRealScreens({free.left() + (free.width() - width) / 2, free.top(), width, free.height()});
}

void cQJDruckVorschau::addTool(const QString &caption, const QString &iconName,
                               std::function<bool()> isPossible, std::function<void()> action)
{
    QAction &item = TBVorschauBar.addItem(caption, caption, icon(iconName));
    connect(&item, &QAction::triggered, this, action);
    m_tools.push_back({&item, std::move(isPossible)});
}

void cQJDruckVorschau::addPageTools()
{
    const cQJSeitenAnsicht &shown = SeitenAnsicht;
    TBVorschauBar.addGap();
    addTool(
        u"Vorherige Seite"_s, u"go-up"_s, [&shown] { return shown.hasSeite(shown.aktSeitenIdx - 1); },
        [this] { SeitenAnsicht.ZeigeSeite(SeitenAnsicht.aktSeitenIdx - 1); });
    addTool(
        u"Nächste Seite"_s, u"go-down"_s, [&shown] { return shown.hasSeite(shown.aktSeitenIdx + 1); },
        [this] { SeitenAnsicht.ZeigeSeite(SeitenAnsicht.aktSeitenIdx + 1); });
    TBVorschauBar.addGap();
    addTool(
        u"Vorheriges Dokument"_s, u"go-previous"_s,
        [&shown] { return shown.hasDokument(shown.aktDokumentIdx - 1); },
        [this] { SeitenAnsicht.ZeigeDokument(SeitenAnsicht.aktDokumentIdx - 1); });
    addTool(
        u"Nächstes Dokument"_s, u"go-next"_s,
        [&shown] { return shown.hasDokument(shown.aktDokumentIdx + 1); },
        [this] { SeitenAnsicht.ZeigeDokument(SeitenAnsicht.aktDokumentIdx + 1); });
    TBVorschauBar.addGap();
}

void cQJDruckVorschau::addOutputs(const QString &multiJobTitel)
{
    const auto isComplete = [this] { return SeitenAnsicht.isComplete; };
    addTool(u"PDF"_s, u"document-export"_s, isComplete, [this, multiJobTitel] {
        const Done saved = savePdf(SeitenAnsicht.documents, multiJobTitel);
        SeitenAnsicht.ShowProtokoll();
        finish(saved, Settings::PDFVorschauSchliessen());
    });
    if (SendMails)
        addTool(u"E-Mail"_s, u"mail-send"_s, isComplete, [this] {
            FormJob job = m_job;
            job.medium = FormJob::Mail;
            finish(runFor(mailDocuments, job));
        });
    addTool(u"Drucken"_s, u"document-print"_s, isComplete,
            [this] { finish(sendToPrinter(SeitenAnsicht.documents)); });
    m_tools.back().item->setShortcut(u"Ctrl+P"_s);
    TBVorschauBar.addGap();
}

void cQJDruckVorschau::finish(Done done, bool closes)
{
    status = std::max(status, done);
    if (done != Done::Nothing && closes)
        close();
}

void cQJDruckVorschau::opened()
{
    QTimer::singleShot(0, this, [this] {
        SeitenAnsicht.StartVorschau(m_job);
        if (SeitenAnsicht.documents.empty())
            close();
    });
}
