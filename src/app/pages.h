#pragma once

void registerPages();
