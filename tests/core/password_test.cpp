#include "core/password.h"

#include <gtest/gtest.h>

TEST(Passwords, AreKnownAgainButNotStored)
{
    const QString typed = u"Gäheim €"_s;
    const QString hash = hashPassword(typed);
    EXPECT_FALSE(hash.contains(typed));
    EXPECT_NE(hashPassword(typed), hash);
    EXPECT_TRUE(isPassword(typed, hash));
    EXPECT_TRUE(isPassword(u"Ga\u0308heim €"_s, hash)); // typed on another keyboard
    for (const QString &wrong : {u"gäheim €"_s, u""_s, hash})
        EXPECT_FALSE(isPassword(wrong, hash));
    for (const QString &noHash : {u""_s, u"Gäheim €"_s, u"pbkdf2:0::"_s, u"pbkdf2:1::"_s})
        EXPECT_FALSE(isPassword(typed, noHash)) << noHash.toStdString();
}
