#include "print/printersetup.h"

#include "core/files.h"
#include "core/numbers.h"
#include "core/session.h"
#include "core/settings.h"
#include "print/resolution.h"

#include <QDir>
#include <QRect>
#include <QUrl>

static const QString forAll = u"application_default"_s;

// 1: the setup itself, 2: the resolutions
static QString setupFile(const QString &formName, int part)
{
    const QString name = QString::fromLatin1(QUrl::toPercentEncoding(formName, " "));
    return u"%1/pSetup_%2_%3"_s.arg(mFileSystem::supportFolder(), name, QString::number(part));
}

static std::optional<QString> storedText(const QString &formName, int part)
{
    ErrorList unread;
    const QString path = setupFile(formName, part);
    const auto content = QFile::exists(path) ? mFileSystem::ReadFile(path, unread) : std::nullopt;
    return content ? std::optional(QString::fromUtf8(*content)) : std::nullopt;
}

static void store(const cPrinterSetup &setup, const QString &formName, ErrorList &errors)
{
    const QString resolutions =
        mString::ArrayToCLOB({QString::number(setup.horizontalRes), QString::number(setup.verticalRes)});
    for (const auto &[part, text] : {std::pair(1, setup.setup->SetupString()), std::pair(2, resolutions)}) {
        const QString path = setupFile(formName, part);
        if (!mFileSystem::WriteFile(path, text.toUtf8(), errors))
            fail(errors, u"Konnte Printsetup (%1) nicht schreiben : %2"_s.arg(part).arg(path));
    }
}

cPrinterSetup::cPrinterSetup(std::optional<PrinterSetup> setup, int ausrichtung)
    : setup(std::move(setup)),
      landscape(ausrichtung == Querformat)
{
    if (this->setup)
        this->setup->maxResolution = Settings::MaxPrintResolution();
}

static std::shared_ptr<cPrinterSetup> storedSetup(const QString &formName, int ausrichtung)
{
    const auto text = storedText(formName, 1);
    if (!text)
        return nullptr;
    auto result = std::make_shared<cPrinterSetup>(PrinterSetup(), ausrichtung);
    result->setup->setSetupString(*text);
    result->horizontalRes = result->verticalRes = result->setup->usedResolution();
    const QStringList resolutions = mString::CLOBToArray(storedText(formName, 2).value_or(QString()));
    if (resolutions.size() == 2) {
        result->horizontalRes = mString::iCDbl(resolutions[0]);
        result->verticalRes = mString::iCDbl(resolutions[1]);
    }
    return result;
}

static void turnFor(int ausrichtung, PrinterSetup &setup)
{
    if (ausrichtung != cPrinterSetup::KeineAngabe)
        setup.layout.setOrientation(ausrichtung == cPrinterSetup::Querformat ? QPageLayout::Landscape
                                                                             : QPageLayout::Portrait);
}

std::shared_ptr<cPrinterSetup> cPrinterSetup::GetPrinterSetup(const QString &formName, bool showDialog,
                                                              int ausrichtung)
{
    const QString name = formName.isEmpty() ? forAll : formName;
    auto result = storedSetup(name, ausrichtung);
    if (!result && (result = storedSetup(forAll, ausrichtung)))
        turnFor(ausrichtung, *result->setup);
    if (!showDialog)
        return result;

    if (!result)
        result = std::make_shared<cPrinterSetup>(PrinterSetup(), ausrichtung);
    PrinterSetup &setup = *result->setup;
    turnFor(ausrichtung, setup);
    if (!PageSetupDialog(setup))
        return nullptr;
    result->horizontalRes = result->verticalRes = setup.usedResolution();
    ErrorList errors;
    store(*result, name, errors);
    if (!QFile::exists(setupFile(forAll, 1)))
        store(*result, forAll, errors);
    Session::current().showErrors(errors);
    return result;
}

bool cPrinterSetup::Init(int targetResolution)
{
    const int dots = targetResolution == -1 ? setup->usedResolution() : targetResolution;
    const QRect area = setup->layout.paintRectPixels(dots);
    QSize paper = setup->layout.fullRectPixels(dots).size(), room = area.size();
    QPoint corner = -area.topLeft();
    if (landscape && !setup->isLandscape()) {
        paper.transpose();
        room.transpose();
        corner = corner.transposed();
    }
    horizontalRes = verticalRes = dots;
    std::tie(width, height) = std::pair(room.width(), room.height());
    std::tie(pageWidth, pageHeight) = std::pair(paper.width(), paper.height());
    std::tie(pageLeft, pageTop) = std::pair(corner.x(), corner.y());

    constexpr int ofFax = 204;
    if (horizontalRes == ofFax && Settings::FixFAXFehler())
        SetPrinterSetupToA4(ofFax, 70, 70);
    const Resolution resolution{double(horizontalRes)};
    breite_cmm = int(resolution.PixelToCmm(pageWidth));
    hoehe_cmm = int(resolution.PixelToCmm(pageHeight));
    dokbreite_cmm = 2099;
    dokhoehe_cmm = 2970;
    return width > 0 && height > 0 && pageWidth > 0 && pageHeight > 0;
}

void cPrinterSetup::SetPrinterSetupToA4(int resolution, int leftMargin, int topMargin)
{
    const auto dots = [resolution](int length) { return mDouble::DblToInt(length * resolution / 254.0); };
    const bool isWide = setup && setup->isLandscape();
    pageWidth = dots(isWide ? 2970 : 2100);
    pageHeight = dots(isWide ? 2100 : 2970);
    pageLeft = -dots(leftMargin);
    pageTop = -dots(topMargin);
    width = pageWidth + pageLeft;
    height = pageHeight + pageTop;
    horizontalRes = verticalRes = resolution;
}

// The sizes count as the paper lies.
void cPrinterSetup::SetDocumentSize(int width, int height)
{
    const bool isHigh = breite_cmm < hoehe_cmm;
    dokbreite_cmm = isHigh ? width : height;
    dokhoehe_cmm = isHigh ? height : width;
}

bool cPrinterSetup::IstSizeOk() const
{
    constexpr int tolerance = 250;
    const bool isHigh = breite_cmm < hoehe_cmm;
    return qAbs(breite_cmm - (isHigh ? dokbreite_cmm : dokhoehe_cmm)) < tolerance &&
           qAbs(hoehe_cmm - (isHigh ? dokhoehe_cmm : dokbreite_cmm)) < tolerance;
}

int mPrint::DeletePrinterSetups()
{
    QDir folder(mFileSystem::supportFolder());
    int deleted = 0;
    for (const QString &name : folder.entryList({u"pSetup_*"_s}, QDir::Files))
        deleted += folder.remove(name);
    return deleted;
}
