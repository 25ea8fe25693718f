// What a new record takes over from the one that was entered before it, and what a template fills in. A field
// that the user keeps stays as it is where the new value would be empty.
//
//     KeptFields<cReise, cReiseVorlage> kept{felder};
//     kept.add(u"CBXKst_Keep"_s, CBXKst, &cReise::kostenstelle, &cReiseVorlage::kostenstelle);
//     …
//     kept.takeOver(trip); // before its fields are shown
//     kept.apply(template);
#pragma once

#include "content/fieldmenus.h"
#include "content/recordfields.h"

template <class Record, class Template>
class KeptFields {
public:
    explicit KeptFields(const FieldMenus &menus) : m_menus(menus) {}

    template <class Control, class OfRecord, class OfTemplate>
    void add(const QString &key, Control &control, OfRecord ofRecord, OfTemplate ofTemplate)
    {
        const auto takeOver = [=, &control](Record &record) {
            auto &value = std::invoke(ofRecord, record);
            if (value.isEmpty())
                value = shownIn(control);
        };
        const auto apply = [=, &control](const Template &source, bool kept) {
            const auto &value = std::invoke(ofTemplate, source);
            if (!kept || !value.isEmpty())
                showIn(control, value);
        };
        m_fields.push_back({key, takeOver, apply});
    }

    void takeOver(Record &record) const
    {
        for (const Field &field : m_fields) {
            if (m_menus.isSet(field.key))
                field.takeOver(record);
        }
    }
    void apply(const Template &source) const
    {
        for (const Field &field : m_fields)
            field.apply(source, m_menus.isSet(field.key));
    }

private:
    struct Field {
        QString key;
        std::function<void(Record &)> takeOver;
        std::function<void(const Template &, bool kept)> apply;
    };
    const FieldMenus &m_menus;
    std::vector<Field> m_fields;
};
