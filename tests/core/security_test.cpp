#include "core/files.h"
#include "core/keychain.h"
#include "core/security.h"

#include <QFileInfo>
#include <QTemporaryDir>
#include <gmock/gmock.h>

// Each test begins as on a new computer.
class Security : public testing::Test {
protected:
    void SetUp() override { forgetEverything(); }
    void TearDown() override { forgetEverything(); }
    void forgetEverything() { mFileSystem::DeleteEntireFolder(mFileSystem::supportFolder(), true); }

    QTemporaryDir folder;
    ErrorList errors;
};

TEST_F(Security, StoredPasswordsAreReadableOnlyWithTheKey)
{
    const QString password = u"Gäheim €"_s;
    const auto stored = cSecurity::EncryptAndBase64(password, errors);
    ASSERT_TRUE(stored);
    EXPECT_FALSE(stored->contains(password));
    EXPECT_NE(cSecurity::EncryptAndBase64(password, errors), stored);
    EXPECT_EQ(cSecurity::DecryptAndBase64(*stored, errors), password);
    EXPECT_EQ(cSecurity::EncryptAndBase64({}, errors), QString());
    EXPECT_EQ(cSecurity::DecryptAndBase64({}, errors), QString());

    const QFileInfo key(mFileSystem::supportFolder() + u"/Kennwort.key"_s);
    EXPECT_EQ(key.permissions() &
                  (QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther),
              QFile::Permissions());
    EXPECT_TRUE(errors.isEmpty());

    forgetEverything();
    EXPECT_FALSE(cSecurity::DecryptAndBase64(*stored, errors));
    EXPECT_EQ(errors.size(), 1);
}

TEST_F(Security, PasswordsOfOlderVersionsAreClearTextOrUnreadable)
{
    EXPECT_EQ(cSecurity::DecryptAndBase64(u"Passwort"_s, errors), u"Passwort"_s);
    const QString block = QString::fromLatin1(QByteArray(256, '\x9c').toBase64());
    EXPECT_FALSE(cSecurity::DecryptAndBase64(block, errors));
    EXPECT_FALSE(cSecurity::DecryptAndBase64(block.left(76) + u"\r\n"_s + block.mid(76), errors));
    EXPECT_FALSE(cSecurity::EncryptAndBase64(QString(1000, u'x'), errors));
}

TEST_F(Security, KeysAreSharedBetweenComputers)
{
    const QString exported = folder.filePath(u"Schlüssel"_s);
    const auto first = cSecurity::EncryptAndBase64(u"eins"_s, errors);
    ASSERT_TRUE(cSecurity::ExportKeys(exported, errors));

    forgetEverything();
    const auto second = cSecurity::EncryptAndBase64(u"zwei"_s, errors);
    EXPECT_FALSE(cSecurity::DecryptAndBase64(*first, errors));
    errors.clear();
    for (int times = 0; times < 2; ++times)
        ASSERT_TRUE(cSecurity::ImportKeys(exported, errors));
    EXPECT_EQ(cSecurity::DecryptAndBase64(*first, errors), u"eins"_s);
    EXPECT_EQ(cSecurity::DecryptAndBase64(*second, errors), u"zwei"_s);

    // What is stored from now on is readable on the first computer.
    const auto third = cSecurity::EncryptAndBase64(u"drei"_s, errors);
    forgetEverything();
    ASSERT_TRUE(cSecurity::ImportKeys(exported, errors));
    EXPECT_EQ(cSecurity::DecryptAndBase64(*third, errors), u"drei"_s);
    EXPECT_TRUE(errors.isEmpty());
}

TEST_F(Security, ADamagedKeyFileIsNotReplaced)
{
    const QString key = mFileSystem::supportFolder() + u"/Kennwort.key"_s;
    ASSERT_TRUE(mFileSystem::WriteFile(key, "beschädigt", errors));
    EXPECT_FALSE(cSecurity::EncryptAndBase64(u"x"_s, errors));
    EXPECT_FALSE(cSecurity::ImportKeys(key, errors));
    EXPECT_EQ(mFileSystem::ReadFile(key, errors), QByteArray("beschädigt"));
}

TEST_F(Security, KeepsPasswordsWithoutAKeychain)
{
    EXPECT_EQ(keychain::read(u"Dienst"_s, u"anna"_s), QString());
    ASSERT_TRUE(keychain::write(u"Dienst"_s, u"anna"_s, u"geheim"_s, errors));
    ASSERT_TRUE(keychain::write(u"Dienst"_s, u"bert"_s, u"anderes"_s, errors));
    EXPECT_EQ(keychain::read(u"Dienst"_s, u"anna"_s), u"geheim"_s);
    const auto file = mFileSystem::ReadFile(mFileSystem::supportFolder() + u"/Kennwort.json"_s, errors);
    EXPECT_FALSE(file->contains("geheim"));
    keychain::remove(u"Dienst"_s, u"anna"_s);
    EXPECT_EQ(keychain::read(u"Dienst"_s, u"anna"_s), QString());
    EXPECT_EQ(keychain::read(u"Dienst"_s, u"bert"_s), u"anderes"_s);
}
