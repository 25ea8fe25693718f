#include "forms/pageview.h"

#include "forms/formoutput.h"
#include "ui/protokoll.h"

cQJSeitenAnsicht::cQJSeitenAnsicht(const Item &atEnd)
{
    bindSwitch(CBRasterEin, u"VORSCHAU_RASTEREIN"_s, u"Blendet Raster in Dokument ein"_s,
               &cQJSeitenAnsicht::setMarks);
    bindSwitch(CBLayoutEin, u"VORSCHAU_LAYOUTEIN"_s, u"Zeigt Layoutbegrenzungen an"_s,
               &cQJSeitenAnsicht::setMarks);
    bindSwitch(CBEmailAusgabe, u"VORSCHAU_EMAILAUSGABE"_s, u"Setzt EMail - Kennzeichen für PDF-Ausgabe"_s,
               &cQJSeitenAnsicht::CreateVorschau);
    BBPapierformat.NewAction = [this] { choosePaper(); };
    SeitenVorschau.AktiviereItem = [this](int page) { ZeigeSeite(page); };
    for (QWidget *const button : {&CVSGrafik.BBScale, &BBPapierformat})
        button->setFocusPolicy(Qt::TabFocus); // after a click the keys still turn pages
    CVSGrafik.NewKeyDown = [this](const Key &key) { return keyDown(key); };
    CVSGrafik.NewMouseMove = [this](const Mouse &mouse) { showPlace(mouse.place); };
    CVSGrafik.NewMouseExit = [this] { STInfo.setText({}); };
    setLayout(column({fill(row({fill(CVSGrafik), SeitenVorschau})),
                      row({CVSGrafik.BBScale, BBPapierformat, CBRasterEin, CBLayoutEin, CBEmailAusgabe,
                           fill(STInfo), atEnd})}));
}

void cQJSeitenAnsicht::bindSwitch(bCheckBox &box, const QString &setting, const QString &help,
                                  void (cQJSeitenAnsicht::*changed)())
{
    box.setToolTip(help);
    box.setFocusPolicy(Qt::TabFocus); // after a click the keys still turn pages
    box.setChecked(pListUser()->GetBoolean(setting));
    box.NewAction = [this, &box, setting, changed] {
        pListUser()->SetBoolean(setting, box.isChecked());
        (this->*changed)();
    };
}

void cQJSeitenAnsicht::StartVorschau(const FormJob &job)
{
    m_job.emplace(job);
    CreateVorschau();
}

void cQJSeitenAnsicht::CreateVorschau()
{
    if (!m_job)
        return;
    CVSGrafik.show(nullptr);
    SeitenVorschau.show(nullptr);
    documents.clear();
    isComplete = false;
    SyncAll();

    FormJob job = *m_job;
    job.medium = CBEmailAusgabe.isChecked() ? FormJob::Mail : FormJob::Standard;
    FormResult result = runShown(job);
    documents = std::move(result.documents);
    std::erase_if(documents, [](const cQJPrintDokument &document) { return document.seiten.empty(); });
    isComplete = result.isComplete;
    setMarks();
    const int page = aktSeitenIdx;
    ZeigeDokument(qMin(aktDokumentIdx, int(documents.size()) - 1));
    ZeigeSeite(page); // that was seen before
    if (!result.errors.isEmpty())
        NewErrors(result.errors);
}

void cQJSeitenAnsicht::setMarks()
{
    for (cQJPrintDokument &document : documents)
        document.marks = {CBLayoutEin.isChecked(), CBRasterEin.isChecked() ? 10 : 0,
                          m_protokoll ? &*m_protokoll : nullptr};
    STInfo.setText({});
    CVSGrafik.redraw();
}

void cQJSeitenAnsicht::choosePaper()
{
    if (!m_job)
        return;
    if (const auto paper = cPrinterSetup::GetPrinterSetup(m_job->form.name, true, m_job->form.ausrichtung)) {
        m_job->paper = paper;
        CreateVorschau();
    }
}

int cQJSeitenAnsicht::seitenZahl() const
{
    return documents.empty() ? 0 : int(documents[aktDokumentIdx].seiten.size());
}

void cQJSeitenAnsicht::ZeigeDokument(int index)
{
    if (!hasDokument(index))
        return;
    aktDokumentIdx = index;
    SeitenVorschau.show(&documents[index]);
    ZeigeSeite(0);
}

void cQJSeitenAnsicht::ZeigeSeite(int index)
{
    if (!hasSeite(index))
        return;
    aktSeitenIdx = index;
    CVSGrafik.show(&documents[aktDokumentIdx], index);
    SeitenVorschau.SelektItem(index);
    SyncAll();
}

QString cQJSeitenAnsicht::title() const
{
    if (documents.empty())
        return u"Vorschau"_s;
    const QString page = u"Seite %1 von %2"_s.arg(aktSeitenIdx + 1).arg(seitenZahl());
    const QString document = u"Dokument %1 von %2, "_s.arg(aktDokumentIdx + 1).arg(documents.size());
    return u"Vorschau: %1 (%2%3)"_s.arg(documents[aktDokumentIdx].metaData.jobtitle(),
                                        documents.size() > 1 ? document : QString(), page);
}

void cQJSeitenAnsicht::showPlace(QPoint mouse)
{
    if (!CBRasterEin.isChecked() || documents.empty())
        return;
    const QPointF place = CVSGrafik.placeOnPage(mouse) / 10;
    STInfo.setText(u"%1 * %2 mm"_s.arg(int(place.x())).arg(int(place.y())));
}

void cQJSeitenAnsicht::ShowProtokoll()
{
    if (m_protokoll && !m_protokoll->lines.isEmpty())
        ShowStringLog(std::exchange(*m_protokoll, {}).toString());
}

// For who looks for a fault in a form, "L" lists all that is in the document, and from then on what is drawn
// into a PDF; "S" shows the script.
bool cQJSeitenAnsicht::keyDown(const Key &key)
{
    if (key.control() || key.alt())
        return false;
    switch (key.code) {
    case Qt::Key_PageDown:
        if (!CVSGrafik.scrollOn(true))
            ZeigeSeite(aktSeitenIdx + 1);
        return true;
    case Qt::Key_PageUp:
        if (!CVSGrafik.scrollOn(false))
            ZeigeSeite(aktSeitenIdx - 1);
        return true;
    case Qt::Key_Down:
        return ZeigeSeite(aktSeitenIdx + 1), true;
    case Qt::Key_Up:
        return ZeigeSeite(aktSeitenIdx - 1), true;
    case Qt::Key_Home:
        return ZeigeSeite(0), true;
    case Qt::Key_End:
        return ZeigeSeite(seitenZahl() - 1), true;
    case Qt::Key_Right:
        return ZeigeDokument(aktDokumentIdx + 1), true;
    case Qt::Key_Left:
        return ZeigeDokument(aktDokumentIdx - 1), true;
    case Qt::Key_Plus:
    case Qt::Key_Minus:
        return CVSGrafik.NextScaling(key == Qt::Key_Plus), true;
    case Qt::Key_L:
        if (!m_protokoll)
            m_protokoll.emplace();
        setMarks();
        if (!documents.empty())
            ShowStringLog(documents[aktDokumentIdx].seitenString());
        return true;
    case Qt::Key_S:
        if (!documents.empty())
            ShowStringLog(QString(m_job->form.source).replace(u'\r', u'\n'));
        return true;
    default:
        return false;
    }
}
