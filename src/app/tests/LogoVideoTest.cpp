/*
 * Runs the logo against a playable film, a file that is no film and a missing file, and expects
 * its object to be inactive in the end each time. Only the playable film may show its picture
 * before that.
 */
#include "app/LogoVideo.h"

#include <gtest/gtest.h>

#include "app/App.h"
#include "engine/Engine.h"
#include "engine/canvas/RawImage.h"
#include "engine/device/Files.h"

namespace {

TEST(LogoVideoTest, LeavesTheScreenWhenTheFilmEndsOrCannotBeShown) {
    const Bytes film = Files::Read("src/engine/tests/media/red-then-blue.mp4");  // the film is one second long
    struct {
        const char* name;
        Bytes file;
        bool isSeen;
    } const cases[] = {{"a film", film, true}, {"no film at all", Bytes(5000, 7), false}, {"nothing", {}, false}};
    for (const auto& [name, file, isSeen] : cases) {
        SCOPED_TRACE(name);
        Engine engine;
        Clock::SetManual(1000);
        App::GameRelogin = ReLoginType::FirstLogin;
        // The test can write to the private folder, so it serves as the package folder too.
        Files::SetPackageFolder(Files::PrivateFolder());
        // Without bytes no file is written, which makes the third case a missing file.
        if (!file.empty()) Files::Write(Files::PackageFolder() + "/Logo.mp4", file);
        const auto logo = Template::Parse(R"(<object>
                <CanvasGroup/>
                <LogoVideo path="Logo.mp4" video="film"/>
                <object name="film"><RawImage/><VideoPlayer screen="this"/></object>
            </object>)",
                                          "logo.xml")
                              ->Instantiate();
        // Half a second, the middle of the film.
        for (int i = 0; i < 15; ++i) engine.Frame(1.0 / 30);
        EXPECT_EQ(logo->GetComponentInChildren<RawImage>(true)->IsEnabled(), isSeen);
        // Two seconds in all, well past its end.
        for (int i = 0; i < 45; ++i) engine.Frame(1.0 / 30);
        EXPECT_FALSE(logo->IsActive());
    }
}

}  // namespace
