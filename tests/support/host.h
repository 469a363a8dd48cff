// A test that uses the engine: clock at zero, no scene, empty settings, a data folder of its own.
#pragma once

#include "base/files.h"
#include "host/host.h"
#include "support/data_home.h"
#include "support/errors.h"
#include "support/fresh_settings.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

class HostTest : public testing::Test {
  protected:
    HostTest() {
        Host::Reset();
        Files::SetDataFolder(dataFolder.path());
    }
    ~HostTest() override {
        Host::Reset();
        Files::SetDataFolder({});
    }

    FreshSettings freshSettings;
    QTemporaryDir dataFolder;
    ErrorWatch errors;
};
