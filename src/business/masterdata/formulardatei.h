// A form as a file, in which it travels from one database to another. The file bears the name of the form.
#pragma once

#include "business/masterdata/formularnt.h"

namespace mFormularDatei {

QString nameOf(const cFormularNT &form);

// The form is whole, with its script.
bool write(const cFormularNT &form, const QString &file, ErrorList &errors);

// Into a new form: that of another firm becomes one of the form's context.
bool read(const QString &file, cFormularNT &form, ErrorList &errors);

} // namespace mFormularDatei
