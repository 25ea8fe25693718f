// The bank that publishes reference rates, for tests without a network.
#pragma once

#include "core/userpreferences.h"
#include "support/webserver.h"

inline const QByteArray ratesDocument = R"(<?xml version="1.0" encoding="UTF-8"?>
<Envelope><subject>Reference rates</subject><Sender><name>Bank</name></Sender><Cube>
<Cube time='2024-03-18'><Cube currency='USD' rate='1.0950'/><Cube currency='CHF' rate='0.9400'/></Cube>
<Cube time='2024-03-15'><Cube currency='USD' rate='1.0900'/></Cube>
</Cube></Envelope>)";

struct RateServer : WebServer {
    RateServer() : WebServer(ratesDocument) { pListUser()->SetString(u"KursServer"_s, address()); }
    ~RateServer() override { pListUser()->Clear(u"KursServer"_s); }
};
