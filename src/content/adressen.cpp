#include "content/adressen.h"

cStreckenControl::cStreckenControl(FieldMenus &fields) : m_fields(fields)
{
    fields.addGroup(FLStart, u"CBXStartAll_Keep"_s,
                    {{u"Start-Plz"_s, u"CBXStartPlz_Keep"_s, FLStartPlz},
                     {u"Start-Ort"_s, u"CBXStartOrt_Keep"_s, FLStartOrt},
                     {u"Start-Straße"_s, u"CBXStartStrasse_Keep"_s, FLStartStrasse}});
    fields.addGroup(FLZiel, u"CBXZielAll_Keep"_s,
                    {{u"Ziel-Plz"_s, u"CBXZielPlz_Keep"_s, FLZielPlz},
                     {u"Ziel-Ort"_s, u"CBXZielOrt_Keep"_s, FLZielOrt},
                     {u"Ziel-Strasse"_s, u"CBXZielStrasse_Keep"_s, FLZielStrasse}});
    prepare(m_start);
    prepare(m_ziel);
    CVBChange.NewAction = [this] { StartZielTausch(); };
    CVBRoute.setToolTip(u"Route in GoogleMaps anzeigen"_s);
    const auto captions = [](Items labels) {
        Item item = row(labels);
        item.alignment = Qt::AlignVCenter;
        return item;
    };
    setLayout(grid({{captions({FLStart, stretch(), FLStartPlz, FLStartOrt, FLStartStrasse}),
                     chars(CBXStartPlz, 7), fill(CBXStartOrt), fill(CBXStartStrasse), CVBChange},
                    {captions({FLZiel, stretch(), FLZielPlz, FLZielOrt, FLZielStrasse}),
                     chars(CBXZielPlz, 7), fill(CBXZielOrt), fill(CBXZielStrasse)}}));
    layout()->setContentsMargins({});
    updateButtons();
}

void cStreckenControl::prepare(const Adressfelder &fields)
{
    for (bComboBox *box : {&fields.plz, &fields.ort, &fields.strasse}) {
        box->setDirty = true;
        box->NewTextChanged = [this] {
            updateButtons();
            NewChange();
        };
        box->NewKeyDown = [this](const Key &key) {
            const bool swaps = key == Qt::Key_T && key.control();
            if (swaps)
                StartZielTausch();
            return swaps;
        };
    }
    fields.plz.NewLostFocus = [this, &fields] {
        if (placeOf && !fields.plz.text().isEmpty() && fields.ort.text().isEmpty())
            fields.ort.setText(placeOf(fields.plz.text()));
    };
}

cAdresse cStreckenControl::read(const Adressfelder &fields)
{
    return {fields.plz.text(), fields.ort.text(), fields.strasse.text()};
}

bool cStreckenControl::isKept(const Adressfelder &fields, const QString &part) const
{
    return m_fields.isSet(fields.name + part + u"_Keep"_s);
}

void cStreckenControl::write(const Adressfelder &fields, const cAdresse &address, bool onlyFree)
{
    const auto put = [&](bComboBox &box, const QString &part, const QString &text) {
        if (!onlyFree || (!text.isEmpty() && !isKept(fields, part)))
            box.setText(text);
    };
    put(fields.plz, u"Plz"_s, address.plz);
    put(fields.ort, u"Ort"_s, address.ort);
    put(fields.strasse, u"Strasse"_s, address.strasse);
}

void cStreckenControl::setAdressen(const cAdresse &start, const cAdresse &ziel)
{
    write(m_start, start, false);
    write(m_ziel, ziel, false);
}

void cStreckenControl::setBekannt(const Bekannt &start, const Bekannt &ziel)
{
    const auto fill = [](const Adressfelder &fields, const Bekannt &known) {
        fields.plz.SetList(known.plz);
        fields.ort.SetList(known.ort);
        fields.strasse.SetList(known.strasse);
    };
    fill(m_start, start);
    fill(m_ziel, ziel);
}

void cStreckenControl::StartZielTausch()
{
    if (isKept(m_start, u"All"_s) || isKept(m_ziel, u"All"_s))
        return;
    const auto swap = [this](const QString &part, bComboBox &start, bComboBox &ziel) {
        if (isKept(m_start, part) || isKept(m_ziel, part))
            return;
        const QString text = start.text();
        start.setText(ziel.text());
        ziel.setText(text);
    };
    swap(u"Plz"_s, CBXStartPlz, CBXZielPlz);
    swap(u"Ort"_s, CBXStartOrt, CBXZielOrt);
    swap(u"Strasse"_s, CBXStartStrasse, CBXZielStrasse);
}

void cStreckenControl::setEditable(bool editable)
{
    for (const Adressfelder *fields : {&m_start, &m_ziel}) {
        for (bComboBox *box : {&fields->plz, &fields->ort, &fields->strasse})
            box->setEnabled(editable);
    }
    for (QWidget *beside : std::initializer_list<QWidget *>{
             &FLStart, &FLStartPlz, &FLStartOrt, &FLStartStrasse, &FLZiel, &FLZielPlz, &FLZielOrt,
             &FLZielStrasse, &CVBChange})
        beside->setEnabled(editable);
    updateButtons();
}

void cStreckenControl::updateButtons()
{
    CVBRoute.setEnabled(CBXStartOrt.isEnabled() && !CBXStartOrt.text().isEmpty() &&
                        !CBXZielOrt.text().isEmpty());
}
