#include "content/nummernfeld.h"

#include "persistence/convertnummer.h"

static const QString drawn = u"(Auto)"_s, typed = u"(Manuell)"_s;
static const QString toType =
    u"Statt einer eingegebenen Nummer wird die nächste freie vergeben.\nEscape oder das "
    "Menü der Beschriftung wechselt zur eigenen Eingabe."_s;
static const QString toDraw = u"Escape oder das Menü der Beschriftung lässt die nächste freie vergeben."_s;

cNummernFeld::cNummernFeld(FieldMenus &fields, bLabel &label, const QString &name, Offer offer)
    : m_fields(fields),
      m_label(label),
      m_autoKey(name + u"_Auto"_s),
      m_enabledKey(name + u"_Enabled"_s)
{
    const QString caption = label.text().section(u' ', 0, 0) + u' ';
    FieldOption mode{.key = m_autoKey, .missing = true};
    mode.items = {caption + typed, caption + drawn};
    mode.chosen = [this](bool automatic) {
        if (automatic)
            return;
        m_fields.set(m_enabledKey, true);
        m_fields.NewChange();
        SelectAll();
    };
    if (offer == ToKeep)
        fields.add(label, {keeps(name + u"_Keep"_s), mode});
    else
        fields.add(label, {mode, protects(m_enabledKey, *this)});
}

bool cNummernFeld::isEditable() const
{
    return m_fields.isSet(m_enabledKey);
}

void cNummernFeld::restoreMode()
{
    setAutomatic(m_fields.isSet(m_autoKey));
}

void cNummernFeld::setAutomatic(bool automatic)
{
    m_automatic = automatic;
    m_label.setText(m_label.text().replace(automatic ? typed : drawn, automatic ? drawn : typed));
    setToolTip(!isNew ? QString() : automatic ? toType : toDraw);
    if (!automatic && !m_number.isEmpty() && text() == cConvertNummer::Split(m_number).gruppe)
        setText(std::exchange(m_number, {}));
}

void cNummernFeld::draw()
{
    if (next)
        setText(next(text()));
}

void cNummernFeld::showGroup()
{
    m_number = text();
    setText(cConvertNummer::Split(m_number).gruppe);
}

bool cNummernFeld::keyDown(const Key &key)
{
    if (key != Qt::Key_Escape)
        return bComboBox::keyDown(key);
    setAutomatic(!m_automatic);
    if (isNew && m_automatic)
        showGroup();
    return true;
}

void cNummernFeld::gotFocus()
{
    bComboBox::gotFocus();
    if (isNew && m_automatic)
        showGroup();
}

void cNummernFeld::lostFocus()
{
    bComboBox::lostFocus();
    if (isNew && m_automatic)
        draw();
    m_number.clear();
}
