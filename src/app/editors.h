#pragma once

void registerEditors();
