// The editors of all kinds of records.
#pragma once

void registerEditors();
