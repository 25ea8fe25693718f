/*
 * Edits a picture record whose image comes from a chosen file or from a drop. Both ways end in
 * take(), which writes the image into the record at once and then refreshes the view and the
 * measures. Name, notes and the tick for all firms wait in their fields until SetFields() moves
 * them into the record.
 */
#include "views/masterdata/bildbearbeiten.h"

#include "core/progress.h"
#include "ui/filechoice.h"

#include <QFileInfo>
#include <QTimer>
#include <QUrl>
#include <future>

wBildBearbeiten::wBildBearbeiten(const EditorCall &call) : RecordEditor(call, u"wBildBearbeiten1"_s)
{
    bind(EFName, &cMedia::name);
    bind(EFNotizen, &cMedia::notizen);
    // These three show what follows from the picture; ShowParameter() fills them.
    for (bTextField *shown : {&EFBreite, &EFHoehe, &EFFarbtiefe})
        shown->Disable();
    PBLoad.NewAction = [this] { choosePicture(); };
    onlyShow({&PBLoad, &Ansicht.BBScale});
    Ansicht.CVSGrafik.setAcceptDrops(true);
    Ansicht.CVSGrafik.NewDragEnter = [](const QMimeData &data) { return data.hasImage() || data.hasUrls(); };
    Ansicht.CVSGrafik.NewDropObject = [this](const QMimeData &data) { drop(data); };

    setFields(row({fill(Ansicht), space(),
                   column({u"Name:"_s, atLeast(EFName, 26), CBAlleFirmen, u"Breite:"_s, EFBreite, u"Höhe:"_s,
                           EFHoehe, u"Farbtiefe:"_s, EFFarbtiefe, u"Notizen:"_s, fill(EFNotizen)})}),
              row({PBLoad, stretch(), PBCancel, PBOK}));
    setResizable();
    resize(720, 534);
}

void wBildBearbeiten::GetFields()
{
    RecordEditor::GetFields();
    CBAlleFirmen.setChecked(record().firma_id == 0);
    Ansicht.show(record().GetGrafik());
    ShowParameter();
}

void wBildBearbeiten::SetFields()
{
    RecordEditor::SetFields();
    // A firma_id of 0 makes the picture visible in all firms. Without the tick it belongs to the
    // firm of this context, even if it was there for all before.
    record().firma_id = CBAlleFirmen.isChecked() ? 0 : context().GetFirmaID();
}

void wBildBearbeiten::choosePicture()
{
    const QString file = chooseFile({.title = u"Bild angeben"_s});
    if (!file.isEmpty())
        take(mGlobalFunctions::OpenPicture(file), file);
}

// Programs that show pictures hand over the picture itself, others its file. They wait for the end of the
// drop.
void wBildBearbeiten::drop(const QMimeData &data)
{
    // Without any URL, value(0) gives an empty one and the file name is empty, which is fine as
    // long as the picture itself was handed over.
    const QString file = data.urls().value(0).toLocalFile();
    const auto picture = data.imageData().value<QImage>();
    // The lambda holds copies, because data is valid just during the drop. With this as the
    // context object the call is dropped if the window is gone by then.
    QTimer::singleShot(
        0, this, [=, this] { take(picture.isNull() ? mGlobalFunctions::OpenPicture(file) : picture, file); });
}

// A large photo takes some seconds.
static bool setPicture(const QImage &picture, cMedia &media)
{
    using namespace std::chrono_literals;
    // The thread works on references to both arguments. They stay valid because get() below waits
    // for its end before the function returns.
    auto stored = std::async(std::launch::async, [&] { return media.SetGrafik(picture); });
    const auto isReady = [&](auto pause) { return stored.wait_for(pause) == std::future_status::ready; };
    // Small pictures are stored within this time and show no progress window that would only
    // flicker.
    if (!isReady(200ms))
        runWithProgress({.title = u"Bild übernehmen..."_s, .canStop = false}, [&](Progress &progress) {
            while (!isReady(20ms))
                progress.goOn();
        });
    // Passes on the result of SetGrafik(), and an exception from the thread as well.
    return stored.get();
}

void wBildBearbeiten::take(const QImage &picture, const QString &file)
{
    // A picture that couldn't be read doesn't get as far as setPicture(). On failure the name, the
    // view and the measures stay as they were.
    if (picture.isNull() || !setPicture(picture, record()))
        return Session::current().showError(u"Dieses Dateiformat wird nicht unterstützt!"_s);
    // A name that is already there is kept when the picture is replaced.
    if (EFName.text().isEmpty()) {
        EFName.setText(QFileInfo(file).fileName());
        EFName.SelectAll(); // who types gives it a better one
    }
    entered();
    Ansicht.show(picture);
    ShowParameter();
}

void wBildBearbeiten::ShowParameter()
{
    const cMedia &media = record();
    // A width of 0 stands for a record without a picture, whose measures stay empty instead of
    // showing 0.
    const bool isThere = media.breite > 0;
    const auto length = [=](int pixels) {
        return isThere ? u"%1 Pixel (%2 mm)"_s.arg(pixels).arg(cMedia::inMillimeters(pixels)) : QString();
    };
    EFBreite.setText(length(media.breite));
    EFHoehe.setText(length(media.hoehe));
    // A picture with a depth of 0 shows a dash, so that it differs from no picture at all.
    EFFarbtiefe.setText(!isThere              ? QString()
                        : media.farbtiefe > 0 ? u"%1 Bit"_s.arg(media.farbtiefe)
                                              : u"-"_s);
}
