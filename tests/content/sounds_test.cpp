// A test can't hear whether a sound is missing, too loud or cut off, so this measures them.
#include "base/files.h"
#include "core/content/official_catalogues.h"
#include "core/units/unit.h"
#include "folders.h"
#include "host/assets.h"
#include "loudness.h"
#include "music/recording.h"
#include "sound_files.h"
#include "support/official_content.h"

#include <QDir>
#include <QDirIterator>
#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

// Checks that sounds asked for by units, rules and source code exist, that clips keep to a length
// and loudness, and that scores and recordings match. The fixture points Assets at the shipped
// content during a test and takes the folder away afterwards. Names from the catalogue, from fixed
// lists and from a search of the source all end in ExpectClips, which reports each missing clip
// and goes on.
class Sounds : public testing::Test {
  protected:
    Sounds() { Assets::SetContentFolder(CONTENT_FOLDER); }
    ~Sounds() override { Assets::SetContentFolder({}); }

    static void ExpectClips(const QString& folder, const QStringList& names) {
        for (const QString& name : names) {
            EXPECT_TRUE(Assets::FindSound("Sounds/" + folder + '/' + name))
                << "no clip " << folder.toStdString() << '/' << name.toStdString();
        }
    }
};

}  // namespace

TEST_F(Sounds, EveryNameHasItsClip) {
    LoadOfficial<OfficialUnits>();
    for (const auto& unit : *OfficialUnits::GetInstance().Units) {
        // An empty name means that the unit has no such sound, so there is nothing to look up.
        if (!unit->MovementSound.isEmpty()) ExpectClips("Moving", {unit->MovementSound});
        if (!unit->AttackSound.isEmpty()) ExpectClips("Attacking", {unit->AttackSound});
    }
    // The sounds that rules choose while they run.
    ExpectClips("UI",
                {"Click", "Declare war", "Sign peace", "Deploy building", "Deploy ship", "Deploy artillery",
                 "Deploy plane", "Deploy tank", "Deploy infantry", "Option select store", "Purchase",
                 "Start research", "Supply ammo", "Supply fuel", "Unfield unit"});
    ExpectClips("Moving", {"Train", "Heavy plane", "Small boat", "Horse", "Motorized", "Mechanized", "Dive",
                           "Surface", "Drop paras"});
    ExpectClips("Attacking", {"Explosion1", "Explosion2", "Heavy AA", "20mm", "Fighter", "Light bomber",
                              "Heavy bomber", "Bomber torpedo", "Panzerschrek", "35mm AA", "V2"});
    ExpectClips("Weather", {"Rain", "Snow"});

    // Matches MovementSound("Train") as well as AttackSound(unit, "V2"): the first group picks the
    // folder, the second the clip, and the optional part skips earlier arguments. Names that reach
    // a call through a variable aren't found, hence the lists above.
    static const QRegularExpression call("(UI|Movement|Attack|Unit)Sound\\((?:[^\"();]*, )?\"([^\"]+)\"");
    const QMap<QString, QString> folders = {
        {"UI", "UI"}, {"Movement", "Moving"}, {"Attack", "Attacking"}, {"Unit", "Attacking"}};
    for (QDirIterator files(SOURCE_FOLDER "/src", {"*.cpp"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();) {
        const QString source = QString::fromUtf8(Files::Read(files.next()));
        for (auto found = call.globalMatch(source); found.hasNext();) {
            const auto match = found.next();
            ExpectClips(folders[match.captured(1)], {match.captured(2)});
        }
    }
}

TEST_F(Sounds, ClipsAreShortLevelAndWithoutClicks) {
    // The wanted loudness of each folder, with 1.5 allowed either way: an attack may measure from
    // -18.5 to -15.5.
    const std::map<QString, double> loudness = {{"UI", -24}, {"Moving", -21}, {"Attacking", -17}};
    for (const auto& [folder, wanted] : loudness) {
        for (const QString& path : Assets::List("Sounds/" + folder) + Assets::List("Sound takes/" + folder)) {
            SCOPED_TRACE(path.toStdString());
            const Recording clip = ReadRecording(Assets::FindSound(path).file);
            const Loudness measured = MeasureLoudness(clip.frames, 1);
            // Frames divided by the rate give seconds: at 48000 frames a second, a clip must have
            // fewer than 216000.
            EXPECT_LT(clip.frames.size(), 4.5 * clip.rate);
            EXPECT_NEAR(measured.loudest, wanted, 1.5);
            EXPECT_LT(measured.peak, -0.1);
            // A clip that starts or ends far from zero makes the signal jump, which is heard as a
            // click.
            EXPECT_LT(std::abs(clip.frames.front()), 0.05);
            EXPECT_LT(std::abs(clip.frames.back()), 0.01);
        }
    }
}

TEST_F(Sounds, EveryScoreIsSoundAndRecorded) {
    const QDir scores(SOURCE_FOLDER "/content/music/scores");
    const QStringList names = scores.entryList({"*.score"});
    // The loop finds scores without a recording; only the equal counts reveal a recording without
    // a score.
    EXPECT_EQ(names.size(), Assets::List("Music").size());
    for (const QString& name : names) {
        // Cuts off the six characters of ".score".
        const QString track = name.chopped(6);
        EXPECT_TRUE(Assets::FindSound("Music/Battle/" + track) || Assets::FindSound("Music/Menu/" + track))
            << track.toStdString();
        EXPECT_EQ(CheckScore(scores.filePath(name)).join('\n').toStdString(), "") << track.toStdString();
    }
}
