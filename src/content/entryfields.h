// The fields of an editor in which one record is entered after the other. A row says all about a field: its
// control and caption, what the caption's menu offers, and where the value stands in the record and in a
// template.
//
//     EntryFields<cReise, cReiseVorlage> felder{*this, fields}; // a member of the pane; see fieldmenus.h
//     felder.bind(CBXKst, {FLKst, u"CBXKst"_s, Caption::Keeps}, &R::kostenstelle, &V::kostenstelle);
//     …
//     felder.takeOver(trip); // what the user keeps is still in the fields
//     felder.apply(template);
#pragma once

#include "content/fieldmenus.h"
#include "content/recordfields.h"

template <class Record, class Template = Record>
class EntryFields : public FieldMenus {
public:
    EntryFields(cContainerControl &pane, RecordFields<Record> &fields) : FieldMenus(pane), m_fields(fields) {}

    template <class Control, class... Members>
    void bind(Control &control, const Caption &caption, Members... members)
    {
        add(caption, control);
        bind(control, caption.keepKey(), members...);
    }
    // A field that is kept by the menu of a group.
    template <class Control, class OfRecord>
    void bind(Control &control, const QString &keepKey, OfRecord ofRecord)
    {
        m_fields.bind(control, ofRecord);
        if constexpr (requires(Record & record) { std::invoke(ofRecord, record).isEmpty(); })
            m_kept.push_back([=, this, &control](Record &record) {
                auto &value = std::invoke(ofRecord, record);
                if (isSet(keepKey) && value.isEmpty())
                    value = shownIn(control);
            });
    }
    template <class Control, class OfRecord, class OfTemplate>
    void bind(Control &control, const QString &keepKey, OfRecord ofRecord, OfTemplate ofTemplate)
    {
        bind(control, keepKey, ofRecord);
        m_filled.push_back([=, this, &control](const Template &source) {
            const auto &value = std::invoke(ofTemplate, source);
            if (!isSet(keepKey) || !value.isEmpty())
                showIn(control, value);
        });
    }

    void takeOver(Record &record) const // into its empty fields
    {
        for (const auto &take : m_kept)
            take(record);
    }
    void apply(const Template &source) const // a field that is kept stays where the template has nothing
    {
        for (const auto &fill : m_filled)
            fill(source);
    }

private:
    RecordFields<Record> &m_fields;
    std::vector<std::function<void(Record &)>> m_kept;
    std::vector<std::function<void(const Template &)>> m_filled;
};
