// What a code of the socket or a reply of the mail server means.
#pragma once

#include "core/types.h"

QString GetSMTPStatusText(int code); // the code alone, when it is not known
