// The evaluations that are pages of the main window.
#pragma once

#include "content/contentview.h"

std::unique_ptr<cContentViewContainer> belegKostenstellen(const PageCall &call);
std::unique_ptr<cContentViewContainer> belegZahlungsarten(const PageCall &call);
std::unique_ptr<cContentViewContainer> kfzKosten(const PageCall &call);
std::unique_ptr<cContentViewContainer> fahrtKostenstellen(const PageCall &call);
std::unique_ptr<cContentViewContainer> reiseKostenstellen(const PageCall &call);
