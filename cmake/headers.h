// Compiled once; see precompile() in Folders.cmake. Files still include what they use.
#pragma once

#include <QDateTime>
#include <QHash>
#include <QIcon>
#include <QPainter>
#include <QVariant>
#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>
#ifdef QT_WIDGETS_LIB
#include <QApplication>
#include <QLayout>
#include <QMenu>
#include <QTableView>
#endif
